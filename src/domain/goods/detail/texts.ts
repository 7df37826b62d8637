import { texts } from '@/app/language'
import { ancienInfo } from '@/lang/ancienInfo'
import { first } from '@/lang/first'
import type { CardForm } from '../cardFace'

export const mainTexts = () => ({ ...texts(first), viewMore: '' })

/** The themed malls call the same texts by other names. */
export function themedTexts(lang = texts(ancienInfo)) {
  return {
    ...lang,
    start: lang.begin,
    snap: lang.Panicbuying,
    endDistance: lang.EndDistance,
    end: lang.finish,
    queryCode: lang.querycode,
    surveyReport: lang.surveyreport,
    viewMore: lang.viewmore,
    productDetails: lang.commoditydetails,
    commonProblem: lang.commonproblem,
    chain: lang.traceability,
    noMargin: lang.nomargin,
    time: lang.once,
    sheet: lang.piece,
    piece: lang.one,
    comingSoon: lang.comingsoon,
    collection: lang.collect,
    customer2: lang.service,
    addCart: lang.addhoppingcart,
    notAuthentication: lang.set,
    goAuthentication: lang.goauthentication,
    boundMobile: lang.bindmobile,
    sure: lang.confirm,
  }
}

/** What the pages of a piece read: the texts that every mall has. */
export type DetailTexts = Record<
  keyof ReturnType<typeof mainTexts> & keyof ReturnType<typeof themedTexts>,
  string
>

/** The same words under the names that goods cards read. */
export const cardTexts = (lang: DetailTexts): CardForm['lang'] => ({
  ...texts(ancienInfo),
  traceability: lang.chain,
  nomargin: lang.noMargin,
  bid: lang.bid,
  once: lang.time,
  integral: lang.integral,
  piece: lang.sheet,
})
