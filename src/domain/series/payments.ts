import { localized } from '@/app/language'
import { createOrderKind } from '@/domain/payment/kinds'

const getCollectionTitle = () => localized('我的收藏', 'My collection')

/** Payment for copies that the platform itself sells. */
export const seriesKind = createOrderKind('series', getCollectionTitle, 'seriesOrderId')

/** Payment for a copy from another collector. */
export const copyKind = createOrderKind('copy', getCollectionTitle, 'seriesOrderId')

/** Payment of the fee for giving away a copy. The recipient owns the copy as soon as the fee is paid. */
export const giftKind = createOrderKind('gift', () => localized('我赠出的', 'Sent'), 'seriesOrderId')
