import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { Consignment, Trade } from './records'

const ALL = { page: 1, limit: 10000 }

/** The user's consignments, and what was sold and bought that way. */
export const ConsignmentTab = { onSale: 0, sold: 1, bought: 2 } as const

export async function loadConsignments(tab: number): Promise<(Consignment & Partial<Trade>)[]> {
  const { sold, bought } = ConsignmentTab
  const url = tab === sold ? apiTable.soldWorks : tab === bought ? apiTable.gotWorks : apiTable.sellingWorks
  return dataOrThrow(request(url, ALL))
}

/** The user's own consignment of a copy. */
export const consignmentOf = async (copyId: string | number) =>
  (await loadConsignments(ConsignmentTab.onSale)).find(({ userWorksId }) => isSameId(userWorksId, copyId))

/** Whether the user has sold or bought a copy that way. */
export async function hasTraded(copyId: string | number): Promise<boolean> {
  const { sold, bought } = ConsignmentTab
  const [sales, purchases] = await Promise.all([sold, bought].map(loadConsignments))
  return (
    sales.some(({ userWorksId }) => isSameId(userWorksId, copyId)) ||
    purchases.some(({ id }) => isSameId(id, copyId))
  )
}

export const loadMarket = (order: 'asc' | 'desc' = 'desc', sort: 'create_time' | 'price' = 'create_time') =>
  dataOrThrow(request(apiTable.getDivulge, { ...ALL, order, sort }))
