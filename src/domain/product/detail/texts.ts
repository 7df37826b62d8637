import { textsFor } from '@/app/language'
import { mallTexts } from '@/lang/mallTexts'
import { commonTexts } from '@/lang/commonTexts'
import type { CardOptions } from '../cardView'

export const getMainMallTexts = () => ({ ...textsFor(commonTexts), viewMore: '' })

/** The texts of the themed malls. Some are also available under the key that they have in the main mall. */
export function getThemedMallTexts(texts = textsFor(mallTexts)) {
  return { ...texts, onChain: texts.traceability, bidTimes: texts.times, sure: texts.confirm }
}

/** The texts that exist in all malls, so that the shared components of product pages can use them. */
export type DetailTexts = Record<
  keyof ReturnType<typeof getMainMallTexts> & keyof ReturnType<typeof getThemedMallTexts>,
  string
>

/** Maps the texts of a product page to the keys that product cards use. */
export const getCardTexts = (texts: DetailTexts): CardOptions['texts'] => ({
  ...textsFor(mallTexts),
  traceability: texts.onChain,
  noDeposit: texts.noDeposit,
  bid: texts.bid,
  times: texts.bidTimes,
  points: texts.points,
  priceUnit: texts.priceUnit,
})
