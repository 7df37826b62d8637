import { shallowReactive } from 'vue'
import { preloadRows, type PreloadedRows } from '@/app/sendOnce'
import { fetchAllPages, type Page } from '@/components/pagedList'
import type { Mall } from '@/domain/product/records'
import { apiTable } from '@/utils/apiTable'
import { waitBriefly } from '@/utils/poll'
import { requestWithToken, dataOrThrow, request } from '@/utils/request'
import type { ListedOrder, OrderSummary } from './records'

const PAGE_SIZE = 10

/**
 * Values of the request field `showType`, which selects a tab of the order list or of after-sale service.
 * Values that the code doesn't need by name: 1 "to pay", 2 "to ship", 3 "to receive", 4 "to review", 7
 * "ended", 8 "waiting for the seller", 9 "paid" (only in the digital mall).
 */
export const ShowType = {
  all: 0,
  refundRequests: 5,
  /** Refund requests for which the buyer has to do the next step. */
  waitingForBuyer: 6,
} as const

interface Query {
  /** The tab whose orders are requested, see `ShowType`. */
  showType?: number
  /** Id of the mall in which the orders were placed. */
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

export async function loadOrderPage(
  query: { showType?: number; tradingType?: Mall },
  page: number,
): Promise<Page<OrderSummary>> {
  const { data, totalPages } = await fetchOrderPage({ ...query, page, size: PAGE_SIZE })
  return { rows: data, hasMore: page < totalPages }
}

/**
 * Loads the orders in a tab of after-sale service. In these tabs, the server includes the refund status of each order.
 */
export const loadRefundOrders = ({ showType }: { showType?: number }, page: number) =>
  loadOrderPage({ showType }, page)

/**
 * All refund requests, as loaded with the first page of the order list. The other pages share this reply, because a long
 * list would otherwise load all refund requests for each of its pages.
 */
let latestRefundRequests: Promise<OrderSummary[] | undefined> | undefined

/**
 * Loads the orders in a tab of the order list: all, to pay, to ship, to receive or to review. The server returns these
 * orders without their refund statuses, which are therefore added from the tabs of after-sale service. If these statuses
 * are slow, they are added after the orders have appeared.
 */
export async function loadOrders(
  { showType }: { showType?: number },
  page: number,
): Promise<Page<ListedOrder>> {
  const orderPage = loadOrderPage({ showType }, page)
  if (page === 1) latestRefundRequests = undefined
  const refundRequests = (latestRefundRequests ??= fetchAllOrders(ShowType.refundRequests).catch(
    () => (latestRefundRequests = undefined),
  ))
  const { rows, hasMore } = await orderPage
  const orders = rows.map((row): ListedOrder => shallowReactive({ ...row, refundStatus: undefined }))
  const addRefundStatuses = (ordersWithRefund?: OrderSummary[]) => {
    if (!ordersWithRefund) return
    const statuses = new Map(ordersWithRefund.map(({ id, refundStatus }) => [id, refundStatus]))
    for (const order of orders) order.refundStatus = statuses.get(order.id) ?? null
  }
  await waitBriefly(refundRequests.then(addRefundStatuses))
  return { rows: orders, hasMore }
}

export type PreloadedOrders = PreloadedRows<OrderSummary>

/** Loads the user's orders before a new one is placed with `addOnce`. */
export const preloadOrders = (): PreloadedOrders => preloadRows(() => fetchAllOrders(ShowType.all))
