import { fetchAllPages } from '@/components/pagedList'
import { SaleType, type ProductSummary } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { phaseOf, toMs, type Phase } from '@/utils/time'

export interface GroupBuyTerms {
  pointsPrice: number
  sTime: string
  eTime: string
}

type Row = Pick<ProductSummary, 'pointsPrice' | 'sTime' | 'eTime'>
export type GroupBuyLink = Partial<Record<keyof Row, string>>

const SIZE = 100

/** What a group buy asks for, and when: as the platform tells it, or else the link that opened the page. */
export function termsOf(row: Row | undefined, link: GroupBuyLink = {}): GroupBuyTerms {
  return {
    pointsPrice: row?.pointsPrice || Number(link.pointsPrice) || 0,
    sTime: row?.sTime || link.sTime || '',
    eTime: row?.eTime || link.eTime || '',
  }
}

/** The record of the goods itself has none of it, only the lists do. */
export async function loadTerms({ id, link }: { id?: number; link?: GroupBuyLink }): Promise<GroupBuyTerms> {
  const rows = await fetchAllPages(async (page) => {
    const query = { saleType: SaleType.groupBuy, page, size: SIZE }
    const { goodsList, totalPages } = await dataOrThrow(request(apiTable.GoodsList, query))
    return { rows: goodsList, more: page < totalPages }
  })
  return termsOf(
    rows.find((row) => row.id === id),
    link,
  )
}

/** Without times the platform decides. */
export function groupBuyPhase({ sTime, eTime }: GroupBuyTerms, now: number): Phase {
  const end = toMs(eTime)
  return end || !eTime ? phaseOf({ start: toMs(sTime), end }, now) : 'ended'
}

export const closedText = { before: '合买未开始', ended: '合买已结束' } as const

/** Why nobody can apply, as far as is known. */
export function closedReason(terms: GroupBuyTerms | undefined, now: number): string {
  if (!terms) return ''
  const phase = groupBuyPhase(terms, now)
  if (phase !== 'running') return closedText[phase]
  return terms.pointsPrice ? '' : '敬请期待'
}

/** The most sheets that the points pay for; nothing while one of both is unknown. */
export const mostSheets = (points: number | undefined, pointsPrice = 0) =>
  points !== undefined && pointsPrice > 0 ? Math.max(0, Math.floor(points / pointsPrice)) : undefined
