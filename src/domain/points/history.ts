import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { formatAmount } from '@/utils/price'
import { dataOrThrow, request } from '@/utils/request'
import { PointsEntryType, type PointsEntry } from './records'

interface Query {
  /** 0: the points of the platform itself. */
  brandId?: number
  pageSize: number
}

export async function loadHistory(
  { brandId = 0, pageSize }: Query,
  page: number,
): Promise<Page<PointsEntry>> {
  const itemsRequest = request(apiTable.UserPointsItem, { page, pageSize, brandId })
  const { pointsItems, totalPages } = await dataOrThrow(itemsRequest)
  return { rows: pointsItems, hasMore: page < totalPages }
}

type EntryFormat = [text: (item: PointsEntry) => string, desc: '+' | '-']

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
 * Describes an entry of the points history and whether points were added. Empty for entry types unknown to this
 * version.
 */
export function toPointsEntryView(item: PointsEntry): { tip: string; desc: '+' | '-' | '' } {
  const format = entryFormats[item.operateType] as EntryFormat | undefined
  return format ? { tip: format[0](item), desc: format[1] } : { tip: '', desc: '' }
}
