import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import type { PaymentFlow } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { showPaidToast } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request, type toApiError } from '@/utils/request'
import { session } from '@/utils/session'
import type { OwnRoom, Room } from './records'

const detailsOf = (query: { roomId?: number }) => dataOrThrow(request(apiTable.pavilionDetail, query))

/** Nothing else is sure to tell whose a room is. */
export const loadOwnRooms = async () =>
  (await dataOrThrow(request(apiTable.myMuseum, { page: 1, size: 10000 }))).list

/** Whose session has ended sees a room as every guest does. */
function asGuest(reason?: ReturnType<typeof toApiError>): OwnRoom[] {
  if (reason?.isSignedOut) return []
  throw reason
}

/** A room, and the same as its owner has it where that is the user. */
export async function loadRoom(query: { roomId?: number }): Promise<Room & { own?: OwnRoom }> {
  const mine = session.hasLogin ? loadOwnRooms().catch(asGuest) : []
  const [room, own] = await Promise.all([detailsOf(query), mine])
  return { ...room, own: own.find(({ id }) => isSameId(id, query.roomId)) }
}

/** Has a room ordered, by its id; a free one is the user's at once. */
const orderRoom = (roomId: number) =>
  request(apiTable.buyPavilion, { roomId }).then(({ data, ...reply }) => ({
    ...reply,
    errno: reply.errno === 0 && data?.type != null ? NOTHING_LEFT_TO_PAY : reply.errno,
    data: data?.id,
  }))

/** Pays a room; its success page takes the place of the page that sold it, after a payment in so many ms. */
export const roomPaymentFlow = ({ id: roomId, price }: Room, wait: number): PaymentFlow<number> => ({
  kind: 'room',
  displayedPrice: price,
  fetchPrice: async () => (await detailsOf({ roomId })).price,
  order: orderRoom,
  onPaid: (_, wasSettled) => () => {
    const isHere = trackCurrentPage()
    const leave = () => {
      if (isHere())
        openPage('/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess', { roomId }, 'replace')
    }
    if (wasSettled) return leave()
    showPaidToast(wait)
    setTimeout(leave, wait)
  },
})
