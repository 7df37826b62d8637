import { localized } from '@/app/language'
import { createOrderKind } from '@/domain/payment/kinds'

const getCollectionTitle = () => localized('我的收藏', 'My collection')

/** Random copies of a series, bought from the platform. */
export const seriesKind = createOrderKind('series', getCollectionTitle, 'seriesOrderId')

/** A copy bought from another collector. */
export const copyKind = createOrderKind('copy', getCollectionTitle, 'seriesOrderId')

/** The fee for giving a copy to another user, who owns it as soon as the fee is paid. */
export const giftKind = createOrderKind('gift', () => localized('我赠出的', 'Sent'), 'seriesOrderId')
