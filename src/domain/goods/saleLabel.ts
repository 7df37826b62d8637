import dayjs from 'dayjs'
import { inLanguage } from '@/app/language'
import type { ancienInfo } from '@/lang/ancienInfo'
import { msecFormat, toMs } from '@/utils/time'
import { SaleType, type GoodsRow } from './records'

const DAY = 86400

const seconds = (ms: number) => Math.round(ms / 1000)

/** When a lot is auctioned, or the rest is on sale; 0 for an open end. */
export const saleWindow = (row: GoodsRow) =>
  row.saleType === SaleType.auction
    ? { start: toMs(row.startTime), end: toMs(row.endTime) }
    : { start: toMs(row.onSellTime), end: toMs(row.offShelvesTime) }

export type SaleState = 'before' | 'running' | 'ended'

export function saleState(row: GoodsRow, now: number): SaleState {
  const { start, end } = saleWindow(row)
  if (end && seconds(now) >= seconds(end)) return 'ended'
  return seconds(now) >= seconds(start) ? 'running' : 'before'
}

export interface LabelForm {
  lang: (typeof ancienInfo)['zh']
  /** First word of goods on sale that are not lots. */
  running: 'Panicbuying' | 'onsale'
  /** Goods that are not lots have "ended", too, only when somebody had bid. */
  endsWithBids?: boolean
  /** Whether so many seconds are counted down; else the end is told as a date. */
  countsDown?: (left: number) => boolean
}

export interface SaleLabel {
  text: string
  /** What is left of the last day, apart from the words: it alone changes every second. */
  left?: string
  /** Not on sale at this moment. */
  waiting: boolean
}

/** The line on a card that tells how the sale stands; nothing for goods that are simply on sale. */
export function saleLabel(row: GoodsRow, now: number, form: LabelForm): SaleLabel | undefined {
  const isLot = row.saleType === SaleType.auction
  if (!isLot && !row.onSellTime) return undefined

  const { lang, running, endsWithBids, countsDown = (left) => left < DAY } = form
  const { start, end } = saleWindow(row)
  const state = saleState(row, now)
  const waiting = state !== 'running'
  if (row.sold && (row.bidCount || !(isLot || endsWithBids))) return { text: lang.finished, waiting }

  const word = {
    before: lang.preview,
    running: isLot ? lang.onsale : lang[running],
    ended: lang.finished,
  }[state]
  if (row.sold || state === 'ended' || (state === 'running' && !end)) return { text: word, waiting }

  // English words stand apart from the numbers
  const gap = inLanguage('', ' ')
  if (state === 'before') {
    const date = dayjs(start)
    const day = `${date.format('MM')}${lang.m}${gap}${date.format('D')}${lang.d}${gap}`
    return { text: `${word}|${day}${date.format('H:mm:ss')}${gap}${lang.begin}`, waiting }
  }
  if (!countsDown(seconds(end - now)))
    return { text: `${word}|${dayjs(end).format('M月D日 HH:mm:ss')}结束`, waiting }
  const { dd, isdhh, mm, ss } = msecFormat(end - now)
  return {
    text: `${word}|${lang.EndDistance}${gap}${dd}${lang.d}${gap}`,
    left: `${isdhh}:${mm}:${ss}`,
    waiting,
  }
}
