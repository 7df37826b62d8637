import { fetchAllPages } from '@/components/pagedList'
import { apiTable } from '@/utils/apiTable'
import { requestWithToken, dataOrThrow, request } from '@/utils/request'
import type { OrderSummary } from './records'

/**
 * Tabs of the order list, as values of the request field `showType`. Values that are not named here: 1 to 4 are the
 * tabs "to pay", "to ship", "to receive" and "to review", 7 and 8 are two tabs of after-sale service.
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

/** Fetches a page of orders. `token` is the session token of the orders' owner, if that isn't the signed-in user. */
export const fetchOrderPage = (query: Query, token?: string) =>
  dataOrThrow(
    token
      ? requestWithToken(apiTable.OrderList, { ...query }, token, 'GET')
      : request(apiTable.OrderList, { ...query }),
  )

/**
 * Fetches all orders, so that the caller can find a particular one. The server has no search for orders, and doesn't
 * always sort the list, so the order may be on any page.
 */
export const fetchAllOrders = (showType: number, token?: string): Promise<OrderSummary[]> =>
  fetchAllPages(async (page) => {
    const { data, totalPages } = await fetchOrderPage({ showType, page, size: 1000 }, token)
    return { rows: data, hasMore: page < totalPages }
  })
