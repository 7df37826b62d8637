import { bidRights, NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import type { PaymentFlow } from '@/domain/payment/pay'
import { request } from '@/utils/request'

/** Payment of the deposit for a lot or an auction. Skipped when the server says that the user may already bid. */
export const depositPaymentFlow = (
  kind: keyof typeof bidRights,
  handlers: Pick<PaymentFlow, 'fetchPrice' | 'loading' | 'onPaid' | 'onPrepayFailed'>,
): Omit<PaymentFlow, 'displayedPrice'> => ({
  kind,
  reusesOrder: true,
  async order(id) {
    const { errno } = await request(bidRights[kind](id))
    return { errno: errno === 0 ? NOTHING_LEFT_TO_PAY : 0, data: id }
  },
  ...handlers,
})
