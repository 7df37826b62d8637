import { textsFor } from '@/app/language'
import { mallTexts } from '@/lang/mallTexts'
import { commonTexts } from '@/lang/commonTexts'
import type { CardOptions } from '../cardView'

export const mainMallTexts = () => ({ ...textsFor(commonTexts), viewMore: '' })

/** The texts of the themed malls. Some are copied to the keys under which the main mall has them. */
export function themedMallTexts(texts = textsFor(mallTexts)) {
  return { ...texts, onChain: texts.traceability, bidTimes: texts.times, sure: texts.confirm }
}

/** The keys that product pages can use in every mall. */
export type DetailTexts = Record<
  keyof ReturnType<typeof mainMallTexts> & keyof ReturnType<typeof themedMallTexts>,
  string
>

/** Maps the texts of a product page to the keys that product cards use. */
export const cardTexts = (texts: DetailTexts): CardOptions['texts'] => ({
  ...textsFor(mallTexts),
  traceability: texts.onChain,
  noDeposit: texts.noDeposit,
  bid: texts.bid,
  times: texts.bidTimes,
  points: texts.points,
  priceUnit: texts.priceUnit,
})
