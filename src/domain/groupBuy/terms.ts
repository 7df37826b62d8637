import type { GoodsRow } from '@/domain/goods/records'
import { phaseOf, toMs, type Phase } from '@/utils/time'

export interface GroupBuyTerms {
  pointsPrice: number
  sTime: string
  eTime: string
}

type Row = Pick<GoodsRow, 'pointsPrice' | 'sTime' | 'eTime'>

/** What a group buy asks for, and when: in the goods' own record, or else in the link that opened the page. */
export function termsOf(row: Row | undefined, link: Partial<Record<keyof Row, string>>): GroupBuyTerms {
  return {
    pointsPrice: row?.pointsPrice || Number(link.pointsPrice) || 0,
    sTime: row?.sTime || link.sTime || '',
    eTime: row?.eTime || link.eTime || '',
  }
}

/** Who comes by a code or a shared card brings no times, and the record has none: the platform decides then. */
export function groupBuyPhase({ sTime, eTime }: GroupBuyTerms, now: number): Phase {
  const end = toMs(eTime)
  return end || !eTime ? phaseOf({ start: toMs(sTime), end }, now) : 'ended'
}

export const closedText = { before: '合买未开始', ended: '合买已结束' } as const

/** The most sheets that the points pay for; nothing while one of both is unknown. */
export const mostSheets = (points: number | undefined, pointsPrice: number) =>
  points !== undefined && pointsPrice > 0 ? Math.max(0, Math.floor(points / pointsPrice)) : undefined
