import { bidRightEndpoints, NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import type { PaymentFlow } from '@/domain/payment/pay'
import { request } from '@/utils/request'

/**
 * Creates the payment flow for the deposit of a lot or an auction. Nothing is charged if the user may already bid, for
 * example because the deposit was paid on another device.
 */
export const createDepositPaymentFlow = (
  kind: keyof typeof bidRightEndpoints,
  handlers: Pick<PaymentFlow, 'fetchPrice' | 'loadingText' | 'onPaid' | 'onPrepayFailed'>,
): Omit<PaymentFlow, 'displayedPrice'> => ({
  kind,
  reusesOrder: true,
  async placeOrder(id) {
    const { errno } = await request(bidRightEndpoints[kind](id))
    return { errno: errno === 0 ? NOTHING_LEFT_TO_PAY : 0, data: id }
  },
  ...handlers,
})
