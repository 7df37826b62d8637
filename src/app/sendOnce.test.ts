import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { createSeededRandom } from '@/testing/seededRandom'
import type { ApiReply } from '@/utils/request'

const ALREADY_SUBMITTED = -100
const OUTCOME_UNKNOWN = -102
/** The server's error code for a rejected order or list. */
const REJECTED = 700

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))
const neverSettles = new Promise<never>(() => {})

/** The `sendOnce` module, loaded again for each start of the app: a restart clears its memory, but not the storage. */
const moduleByAppStart: (typeof import('./sendOnce'))[] = []

beforeEach(async () => {
  vi.useFakeTimers()
  for (let i = moduleByAppStart.length; i < 3; i++) {
    vi.resetModules()
    moduleByAppStart.push(await import('./sendOnce'))
  }
})
afterEach(() => void vi.useRealTimers())

interface Purchase {
  product: string
  /** Number of the purchase, sent with the order. It distinguishes purchases of the same product. */
  message: number
  /** How many orders the server has created for this purchase. More than one is an error. */
  orderCount: number
  reportedOutcome?: 'ordered' | 'not ordered'
  hasSuccessfulReply?: boolean
  /** The app found the order in the list instead of using the reply. */
  wasFoundInOrderList?: boolean
}

/**
 * An order in the server's list. `purchase` is only for the simulation: the app can't see which purchase an order
 * belongs to.
 */
interface OrderRow {
  id: number
  product: string
  addTime: string
  purchase?: Purchase
}

/**
 * Simulates a user who buys things with an unreliable network, a slow server and restarts of the app. The seed
 * determines all random events. Returns the errors that occurred.
 */
