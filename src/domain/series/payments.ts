import { localized } from '@/app/language'
import { createOrderKind, type PaymentKind } from '@/domain/payment/kinds'

/** For copies that the platform or another collector sells. */
export const seriesPaymentKind = createOrderKind(
  'series',
  () => localized('我的收藏', 'My collection'),
  'seriesOrderId',
)

/**
 * For the fee of giving away a copy. The recipient owns the copy as soon as the fee is paid. If the user cancels the gift,
 * the server might still accept the payment for its order, but not transfer the copy.
 */
export const giftPaymentKind: PaymentKind = {
  ...createOrderKind('gift', () => localized('我赠出的', 'Sent'), 'seriesOrderId'),
  needsNewOrder: true,
}
