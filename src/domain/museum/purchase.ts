import { onThisPage } from '@/app/onThisPage'
import { openPage, type Query } from '@/app/openPage'
import { NOTHING_LEFT_TO_PAY, type Payer } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'

/** Has a room ordered, by its id; a free one is the user's at once. */
const orderRoom = (roomId: number) =>
  request(apiTable.buyPavilion, { roomId }).then(({ data, ...reply }) => ({
    ...reply,
    errno: reply.errno === 0 && data.type != null ? NOTHING_LEFT_TO_PAY : reply.errno,
    data: data?.id,
  }))

/** Pays a room; its success page takes the place of the page that sold it, after a payment in so many ms. */
export const roomPayer = (found: Query, wait: number): Payer<number> => ({
  idField: 'vrRoomOrderId',
  order: orderRoom,
  paid: (_, isSettled) => () => {
    const isHere = onThisPage()
    const leave = () => {
      if (isHere())
        openPage('/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess', found, 'replace')
    }
    if (isSettled) return leave()
    uni.showToast({ title: '支付成功', icon: 'success', duration: wait })
    setTimeout(leave, wait)
  },
})
