import { fetchAllPages } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { requestWithToken, dataOrThrow, request } from '@/utils/request'
import type { OrderRow } from './records'

/** What a list holds; 1 to 4 are the other tabs of the order list, 7 and 8 those of after-sale service. */
export const ShowType = { all: 0, applications: 5, waitingForBuyer: 6 } as const

interface Query {
  showType?: number
  tradingType?: number
  page: number
  size: number
}

/** One page of orders; with a token those of its user. */
export const askRows = (query: Query, token?: string) =>
  dataOrThrow(
    token
      ? requestWithToken(apiTable.OrderList, { ...query }, token, 'GET')
      : request(apiTable.OrderList, { ...query }),
  )

/** For who looks for a certain order: nothing says where in the list it stands. */
export const allRows = (showType: number, token?: string): Promise<OrderRow[]> =>
  fetchAllPages(async (page) => {
    const { data, totalPages } = await askRows({ showType, page, size: 1000 }, token)
    return { rows: data, more: page < totalPages }
  })
