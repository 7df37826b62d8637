import { localized } from '@/app/language'
import { createOrderKind } from '@/domain/payment/kinds'

/** Payment for copies of a series, from the platform or from another collector. */
export const seriesKind = createOrderKind(
  'series',
  () => localized('我的收藏', 'My collection'),
  'seriesOrderId',
)

/** Payment of the fee for giving away a copy. The recipient owns the copy as soon as the fee is paid. */
export const giftKind = createOrderKind('gift', () => localized('我赠出的', 'Sent'), 'seriesOrderId')