async function simulate(seed: number): Promise<string[]> {
  const { random, randomDelay, happens } = createSeededRandom(seed)
  const errors: string[] = []
  const purchases: Purchase[] = []
  const serverOrders: OrderRow[] = []
  let currentStartIndex = 0
  let closeApp = () => {}
  let appClosed = new Promise<void>((resolve) => (closeApp = resolve))

  uni.setStorageSync('token', `token ${seed}`)
  uni.setStorageSync('userInfo', { userId: seed })

  const addServerOrder = (product: string, purchase?: Purchase) =>
    serverOrders.unshift({
      id: serverOrders.length + 1,
      product,
      addTime: new Date(Date.now() + 8 * 3_600_000).toISOString(),
      purchase,
    })

  let isOrderListFailing = false
  let latestListFailureAt = 0
  async function fetchNewestOrders() {
    await pause(randomDelay(2000))
    if (isOrderListFailing) latestListFailureAt = Date.now()
    if (isOrderListFailing) throw { errno: happens(0.5) ? REJECTED : 502, reason: '', isSignedOut: false }
    const newestOrders = serverOrders.slice(0, 20)
    await pause(randomDelay(4000))
    return happens(0.2) ? Promise.reject('no network') : newestOrders
  }
  async function sendOrder(purchase: Purchase): Promise<ApiReply<number>> {
    const isRequestLost = happens(0.1)
    const randomOutcome = random()
    async function processOrder(): Promise<ApiReply<number>> {
      await pause(happens(0.2) ? 29_900 : randomDelay(29_000))
      if (isRequestLost) return neverSettles
      const id = randomOutcome < 0.75 ? addServerOrder(purchase.product, purchase) : 0
      if (id) purchase.orderCount++
      await pause(randomDelay(20_000))
      // 502: the server reports an overload, before or after creating the order
      // `REJECTED`: the order is rejected, or the network has sent the request twice and only the second one was rejected
      return {
        errno: randomOutcome < 0.6 ? 0 : randomOutcome > 0.65 && randomOutcome < 0.85 ? 502 : REJECTED,
        data: id,
      }
    }
    // the connection may break while the server continues; sometimes a gateway then replies with an error
    const hasGatewayReply = happens(0.3)
    const connectionFailure = pause(happens(0.4) ? randomDelay(60_000) : 60_000).then(() =>
      hasGatewayReply ? { errno: 502, data: 0 } : Promise.reject('no reply'),
    )
    return Promise.race([processOrder(), connectionFailure])
  }

  /** Resolves with the reply, or with undefined if the app is closed before the reply arrives. */
  async function tapBuy(purchase: Purchase) {
    const startIndex = currentStartIndex
    /** A closed app neither sends requests nor receives replies. */
    async function whileAppIsOpen<Reply>(send: () => Promise<Reply>): Promise<Reply> {
      const reply = startIndex === currentStartIndex ? send() : neverSettles
      await reply.catch(() => undefined)
      return startIndex === currentStartIndex ? reply : neverSettles
    }
    const placeOrder = moduleByAppStart[startIndex].addOnce({
      kind: 'order',
      async send() {
        const reply = await whileAppIsOpen(() => sendOrder(purchase))
        purchase.hasSuccessfulReply = reply.errno === 0
        return reply
      },
      fetchRows: () => whileAppIsOpen(fetchNewestOrders),
      requestKey: ({ product }: { product: string; message: number }) => [product],
      rowKey: ({ product }: OrderRow) => [product],
    })
    const { product, message } = purchase
    // some pages load the existing orders while they check the price
    const { preloadRows } = moduleByAppStart[startIndex]
    const preloadedOrders = happens(0.5) ? preloadRows(() => whileAppIsOpen(fetchNewestOrders)) : undefined
    if (preloadedOrders) await pause(randomDelay(5000))
    const pendingReplies = Array.from({ length: happens(0.2) ? 2 : 1 }, () =>
      placeOrder({ product, message }, preloadedOrders),
    )
    const [firstOutcome, secondOutcome = firstOutcome] = await Promise.race([
      Promise.allSettled(pendingReplies),
      appClosed.then(() => []),
    ])
    if (JSON.stringify(firstOutcome) !== JSON.stringify(secondOutcome))
      errors.push('different results for a double tap')
    return firstOutcome && (firstOutcome.status === 'fulfilled' ? firstOutcome.value : { errno: -1, data: 0 })
  }

  const activePurchases = new Set<Purchase>()
  /** Purchases whose orders the user has found on another device. The app may report them later. */
  const purchasesFoundByUser = new Set<Purchase>()
  /** The user looks for the orders on another device, because the app can't tell what was ordered. */
  function checkOrders() {
    for (const purchase of purchases) {
      if (!purchase.orderCount || purchase.reportedOutcome) continue
      purchase.reportedOutcome = 'ordered'
      purchasesFoundByUser.add(purchase)
    }
  }
  // The dialog asks whether to order again. It doesn't name the purchase, so the user only agrees if none of the current
  // ones was successful.
  uni.showModal = (({ success }: UniApp.ShowModalOptions) => {
    checkOrders()
    success?.({
      confirm: [...activePurchases].every(({ reportedOutcome }) => !reportedOutcome),
      cancel: false,
    })
  }) as never
  async function buy(purchase: Purchase) {
    activePurchases.add(purchase)
    while (!purchase.reportedOutcome) {
      const purchasesReportedBefore = purchases.filter(
        (purchase) => purchase.reportedOutcome === 'ordered' && !purchasesFoundByUser.has(purchase),
      )
      const tappedAt = Date.now()
      const reply = await tapBuy(purchase)
      if (!reply) break
      // without the order list, the app can't notice that only the second of two requests was rejected
      const mayRejectionBeWrong = latestListFailureAt >= tappedAt && reply.errno === REJECTED
      if (reply.errno === OUTCOME_UNKNOWN || mayRejectionBeWrong) {
        checkOrders()
        continue
      }
      // instead of sending the new order, the app may report that an earlier purchase of the same product succeeded.
      // The user then taps again
      const reportedPurchase = serverOrders.find(({ id }) => id === reply.data)?.purchase ?? purchase
      if (reply.errno === 0 && reportedPurchase !== purchase)
        errors.push('reported the result of another purchase')
      if (purchasesReportedBefore.includes(reportedPurchase)) errors.push('reported the same order twice')
      purchase.wasFoundInOrderList = reply.errno === 0 && 'found' in reply
      if (reply.errno === 0 || reply.errno === ALREADY_SUBMITTED) reportedPurchase.reportedOutcome = 'ordered'
      else if (happens(0.5)) reportedPurchase.reportedOutcome = 'not ordered'
      if (
        reportedPurchase.reportedOutcome &&
        reportedPurchase.orderCount !== Number(reportedPurchase.reportedOutcome === 'ordered')
      )
        errors.push(`errno ${reply.errno} is wrong`)
    }
    activePurchases.delete(purchase)
  }
  /** Buys several items without waiting for slow replies. After a restart, the user tries some purchases again. */
  async function simulateUser() {
    for (let message = 0; message < 8; message++) {
      await pause(randomDelay(100_000))
      const unfinishedPurchase = purchases.find(
        (purchase) => !purchase.reportedOutcome && !activePurchases.has(purchase),
      )
      const purchase: Purchase =
        unfinishedPurchase && happens(0.5)
          ? unfinishedPurchase
          : { product: happens(0.5) ? 'vase' : 'bowl', message, orderCount: 0 }
      if (purchase !== unfinishedPurchase) purchases.push(purchase)
      await Promise.race([buy(purchase), pause(20_000)])
      // the user orders the same product on another device, after all requests of this device have ended
      if (!activePurchases.size && happens(0.3))
        await pause(100_000).then(() => addServerOrder(purchase.product))
    }
  }
  async function simulateOtherOrders() {
    while (serverOrders.length < 12)
      await pause(randomDelay(100_000)).then(() => addServerOrder('something else'))
  }
  async function simulateOrderListFailures() {
    while (currentStartIndex < 2) {
      await pause(random() * 300_000)
      isOrderListFailing = !isOrderListFailing
    }
  }
  async function simulateRestarts() {
    while (currentStartIndex < 2) {
      await pause(random() * 300_000)
      currentStartIndex++
      closeApp()
      appClosed = new Promise((resolve) => (closeApp = resolve))
    }
  }

  void Promise.all([simulateUser(), simulateOtherOrders(), simulateOrderListFailures(), simulateRestarts()])
  await vi.runAllTimersAsync()
  for (const { product, orderCount, reportedOutcome, hasSuccessfulReply, wasFoundInOrderList } of purchases) {
    if (reportedOutcome ? orderCount !== Number(reportedOutcome === 'ordered') : orderCount > 1)
      errors.push(
        `${product}: reported as ${reportedOutcome ?? 'unfinished'}, but ordered ${orderCount} times`,
      )
    if (hasSuccessfulReply && wasFoundInOrderList)
      errors.push(`${product}: searched for the order although there was a reply`)
  }
  return errors
}

