import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { NOTHING_LEFT_TO_PAY } from '@/domain/payment/bills'
import type { Payer } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { tellPaid } from '@/utils/feedback'
import { sameId } from '@/utils/ids'
import { granted, request } from '@/utils/request'
import { session } from '@/utils/session'
import type { Room } from './records'

const detailsOf = (query: { roomId?: number }) => granted(request(apiTable.pavilionDetail, query))

/** A room; `userId` where it is the user's own, which only the list of their rooms is sure to tell. */
export async function loadRoom(query: { roomId?: number }): Promise<Room> {
  const [room, mine] = await Promise.all([
    detailsOf(query),
    session.hasLogin ? granted(request(apiTable.myMuseum, { page: 1, size: 10000 })) : undefined,
  ])
  const own = mine?.list.find(({ id }) => sameId(id, query.roomId))
  if (!own) return { ...room, userId: undefined }
  const { roomUrl, roomOrderUrl } = own
  return { ...room, roomUrl, roomOrderUrl, userId: session.user.userId }
}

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
  priceNow: async () => (await detailsOf({ roomId })).price,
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
