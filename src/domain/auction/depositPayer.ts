import { NOTHING_LEFT_TO_PAY, verdictOf, type Payer } from '@/domain/payment/pay'
import { apiTable, type Endpoint } from '@/utils/apiTable'
import { request } from '@/utils/request'

/** Pays the deposit of a lot or a scene, unless the user may bid already: by another deposit, or from another phone. */
export function depositPayer(
  idField: 'goodsId' | 'takeId',
  right: () => Endpoint<unknown>,
  more: Pick<Payer, 'loading' | 'paid' | 'refused'>,
): Payer {
  const mayBid = async () => (await request(right())).errno === 0
  return {
    idField,
    url: apiTable.AuctionPrepayDeposit,
    ordersOnce: true,
    order: async (id) => ({ errno: (await mayBid()) ? NOTHING_LEFT_TO_PAY : 0, data: id }),
    isPaid: async () => (await verdictOf(request(right()))).errno === 0,
    ...more,
  }
}
