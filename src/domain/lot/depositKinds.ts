import { localized } from '@/app/language'
import type { PayableId, PaymentKind } from '@/domain/payment/kinds'
import { apiPath, apiTable } from '@/utils/apiTable'
import { isDefinitiveReply, request } from '@/utils/request'

/**
 * Creates the kind of payment for a deposit. `getBidRightPath` returns the path of the endpoint that tells whether the
 * user may bid. It replies with errno 0 if the deposit is paid.
 */
const createDepositKind = (
  name: string,
  idField: string,
  getBidRightPath: (id: PayableId) => string,
): PaymentKind => ({
  name,
  getPageToCheck: () => localized('艺术品保证金', 'Artwork deposits'),
  requestPrepay: (id, params) =>
    request(apiTable.AuctionPrepayDeposit, { [idField]: id, payType: 'APP', ...params }, 'POST'),
  async isPaid(id) {
    const reply = await request(getBidRightPath(id))
    return isDefinitiveReply(reply) ? reply.errno === 0 : undefined
  },
  hasNoOrder: true,
})

/** The deposit for bidding on a single lot. */
export const lotDepositPaymentKind = createDepositKind('lotDeposit', 'goodsId', (id) =>
  apiPath('AuctionHasAuctionRight', id),
)

/** The deposit for bidding on all lots of an auction. */
export const auctionDepositPaymentKind = createDepositKind('auctionDeposit', 'takeId', (id) =>
  apiPath('getTakeRight', id),
)