test('addOnce finds out whether an order was created, even after lost replies and restarts of the app', async () => {
  for (let seed = 1; seed <= Number(process.env.RUNS ?? 1000); seed++)
    expect({ seed, errors: await simulate(seed) }).toEqual({ seed, errors: [] })
})

test('addOnce finds an order that was created although the server replied that it was busy', async () => {
  const orders: { id: number; product: string }[] = []
  const placeOrder = moduleByAppStart[0].addOnce({
    kind: 'order',
    async send({ product }: { product: string }) {
      orders.push({ id: 7, product })
      return { errno: 502, data: 0 }
    },
    fetchRows: async () => [...orders],
    requestKey: ({ product }) => [product],
    rowKey: ({ product }) => [product],
    isRejectionFinal: true,
  })
  expect(await placeOrder({ product: 'vase' })).toMatchObject({ errno: 0, data: 7 })
})

test.each([
  ['contains no new row', async () => []],
  ['cannot be loaded either', () => Promise.reject({ errno: 502, reason: '系统繁忙' })],
])('addOnce returns a busy reply to a repeatable request at once: the list %s', async (_, fetchRows) => {
  const addToCart = moduleByAppStart[0].addOnce({
    kind: 'cart',
    send: async () => ({ errno: 502, data: 0 }),
    fetchRows,
    requestKey: (product: string) => [product],
    rowKey: () => [''],
    isRepeatable: true,
  })
  // the fake clock stands still, so the test would time out if `addOnce` waited
  expect(await addToCart('vase')).toMatchObject({ errno: 502 })
})

describe('addOnce while the list of records keeps failing', () => {
  const replyByFailure = {
    'is rejected': { statusCode: 200, data: { errno: 700, errmsg: '系统内部错误' } },
    'is always busy': { statusCode: 200, data: { errno: 502, errmsg: '系统繁忙' } },
    'is always an error page': { statusCode: 502, data: '<html></html>' },
    'gets no reply': undefined,
  }
  const hasConnection = (failure: string) => failure !== 'gets no reply'

  /** Places an order while requests for the order list have the given result. Returns the outcome. */
  async function orderWithoutList(
    failure: keyof typeof replyByFailure,
    send: () => Promise<ApiReply<number>>,
  ) {
    const { dataOrThrow, request } = await import('@/utils/request')
    const { apiTable } = await import('@/utils/apiTable')
    uni.request = vi.fn(({ success, fail }: UniApp.RequestOptions) => {
      const reply = replyByFailure[failure]
      if (reply) success?.(reply as never)
      else fail?.({ errMsg: 'request:fail' })
    }) as never
    const placeOrder = moduleByAppStart[0].addOnce({
      kind: 'order without a list',
      send,
      fetchRows: async () => (await dataOrThrow(request(apiTable.OrderList))).data,
      requestKey: (product: string) => [product],
      rowKey: () => [''],
    })
    const outcome = placeOrder(failure).then(
      ({ errno }) => errno,
      () => 'not sent',
    )
    await vi.advanceTimersByTimeAsync(60_000)
    return Promise.race([outcome, 'pending'])
  }

  test.each(Object.keys(replyByFailure) as (keyof typeof replyByFailure)[])(
    'sends the request only if the server is reachable: the list %s',
    async (failure) => {
      const send = vi.fn(async () => ({ errno: 0, data: 7 }))
      expect(await orderWithoutList(failure, send)).toBe(hasConnection(failure) ? 0 : 'not sent')
      expect(send).toHaveBeenCalledTimes(Number(hasConnection(failure)))
    },
  )

  test('says that the outcome is unknown if the reply to the request is lost', async () =>
    expect(await orderWithoutList('is always busy', () => Promise.reject('no reply'))).toBe(OUTCOME_UNKNOWN))
})
