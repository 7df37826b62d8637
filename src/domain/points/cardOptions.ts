import type { CardOptions } from '@/domain/product/cardView'
import { getCardTexts, getMainMallTexts } from '@/domain/product/detail/texts'

/** Display options for cards of products that are bought with points. */
export const createPointsCardOptions = (changes?: Partial<CardOptions>): CardOptions => ({
  texts: getCardTexts(getMainMallTexts()),
  hasCoinIcon: true,
  pointsFields: { points: 'counterPrice' },
  ...changes,
})
