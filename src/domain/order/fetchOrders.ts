import { fetchAllPages } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { requestWithToken, dataOrThrow, request } from '@/utils/request'
import type { OrderSummary } from './records'

/**
 * Filters of the order list. The tabs "to pay", "to ship", "to receive" and "to review" use 1 to 4, two tabs of
 * after-sale service use 7 and 8.
 */
export const ShowType = { all: 0, applications: 5, waitingForBuyer: 6 } as const

interface Query {
  /** See `ShowType`. */
  showType?: number
  /** Id of the mall. */
  tradingType?: number
  page: number
  size: number
}

/** Fetches a page of orders. `token` is the session token of their owner, if that isn't the signed-in user. */
export const fetchOrderPage = (query: Query, token?: string) =>
  dataOrThrow(
    token
      ? requestWithToken(apiTable.OrderList, { ...query }, token, 'GET')
      : request(apiTable.OrderList, { ...query }),
  )

/**
 * Fetches all orders, in order to find a particular one: the server can't search its list, and doesn't always sort it.
 */
export const fetchAllOrders = (showType: number, token?: string): Promise<OrderSummary[]> =>
  fetchAllPages(async (page) => {
    const { data, totalPages } = await fetchOrderPage({ showType, page, size: 1000 }, token)
    return { rows: data, hasMore: page < totalPages }
  })
