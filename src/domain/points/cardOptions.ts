import type { CardOptions } from '@/domain/product/cardView'
import { cardTexts, mainMallTexts } from '@/domain/product/detail/texts'

/** Display options for cards of products that are bought with points. */
export const createPointsCardOptions = (changes?: Partial<CardOptions>): CardOptions => ({
  texts: cardTexts(mainMallTexts()),
  hasCoinIcon: true,
  pointsFields: { points: 'counterPrice' },
  ...changes,
})
