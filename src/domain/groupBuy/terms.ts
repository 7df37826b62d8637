import { fetchAllPages } from '@/components/pagedList'
import { SaleType, type ProductSummary } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'
import { getPhase, toMs, type Phase } from '@/utils/time'

/** In a group buy, users apply for shares of a product and pay with points. */
export interface GroupBuyTerms {
  /** Points per share. */
  pointsPrice: number
  /** When applications open. */
  sTime: string
  /** When applications close. */
  eTime: string
}

type ProductTerms = Pick<ProductSummary, 'pointsPrice' | 'sTime' | 'eTime'>
/** The terms as contained in the query of a link to the group buy. */
export type GroupBuyLink = Partial<Record<keyof ProductTerms, string>>

const PAGE_SIZE = 100

/** The price and times of a group buy. Values that the server doesn't return are taken from the link to the page. */
export function mergeTerms(product: ProductTerms | undefined, link: GroupBuyLink = {}): GroupBuyTerms {
  return {
    pointsPrice: product?.pointsPrice || Number(link.pointsPrice) || 0,
    sTime: product?.sTime || link.sTime || '',
    eTime: product?.eTime || link.eTime || '',
  }
}

/** Finds the terms of a group buy in the product lists, as the product details don't contain them. */
export async function loadTerms({ id, link }: { id?: number; link?: GroupBuyLink }): Promise<GroupBuyTerms> {
  const rows = await fetchAllPages(async (page) => {
    const query = { saleType: SaleType.groupBuy, page, size: PAGE_SIZE }
    const { goodsList, totalPages } = await dataOrThrow(request(apiTable.GoodsList, query))
    return { rows: goodsList, hasMore: page < totalPages }
  })
  return mergeTerms(
    rows.find((product) => product.id === id),
    link,
  )
}

/**
 * Returns whether the group buy is upcoming, running or over. Without an end time, it never ends. With an invalid end
 * time, it counts as over.
 */
export function getGroupBuyPhase({ sTime, eTime }: GroupBuyTerms, now: number): Phase {
  const end = toMs(eTime)
  return end || !eTime ? getPhase({ start: toMs(sTime), end }, now) : 'ended'
}

export const closedTexts = { before: '合买未开始', ended: '合买已结束' } as const

/** Explains why the user can't apply now. Empty if they can apply, or if the terms haven't loaded yet. */
export function getClosedReason(terms: GroupBuyTerms | undefined, now: number): string {
  if (!terms) return ''
  const phase = getGroupBuyPhase(terms, now)
  if (phase !== 'running') return closedTexts[phase]
  return terms.pointsPrice ? '' : '敬请期待'
}

/** Returns how many shares the user can afford; `undefined` while their points or the price are unknown. */
export const getMaxShares = (points: number | undefined, pointsPrice = 0) =>
  points !== undefined && pointsPrice > 0 ? Math.max(0, Math.floor(points / pointsPrice)) : undefined
