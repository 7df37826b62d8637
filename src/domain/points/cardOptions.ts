import type { CardOptions } from '@/domain/product/cardView'
import { getCardTexts, getMainMallTexts } from '@/domain/product/detail/texts'

export const createPointsCardOptions = (changes?: Partial<CardOptions>): CardOptions => ({
  texts: getCardTexts(getMainMallTexts()),
  hasCoinIcon: true,
  pointsFields: { points: 'counterPrice' },
  ...changes,
})
