import { localized } from '@/app/language'
import { createOrderKind } from '@/domain/payment/kinds'

/** For copies that the platform or another collector sells. */
export const seriesPaymentKind = createOrderKind(
  'series',
  () => localized('我的收藏', 'My collection'),
  'seriesOrderId',
)

/** For the fee of giving away a copy. The recipient owns the copy as soon as the fee is paid. */
export const giftPaymentKind = createOrderKind('gift', () => localized('我赠出的', 'Sent'), 'seriesOrderId')
