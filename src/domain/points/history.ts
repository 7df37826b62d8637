import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { formatAmount } from '@/utils/price'
import { dataOrThrow, request } from '@/utils/request'
import { PointsEntryType, type PointsEntry } from './records'

interface HistoryQuery {
  /** Id of the brand that has issued the points; 0 for points of the platform. */
  brandId?: number
  pageSize: number
}

export async function loadPointsHistory(
  { brandId = 0, pageSize }: HistoryQuery,
  page: number,
): Promise<Page<PointsEntry>> {
  const itemsRequest = request(apiTable.UserPointsItem, { page, pageSize, brandId })
  const { pointsItems, totalPages } = await dataOrThrow(itemsRequest)
  return { rows: pointsItems, hasMore: page < totalPages }
}

/** How an entry is displayed: its text, and whether points were added or deducted. */
type EntryFormat = [createText: (entry: PointsEntry) => string, sign: '+' | '-']

const entryFormats: Record<PointsEntryType, EntryFormat> = {
  [PointsEntryType.orderPaid]: [({ money }) => `订单支付成功${formatAmount(money)}元`, '+'],
  [PointsEntryType.refunded]: [({ money }) => `退款${formatAmount(money)}元`, '-'],
  [PointsEntryType.groupBuy]: [() => '合买使用积分', '-'],
  [PointsEntryType.groupBuyReturned]: [() => '合买退回积分', '+'],
  [PointsEntryType.downPaymentOrderCancelled]: [
    ({ money }) => `定金订单(${formatAmount(money)}元)自动取消`,
    '-',
  ],
  [PointsEntryType.remainingAmountPaid]: [({ money }) => `尾款支付完毕${formatAmount(money)}元`, '+'],
  [PointsEntryType.exchanged]: [() => '积分兑换', '-'],
  [PointsEntryType.bought]: [({ points }) => `积分购买成功${formatAmount(points)}元`, '+'],
  [PointsEntryType.returned]: [() => '积分退回', '+'],
}

/**
 * Returns the text for an entry of the points history, and whether points were added or deducted. Both strings are
 * empty for types of entries that this version of the app does not know.
 */
export function toPointsEntryView(entry: PointsEntry): { text: string; sign: '+' | '-' | '' } {
  const format = entryFormats[entry.operateType] as EntryFormat | undefined
  return format ? { text: format[0](entry), sign: format[1] } : { text: '', sign: '' }
}
