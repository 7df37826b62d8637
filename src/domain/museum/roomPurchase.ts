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

const fetchDetails = (query: { roomId?: number }) => dataOrThrow(request(apiTable.pavilionDetail, query))

/** The rooms that the user owns. This list is the only reliable source of ownership. */
export const fetchOwnRooms = async () =>
  (await dataOrThrow(request(apiTable.myMuseum, { page: 1, size: 10000 }))).list

/** With an expired session, the user owns no rooms, like a guest. */
function noRoomsIfSignedOut(reason?: ReturnType<typeof toApiError>): OwnRoom[] {
  if (reason?.isSignedOut) return []
  throw reason
}

/** A room; `own` has the owner's data if it belongs to the user. */
export async function fetchRoom(query: { roomId?: number }): Promise<Room & { own?: OwnRoom }> {
  const ownRooms = session.isSignedIn ? fetchOwnRooms().catch(noRoomsIfSignedOut) : []
  const [room, owned] = await Promise.all([fetchDetails(query), ownRooms])
  return { ...room, own: owned.find(({ id }) => isSameId(id, query.roomId)) }
}

/** Orders a room. Free rooms belong to the user at once and need no payment. */
const orderRoom = (roomId: number) =>
  request(apiTable.buyPavilion, { roomId }).then(({ data, ...reply }) => ({
    ...reply,
    errno: reply.errno === 0 && data?.type != null ? NOTHING_LEFT_TO_PAY : reply.errno,
    data: data?.id,
  }))

/**
 * Payment flow for a room. The success page replaces the current page: at once for a free room, otherwise after the
 * success toast, which is shown for `toastDuration` ms.
 */
export const roomPaymentFlow = ({ id: roomId, price }: Room, toastDuration: number): PaymentFlow<number> => ({
  kind: 'room',
  displayedPrice: price,
  fetchPrice: async () => (await fetchDetails({ roomId })).price,
  order: orderRoom,
  onPaid: (_, wasSettled) => () => {
    const isStillOnPage = trackCurrentPage()
    const openSuccessPage = () => {
      if (isStillOnPage())
        openPage('/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess', { roomId }, 'replace')
    }
    if (wasSettled) return openSuccessPage()
    showPaidToast(toastDuration)
    setTimeout(openSuccessPage, toastDuration)
  },
})
