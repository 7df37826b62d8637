import { textsFor } from '@/app/language'
import { ancienInfo } from '@/lang/ancienInfo'
import { first } from '@/lang/first'
import type { CardOptions } from '../cardView'

export const mainTexts = () => ({ ...textsFor(first), viewMore: '' })

/** The themed malls call the same texts by other names. */
export function themedTexts(texts = textsFor(ancienInfo)) {
  return {
    ...texts,
    start: texts.begin,
    snap: texts.Panicbuying,
    endDistance: texts.EndDistance,
    end: texts.finish,
    queryCode: texts.querycode,
    surveyReport: texts.surveyreport,
    viewMore: texts.viewmore,
    productDetails: texts.commoditydetails,
    commonProblem: texts.commonproblem,
    chain: texts.traceability,
    noMargin: texts.nomargin,
    time: texts.once,
    sheet: texts.piece,
    piece: texts.one,
    comingSoon: texts.comingsoon,
    collection: texts.collect,
    customer2: texts.service,
    addCart: texts.addhoppingcart,
    notAuthentication: texts.set,
    goAuthentication: texts.goauthentication,
    boundMobile: texts.bindmobile,
    sure: texts.confirm,
  }
}

/** What the pages of a piece read: the texts that every mall has. */
export type DetailTexts = Record<
  keyof ReturnType<typeof mainTexts> & keyof ReturnType<typeof themedTexts>,
  string
>

/** The same words under the names that goods cards read. */
export const cardTexts = (texts: DetailTexts): CardOptions['texts'] => ({
  ...textsFor(ancienInfo),
  traceability: texts.chain,
  nomargin: texts.noMargin,
  bid: texts.bid,
  once: texts.time,
  integral: texts.integral,
  piece: texts.sheet,
})
