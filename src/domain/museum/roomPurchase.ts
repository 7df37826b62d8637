import { trackCurrentPage } from '@/app/currentPage'
import { localized } from '@/app/language'
import { openPage } from '@/app/openPage'
import { createOrderKind, NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import type { PaymentFlow } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { showPaidToast } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request, requestWithoutRetry, type toApiError } from '@/utils/request'
import { session } from '@/utils/session'
import type { OwnRoom, Room } from './records'

export const fetchRoom = (query: { roomId?: number }) => dataOrThrow(request(apiTable.pavilionDetail, query))

/** No other request reliably shows who owns a room. */
export const fetchOwnRooms = async () =>
  (await dataOrThrow(request(apiTable.myMuseum, { page: 1, size: 10000 }))).list

/** Treats users with an expired session like guests, who own no rooms. */
function returnNoRoomsIfSignedOut(error?: ReturnType<typeof toApiError>): OwnRoom[] {
  if (error?.isSignedOut) return []
  throw error
}

/** Checks whether the user owns a room. If so, `ownRoom` contains the data that only owners get. */
export async function checkOwnership({ roomId }: { roomId?: number }): Promise<{ ownRoom?: OwnRoom }> {
  const ownRooms = session.isSignedIn ? await fetchOwnRooms().catch(returnNoRoomsIfSignedOut) : []
  return { ownRoom: ownRooms.find(({ id }) => isSameId(id, roomId)) }
}

/** Orders a room. A free room belongs to the user immediately, without a payment. */
const orderRoom = (roomId: number) =>
  requestWithoutRetry(apiTable.buyPavilion, { roomId }).then(({ data, ...reply }) => ({
    ...reply,
    errno: reply.errno === 0 && data?.type != null ? NOTHING_LEFT_TO_PAY : reply.errno,
    data: data?.id,
  }))

export const roomPaymentKind = createOrderKind(
  'room',
  () => localized('我的收藏', 'My collection'),
  'vrRoomOrderId',
)

/**
 * After the payment, a toast is shown for `toastDurationMs`, and then a success page replaces the current page. For a
 * free room, there is no toast.
 */
export const createRoomPaymentFlow = (
  { id: roomId, price }: Room,
  toastDurationMs: number,
): PaymentFlow<number> => ({
  kind: roomPaymentKind,
  displayedPrice: price,
  fetchPrice: async () => (await fetchRoom({ roomId })).price,
  placeOrder: orderRoom,
  onPaid: (_, hadNothingToPay) => () => {
    const isStillOnPage = trackCurrentPage()
    const openSuccessPage = () => {
      if (isStillOnPage())
        openPage('/quillanCollection/pages/pavilionPaySuccess/pavilionPaySuccess', { roomId }, 'replace')
    }
    if (hadNothingToPay) return openSuccessPage()
    showPaidToast(toastDurationMs)
    setTimeout(openSuccessPage, toastDurationMs)
  },
})
