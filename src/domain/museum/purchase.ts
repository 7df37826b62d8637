import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { NOTHING_LEFT_TO_PAY, type Payer } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { tellPaid } from '@/utils/feedback'
import { granted, request } from '@/utils/request'
import type { Room } from './records'

export const loadRoom = (query: { roomId?: number }) => granted(request(apiTable.pavilionDetail, query))

/** Has a room ordered, by its id; a free one is the user's at once. */
const orderRoom = (roomId: number) =>
  request(apiTable.buyPavilion, { roomId }).then(({ data, ...reply }) => ({
    ...reply,
    errno: reply.errno === 0 && data?.type != null ? NOTHING_LEFT_TO_PAY : reply.errno,
    data: data?.id,
  }))

/** Pays a room; its success page takes the place of the page that sold it, after a payment in so many ms. */
export const roomPayer = ({ id: roomId, price }: Room, wait: number): Payer<number> => ({
  kind: 'room',
  shown: price,
  priceNow: async () => (await loadRoom({ roomId })).price,
  order: orderRoom,
  paid: (_, isSettled) => () => {
    const isHere = onThisPage()
    const leave = () => {
      if (isHere())
        openPage('/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess', { roomId }, 'replace')
    }
    if (isSettled) return leave()
    tellPaid(wait)
    setTimeout(leave, wait)
  },
})
