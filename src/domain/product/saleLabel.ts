import { localized } from '@/app/language'
import type { ancienInfo } from '@/lang/ancienInfo'
import { durationParts, phaseOf, toServerDate, toMs } from '@/utils/time'
import { SaleType, type CardRow, type ProductSummary } from './records'

const DAY = 86400

const seconds = (ms: number) => Math.round(ms / 1000)

export type SaleWindow = Pick<ProductSummary, 'onSellTime' | 'offShelvesTime'>

/** When goods at a price are on sale, in ms; 0 for an open end. */
export const shelfWindow = ({ onSellTime, offShelvesTime }: SaleWindow) => ({
  start: toMs(onSellTime),
  end: toMs(offShelvesTime),
})
/** The same for a lot. */
export const lotWindow = ({ startTime, endTime }: CardRow) => ({
  start: toMs(startTime),
  end: toMs(endTime),
})

export interface SaleLabelOptions {
  texts: (typeof ancienInfo)['zh']
  /** Goods that are not lots have "ended", too, only when somebody had bid. */
  endsWithBids?: boolean
  /** Whether so many seconds are counted down; else the end is told as a date. */
  countsDown?: (left: number) => boolean
  /** What is left in words and, apart from them, in digits. */
  left?: (parts: ReturnType<typeof durationParts>) => [words: string, digits: string]
  /** The hour of a start has two digits. */
  fullHour?: boolean
  /** A lot that nobody wanted is back on view. */
  unwanted?: 'preview'
}

/** What is left in plain numbers, the days in a word of the page: "2日", "3:4:5". */
export const plainLeft =
  (day: string): SaleLabelOptions['left'] =>
  ({ dd, isdhh, mm, ss }) => [`${Number(dd)}${day}`, [isdhh, mm, ss].map(Number).join(':')]

export interface SaleLabel {
  text: string
  /** What is left of the last day, apart from the words: it alone changes every second. */
  left?: string
  /** Not on sale at this moment. */
  waiting: boolean
  /** Behind the words. */
  picture?: string
}

/** For lists whose cards tell something else than `saleLabel`, or not all of them. */
export type LabelWriter = (row: CardRow, now: number) => SaleLabel | undefined

/** The line on a card that tells how the sale stands; nothing for goods that are simply on sale. */
export function saleLabel(row: CardRow, now: number, form: SaleLabelOptions): SaleLabel | undefined {
  const isLot = row.saleType === SaleType.auction
  if (!isLot && !row.onSellTime) return undefined

  const { texts, endsWithBids, unwanted = 'finished', countsDown = (left) => left < DAY } = form
  const { start, end } = isLot ? lotWindow(row) : shelfWindow(row)
  const state = phaseOf({ start, end }, now)
  const waiting = state !== 'running'
  if (row.sold && (row.bidCount || !(isLot || endsWithBids))) return { text: texts.finished, waiting }

  const word = {
    before: texts.preview,
    running: isLot ? texts.onsale : texts.Panicbuying,
    ended: texts[isLot && !row.bidCount ? unwanted : 'finished'],
  }[state]
  if (row.sold || state === 'ended' || (state === 'running' && !end)) return { text: word, waiting }

  // English words stand apart from the numbers
  const gap = localized('', ' ')
  if (state === 'before') {
    const date = toServerDate(start)
    const day = `${date.format('MM')}${texts.m}${gap}${date.format('D')}${texts.d}${gap}`
    return {
      text: `${word}|${day}${date.format(form.fullHour ? 'HH:mm:ss' : 'H:mm:ss')}${gap}${texts.begin}`,
      waiting,
    }
  }
  if (!countsDown(seconds(end - now)))
    return { text: `${word}|${toServerDate(end).format('M月D日 HH:mm:ss')}结束`, waiting }
  const { left = ({ dd, isdhh, mm, ss }) => [`${dd}${texts.d}${gap}`, `${isdhh}:${mm}:${ss}`] } = form
  const [words, digits] = left(durationParts(end - now))
  return { text: `${word}|${texts.EndDistance}${gap}${words}`, left: digits, waiting }
}
