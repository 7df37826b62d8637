import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request } from '@/utils/request'
import type { Consignment, SoldConsignment } from './records'

const ALL_ROWS_QUERY = { page: 1, limit: 10000 }

/** Tabs of the consignment page: copies on sale, sold by the user, and bought from other users. */
export const ConsignmentTab = { onSale: 0, sold: 1, bought: 2 } as const

export async function fetchConsignments(tab: number): Promise<(Consignment & Partial<SoldConsignment>)[]> {
  const { sold, bought } = ConsignmentTab
  const url = tab === sold ? apiTable.soldWorks : tab === bought ? apiTable.gotWorks : apiTable.sellingWorks
  return dataOrThrow(request(url, ALL_ROWS_QUERY))
}

/** Undefined if the user has not put the copy on sale. */
export const findOwnConsignment = async (copyId: string | number) =>
  (await fetchConsignments(ConsignmentTab.onSale)).find(({ userWorksId }) => isSameId(userWorksId, copyId))

/** Whether the user has sold or bought the copy on the consignment market. */
export async function hasTradedCopy(copyId: string | number): Promise<boolean> {
  const { sold, bought } = ConsignmentTab
  const [sales, purchases] = await Promise.all([sold, bought].map(fetchConsignments))
  return (
    sales.some(({ userWorksId }) => isSameId(userWorksId, copyId)) ||
    purchases.some(({ id }) => isSameId(id, copyId))
  )
}

/** Loads the copies that any user has put on sale. */
export const fetchMarketConsignments = (
  order: 'asc' | 'desc' = 'desc',
  sort: 'create_time' | 'price' = 'create_time',
) => dataOrThrow(request(apiTable.getDivulge, { ...ALL_ROWS_QUERY, order, sort }))
