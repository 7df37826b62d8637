import type { CardForm } from '@/domain/goods/cardFace'
import { cardTexts, mainTexts } from '@/domain/goods/detail/texts'

/** The cards of goods for points: a coin stands before what they cost. */
export const pointsCards = (more?: Partial<CardForm>): CardForm => ({
  texts: cardTexts(mainTexts()),
  coin: true,
  pointsIn: { points: 'counterPrice' },
  ...more,
})
