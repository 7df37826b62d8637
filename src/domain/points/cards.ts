import type { CardOptions } from '@/domain/product/cardView'
import { cardTexts, mainTexts } from '@/domain/product/detail/texts'

/** The cards of goods for points: a coin stands before what they cost. */
export const pointsCards = (more?: Partial<CardOptions>): CardOptions => ({
  texts: cardTexts(mainTexts()),
  coin: true,
  pointsIn: { points: 'counterPrice' },
  ...more,
})
