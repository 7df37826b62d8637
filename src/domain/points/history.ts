import type { Page } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { formatAmount } from '@/utils/price'
import { dataOrThrow, request } from '@/utils/request'
import { PointsKind, type PointsItem } from './records'

interface History {
  /** 0: the platform's own points. */
  brandId?: number
  pageSize: number
}

export async function loadHistory(
  { brandId = 0, pageSize }: History,
  page: number,
): Promise<Page<PointsItem>> {
  const call = request(apiTable.UserPointsItem, { page, pageSize, brandId })
  const { pointsItems, totalPages } = await dataOrThrow(call)
  return { rows: pointsItems, more: page < totalPages }
}

type Told = [tip: (item: PointsItem) => string, desc: '+' | '-']

const told: Record<PointsKind, Told> = {
  [PointsKind.orderPaid]: [({ money }) => `订单支付成功${formatAmount(money)}元`, '+'],
  [PointsKind.refunded]: [({ money }) => `退款${formatAmount(money)}元`, '-'],
  [PointsKind.groupBuy]: [() => '合买使用积分', '-'],
  [PointsKind.groupBuyReturned]: [() => '合买退回积分', '+'],
  [PointsKind.depositCancelled]: [({ money }) => `定金订单(${formatAmount(money)}元)自动取消`, '-'],
  [PointsKind.balancePaid]: [({ money }) => `尾款支付完毕${formatAmount(money)}元`, '+'],
  [PointsKind.exchanged]: [() => '积分兑换', '-'],
  [PointsKind.bought]: [({ points }) => `积分购买成功${formatAmount(points)}元`, '+'],
  [PointsKind.returned]: [() => '积分退回', '+'],
}

/** What a move is called, and which way it went; nothing for kinds that the app does not know. */
export function tellMove(item: PointsItem): { tip: string; desc: '+' | '-' | '' } {
  const known = told[item.operateType] as Told | undefined
  return known ? { tip: known[0](item), desc: known[1] } : { tip: '', desc: '' }
}
