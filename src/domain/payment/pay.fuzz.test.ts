/**
 * Simulates users who pay for random things on one phone, while requests, the payment app, the session, the phone's
 * clock and the app itself fail at random times. Some things are also paid on a second phone. Compares what the app
 * shows and charges with what really happened:
 *
 * - A payment is shown as paid only if exactly this id was charged.
 * - A payment is never shown as failed if the server had the money when the app last asked.
 * - The user is charged the displayed price, and never twice for the same purchase without having agreed to it. Each
 *   order in the order list counts as a separate purchase.
 * - Only the user who tapped sees an outcome. The app sends no request and shows no dialog without a tap.
 *
 * The same seed always gives the same simulation: `SEED=123 RUNS=1 npx vitest run pay.fuzz` repeats a single one.
 * `RUNS` is the number of simulations. Each uses the next seed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createSeededRandom } from '@/testing/seededRandom'
import { apiTable } from '@/utils/apiTable'
import type { ApiReply } from '@/utils/request'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import type { PaymentReport } from '@/platform/payment'
import type { PaymentFlow } from './pay'

const FIRST_SEED = Number(process.env.SEED ?? 1)
const RUNS = Number(process.env.RUNS ?? 1000)

const paymentApp = vi.hoisted(
  (): { open?: (prepayId: string, provider: string) => Promise<PaymentReport> } => ({}),
)
vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
vi.mock('@/platform/payment', () => ({
  requestPayment: (provider: string, orderInfo: string | { prepayid: string }) =>
    paymentApp.open!(typeof orderInfo === 'string' ? orderInfo : orderInfo.prepayid, provider),
}))

const MINUTE = 60_000
const START_TIME = Date.UTC(2026, 0, 1, 12)

/** The app's modules, loaded once for each start of the app, because a restart loses everything in memory. */
const appInstances: Awaited<ReturnType<typeof loadApp>>[] = []
let currentInstanceIndex = 0

async function loadApp() {
  vi.resetModules()
  const { pay } = await import('./pay')
  const { request, requestWithoutRetry } = await import('@/utils/request')
  const { session } = await import('@/utils/session')
  const { syncServerTime } = await import('@/utils/serverTime')
  const { fetchAmountDue } = await import('@/domain/checkout/placeOrder')
  const { preloadOrders } = await import('@/domain/order/fetchOrders')
  const { orderPaymentKind: order } = await import('@/domain/order/orderPayment')
  const { couponPaymentKind: coupon } = await import('@/domain/coupon/useCouponPurchase')
  const { seriesPaymentKind: series, giftPaymentKind: gift } = await import('@/domain/series/payments')
  const { listedCardPaymentKind: card } = await import('@/domain/card/useCardPurchase')
  const { wonCardPaymentKind: wonCard, cardDepositPaymentKind: cardDeposit } =
    await import('@/domain/cardResale/payments')
  const { roomPaymentKind: room } = await import('@/domain/museum/roomPurchase')
  const { appraisalFeePaymentKind: appraisal } = await import('@/domain/appraisal/feePayment')
  const { lotDepositPaymentKind: lotDeposit, auctionDepositPaymentKind: auctionDeposit } =
    await import('@/domain/lot/depositKinds')
  // the platform sells any number of copies of a series, but a collector sells each copy only once
  const digitalKinds = { series, copy: series, gift, card, wonCard, room }
  const kinds = { order, coupon, ...digitalKinds, appraisal, lotDeposit, auctionDeposit, cardDeposit }
  return { pay, request, requestWithoutRetry, session, syncServerTime, fetchAmountDue, preloadOrders, kinds }
}

type KindName = keyof Awaited<ReturnType<typeof loadApp>>['kinds']

const depositKinds: readonly KindName[] = ['lotDeposit', 'auctionDeposit', 'cardDeposit']
const kindsWithoutOrder: readonly KindName[] = ['appraisal', ...depositKinds]
/** Kinds that can be paid with WeChat Pay or Alipay. */
const kindsWithChoice: readonly KindName[] = ['order', 'lotDeposit', 'auctionDeposit']
/** Kinds of which each product can be bought only once. */
const uniqueKinds: readonly KindName[] = [...kindsWithoutOrder, 'copy', 'gift', 'wonCard', 'room']

/**
 * There are only a few prices, so that different payments often have the same amount. None is half of another one: the
 * app could not notice that the price was halved if the order was also placed twice, because the new orders would
 * together cost the displayed price.
 */
const PRICES = [55, 99, 100]

/** Something that the user can pay for. */
interface Product {
  id: number
  kind: KindName
  userId: number
  price: number
  priceChangedAt: number
  /** End of the auction that a deposit is for. The deposit is then returned. */
  endsAt: number
  /** When the user last agreed to pay although an earlier payment may still arrive. */
  agreedToPayAgainAt: number
}

/** Something with an id that the server accepts payments for: an order, a deposit or a fee. */
interface Payable {
  id: number
  product: Product
  amount: number
  closesAt: number
  isCancelled?: boolean
  /** The orders of the individual sellers, if `id` is a shared id that pays for all of them. */
  sellerOrders?: Payable[]
  /** When the server sent the latest reply about this id that reached the app. */
  checkedAt: number
}

/** What a payment app asks the user to pay after a prepay request. */
interface Bill {
  payable: Payable
  amount: number
  /** The orders that are paid: several for a common id. */
  paidOrders: Payable[]
}

/** Money that a payment app has taken from the user. */
interface Charge extends Bill {
  /** The payment app, or `undefined` for a charge from the other phone. */
  provider?: string
  /** When the server learns of the charge. */
  arrivesAt: number
  madeAt: number
}

/** A tap on a pay button whose outcome the app has not reported yet. */
interface Tap {
  product: Product
  displayedPrice: number
  hasAgreedToPayAgain?: boolean
  hasSeenDialog?: boolean
  startedAt: number
  page: unknown
}

/** Wraps a callback so that it does nothing after the app has been restarted. */
function ignoreAfterRestart<Values extends unknown[]>(callback: (...values: Values) => unknown) {
  const instanceIndex = currentInstanceIndex
  return (...values: Values) => void (instanceIndex === currentInstanceIndex && callback(...values))
}

/**
 * The fake `setTimeout` for the simulated server and users. Unlike the app's timers, theirs keep running after a
 * restart.
 */
let schedule: typeof setTimeout
const pause = (ms: number) => new Promise<void>((resolve) => schedule(resolve, ms))
/** The real time. The phone's clock, `Date.now()`, can be wrong. */
const now = () => Math.round(performance.now())

beforeEach(async () => {
  while (appInstances.length < 2) appInstances.push(await loadApp())
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

/** Simulates one phone for about half an hour. Returns the violated rules. */
async function simulate(seed: number): Promise<string[]> {
  const { random, randomDelay, happens } = createSeededRandom(seed)
  const pickRandom = <Value>(values: readonly Value[]) => values[Math.floor(random() * values.length)]
  const violations: string[] = []
  const products: Product[] = []
  const payables: Payable[] = []
  const bills: Bill[] = []
  const charges: Charge[] = []
  const userIdsByToken = new Map<string, number>()
  let taps: Tap[] = []
  /** What the payment app was opened for on this phone. */
  const openedPayables = new Set<Payable>()
  const idsShownAsPaid = new Set<unknown>()
  let isPaymentAppOpen = false
  let isDialogOpen = false

  const getCurrentApp = () => appInstances[currentInstanceIndex]
  const getSignedInUserId = () => getCurrentApp().session.user.userId
  function signIn(userId: number) {
    const token = `${userId} ${userIdsByToken.size}`
    userIdsByToken.set(token, userId)
    getCurrentApp().session.start({ userInfo: { userId }, token })
  }

  const getDateHeader = () => ({ date: new Date(START_TIME + now()).toUTCString() })

  // removes the state of the previous simulation, so that each simulation depends only on its seed
  vi.useRealTimers()
  vi.useFakeTimers({ now: START_TIME })
  schedule = setTimeout
  vi.stubGlobal('setTimeout', (callback: () => void, ms: number) =>
    schedule(ignoreAfterRestart(callback), ms),
  )
  currentInstanceIndex = 0
  for (const { session, syncServerTime } of appInstances) {
    session.clearExpired()
    syncServerTime(getDateHeader(), Date.now())
  }
  uni.removeStorageSync('paymentAttempts')

  // the simulated server: its replies, and the payments that it knows of

  const createSuccessReply = (data: unknown) => ({ errno: 0, data })
  const createRejection = (errno = 700) => ({ errno, errmsg: '不可支付', data: null })
  const isPaid = (payable: Payable) =>
    charges.some(({ arrivesAt, paidOrders }) => arrivesAt <= now() && paidOrders.includes(payable))
  const hasEnded = ({ endsAt }: Product) => endsAt < now()
  const isOwned = (product: Product) =>
    uniqueKinds.includes(product.kind) &&
    payables.some((payable) => payable.product === product && isPaid(payable))
  const canBePaid = (payable: Payable) =>
    !payable.isCancelled && payable.closesAt > now() && !isPaid(payable) && !hasEnded(payable.product)

  function addPayable(product: Product, amount = product.price): Payable {
    const hasOrder = !kindsWithoutOrder.includes(product.kind)
    const minutesToPay = hasOrder ? (happens(0.1) ? randomDelay(5) : 30) : Infinity
    const closesAt = now() + minutesToPay * MINUTE
    const payable = { id: 1000 + payables.length, product, amount, closesAt, checkedAt: 0 }
    payables.push(payable)
    return payable
  }

  /** Places the orders of two sellers, and returns the common id with which they are paid together. */
  function addSellerOrders(product: Product): Payable {
    const sellerOrders = [20, product.price - 20].map((amount) => addPayable(product, amount))
    return Object.assign(addPayable(product), { sellerOrders })
  }

  /** Replies to a prepay request. `paidErrno` is the error code if the payment has already arrived. */
  function prepay(payable: Payable, paidErrno = 734): object {
    const orders = payable.sellerOrders ?? [payable]
    const paidOrders = orders.filter(canBePaid)
    if (!paidOrders.length) return createRejection(orders.some(isPaid) ? paidErrno : 700)
    const amount = paidOrders.reduce((sum, order) => sum + order.amount, 0)
    bills.push({ payable, amount, paidOrders })
    const prepayId = String(bills.length - 1)
    return { ...createSuccessReply({ prepayId }), body: prepayId }
  }

  /** Finds what a request is about. The id is either the last part of the URL or a parameter. */
  function findById<Row extends { id: number }>(rows: readonly Row[], url: string, data: object) {
    const values = [url.split('/').at(-1), ...Object.values(data)].map(Number)
    return rows.find(({ id }) => values.includes(id))
  }

  const toOrderInfo = (order: Payable) => ({
    id: order.id,
    actualPrice: order.amount,
    status: isPaid(order) ? 207 : 101,
    orderStatusText: order.isCancelled ? '已取消' : '',
    handleOption: { pay: canBePaid(order) },
  })

  function replyTo(url: string, data: object, userId: number): object {
    const isRequestTo = (path: string) => url.startsWith(path)
    const product = findById(products, url, data)!
    if (isRequestTo('price/')) return createSuccessReply(product.price)
    if (isRequestTo('buy/')) {
      if (isOwned(product)) return createRejection()
      return createSuccessReply(
        (product.kind === 'order' && happens(0.5) ? addSellerOrders : addPayable)(product).id,
      )
    }
    if (url === apiTable.OrderList) {
      const orders = payables.filter(
        ({ product, sellerOrders }) => product.kind === 'order' && product.userId === userId && !sellerOrders,
      )
      return createSuccessReply({ data: orders.map(toOrderInfo), totalPages: 1 })
    }
    const payable = findById(payables, url, data)!
    // without an order, the current price is charged
    if (kindsWithoutOrder.includes(payable.product.kind)) payable.amount = payable.product.price
    if (url === apiTable.OrderPrepay || isRequestTo(apiTable.AuctionPrepayDeposit)) return prepay(payable)
    if (isRequestTo(apiTable.appraisalPrepay)) return prepay(payable, 700)
    if (isRequestTo(apiTable.depositPay)) return prepay(payable, hasEnded(payable.product) ? 700 : 906)
    if (isRequestTo(apiTable.AuctionHasAuctionRight) || isRequestTo(apiTable.getTakeRight))
      return isPaid(payable) && !hasEnded(payable.product) ? createSuccessReply(null) : createRejection(901)
    if (isRequestTo(apiTable.appraisalGet))
      return createSuccessReply({ payId: isPaid(payable) ? 'paid' : '' })
    if (url !== apiTable.OrderDetail) throw new Error(`no reply defined for ${url}`)
    if (payable.sellerOrders) return createRejection()
    return createSuccessReply({ orderInfo: toOrderInfo(payable) })
  }

  /** When each URL was last requested during a tap. The app may still repeat such a request shortly after the tap. */
  const requestedAt = new Map<string, number>()
  uni.request = (({ url, data = {}, header, success, fail }: UniApp.RequestOptions) => {
    if (taps.length) requestedAt.set(url, now())
    else if (!(now() - (requestedAt.get(url) ?? -Infinity) <= RESPONSE_TIMEOUT_MS))
      violations.push(`request without a tap: ${url}`)
    const [onReply, onFail] = [ignoreAfterRestart(success!), ignoreAfterRestart(fail!)]
    const randomOutcome = random()
    const userId = userIdsByToken.get((header as Record<string, string>)['X-Qvr-Token'])

    void (async () => {
      await pause(randomDelay(8000))
      const send = (reply: object) =>
        onReply({ statusCode: 200, header: getDateHeader(), data: reply } as never)
      if (randomOutcome > 0.95) return send({ errno: 502 })
      if (randomOutcome > 0.9) return onFail({ errMsg: 'request:fail' })
      if (randomOutcome > 0.89 || !userId) return send({ errno: 501 })
      const reply = replyTo(url, data as object, userId)
      const repliedAt = now()
      // the network sometimes delivers a request twice
      if (randomOutcome > 0.85) replyTo(url, data as object, userId)
      await pause(randomDelay(randomOutcome > 0.7 ? MINUTE : 4000))
      if (randomOutcome > 0.8 && randomOutcome < 0.85) return onFail({ errMsg: 'request:fail' })
      const payable = findById(payables, url, data as object)
      if (payable) payable.checkedAt = repliedAt
      send(reply)
    })()
  }) as never

  // payment apps

  /** Checks whether the app may let the user pay this bill. */
  function checkBill({ payable, amount, paidOrders }: Bill) {
    const { kind, userId, agreedToPayAgainAt } = payable.product
    const currentTaps = taps.filter(({ product }) => product === payable.product)
    if (userId !== getSignedInUserId()) violations.push(`${kind}: charged another user`)
    // the bill for a common id can be lower than displayed, if the other phone has just paid one of its orders
    const fullAmount = payable.sellerOrders?.reduce((sum, order) => sum + order.amount, 0) ?? amount
    if (!currentTaps.some(({ displayedPrice }) => displayedPrice === fullAmount))
      violations.push(`${kind}: charged another price than the displayed one`)
    // the app can't know of a payment on the other phone before the server does
    const isKnownToApp = ({ provider, arrivesAt }: Charge) => provider || arrivesAt <= payable.checkedAt
    const isChargedBefore = charges.some(
      (charge) =>
        isKnownToApp(charge) &&
        charge.madeAt > agreedToPayAgainAt &&
        (charge.payable === payable || charge.paidOrders.some((order) => paidOrders.includes(order))),
    )
    if (isChargedBefore) violations.push(`${kind}: charged twice without a question`)
    // each order in the order list is a separate purchase, but for all others, the app must remember earlier orders
    const unconfirmedCharge = charges.find(
      ({ payable: earlierPayable, provider, arrivesAt }) =>
        earlierPayable !== payable &&
        earlierPayable.product === payable.product &&
        provider &&
        // what can be bought only once is still on sale until the payment arrives
        (!idsShownAsPaid.has(earlierPayable.id) || (uniqueKinds.includes(kind) && arrivesAt > now())),
    )
    if (unconfirmedCharge && kind !== 'order' && !currentTaps.some((tap) => tap.hasAgreedToPayAgain))
      violations.push(`${kind}: charged for a second order without a question`)
  }

  /** Takes the money. Returns false if the product has already been paid for, or can no longer be paid. */
  function charge(bill: Bill, provider?: string): boolean {
    const { payable, paidOrders } = bill
    const { product } = payable
    // a payment app never charges the same id twice, but doesn't know of payments in another app
    const hasPaidOrder =
      !kindsWithoutOrder.includes(product.kind) &&
      charges.some(
        (earlierCharge) => earlierCharge.payable === payable && earlierCharge.provider === provider,
      )
    if (hasPaidOrder || isOwned(product) || !paidOrders.every(canBePaid)) return false
    if (provider) checkBill(bill)
    const arrivesAt = now() + (happens(0.5) ? 0 : randomDelay(5 * MINUTE))
    charges.push({ ...bill, madeAt: now(), arrivesAt, provider })
    return true
  }

  paymentApp.open = (prepayId, provider) =>
    new Promise((resolve) => {
      const bill = bills[Number(prepayId)]
      openedPayables.add(bill.payable)
      isPaymentAppOpen = true
      const payOrCancel = ignoreAfterRestart(() => {
        const randomOutcome = random()
        const isCharged = randomOutcome < 0.7 && charge(bill, provider)
        isPaymentAppOpen = false
        // payment apps report nothing if the user returns with the back button
        const hasReport = isCharged ? randomOutcome < 0.4 : randomOutcome < 0.9
        if (isCharged && hasReport) idsShownAsPaid.add(bill.payable.id)
        resolve(hasReport ? (isCharged ? 'paid' : 'cancelled') : undefined)
      })
      schedule(payOrCancel, randomDelay(2 * MINUTE))
    })

  /** The user pays on another phone: either the same thing, or another one of the same kind and price. */
  function payOnOtherPhone() {
    const payable = pickRandom(
      payables.filter(({ product, sellerOrders }) => product.userId === getSignedInUserId() && !sellerOrders),
    )
    if (!payable) return
    const paidPayable = happens(0.5) ? payable : addPayable({ ...payable.product }, payable.amount)
    if (canBePaid(paidPayable))
      charge({ payable: paidPayable, amount: paidPayable.amount, paidOrders: [paidPayable] })
  }

  // users

  uni.showModal = (({ title, success, complete }: UniApp.ShowModalOptions) => {
    const paidOrOpened = [...openedPayables, ...charges.map(({ payable }) => payable)]
    const askedTaps = taps.filter(
      (tap) =>
        tap.page === getCurrentPages().at(-1) && paidOrOpened.some(({ product }) => product === tap.product),
    )
    if (!askedTaps.length)
      violations.push(`dialog without an earlier payment, or after the user has left the page: ${title}`)
    for (const tap of askedTaps) tap.hasSeenDialog = true
    isDialogOpen = true
    const close = ignoreAfterRestart(() => {
      isDialogOpen = false
      const isConfirmed = happens(0.5)
      if (isConfirmed)
        for (const tap of askedTaps) {
          tap.hasAgreedToPayAgain = true
          tap.product.agreedToPayAgainAt = now()
        }
      success?.({ confirm: isConfirmed, cancel: !isConfirmed })
      complete?.({})
    })
    schedule(close, randomDelay(20_000))
  }) as never

  /** `payable` is missing on the page of a shop, where each purchase needs a new order. */
  function createFlow(product: Product, payable?: Payable): PaymentFlow<number> {
    const { request, requestWithoutRetry, kinds, fetchAmountDue, preloadOrders } = getCurrentApp()
    let earlierOrders: ReturnType<typeof preloadOrders> | undefined
    const kind = kinds[product.kind]
    const page = getCurrentPages().at(-1)
    const findCharges = (id: unknown) =>
      charges.filter((charge) => [charge.payable, ...charge.paidOrders].some((paid) => paid.id === id))
    const checkUser = () => {
      if (getSignedInUserId() && getSignedInUserId() !== product.userId)
        violations.push(`${product.kind}: outcome shown to another user`)
    }
    return {
      kind,
      method: kindsWithChoice.includes(product.kind) && happens(0.5) ? 'ali' : undefined,
      displayedPrice: payable?.amount ?? product.price,
      async fetchPrice(id) {
        if (payable && product.kind === 'order') return fetchAmountDue(id, false)
        if (product.kind === 'order') earlierOrders = preloadOrders()
        const { errno, data } = (await request(`price/${product.id}`)) as ApiReply<number>
        return errno ? Promise.reject({ errno }) : data
      },
      fetchAmountDue: product.kind === 'order' ? (id) => fetchAmountDue(id, true, earlierOrders) : undefined,
      placeOrder: payable
        ? undefined
        : () => requestWithoutRetry(`buy/${product.id}`) as Promise<ApiReply<number>>,
      onPaid(id, wasSettled) {
        checkUser()
        // users who have left the page don't see this outcome, but have read the dialog about an earlier payment
        if (wasSettled || page === getCurrentPages().at(-1)) idsShownAsPaid.add(id)
        const currentTaps = taps.filter((tap) => tap.product === product)
        const isPaidByEarlierTap =
          wasSettled &&
          !payable &&
          findCharges(id).some(({ madeAt }) => currentTaps.every((tap) => madeAt < tap.startedAt))
        if (isPaidByEarlierTap && !currentTaps.some((tap) => tap.hasSeenDialog))
          violations.push(`${product.kind}: an earlier purchase is shown as the outcome of a new one`)
        const { sellerOrders = [] } = payables.find((payable) => payable.id === id)!
        // The orders of a common id may have been paid one by one. If some were paid and the others cancelled, nothing
        // is left to pay, and the result page shows no outcome.
        const isPaid = findCharges(id).length || sellerOrders.some((order) => findCharges(order.id).length)
        if (!isPaid) violations.push(`${product.kind}: shown as paid but was not`)
      },
      onFailed(id) {
        checkUser()
        // the pages show nothing if the deposit for a lot or an auction was not paid
        if (product.kind === 'lotDeposit' || product.kind === 'auctionDeposit') return
        const { checkedAt } = payables.find((payable) => payable.id === id)!
        if (findCharges(id).some(({ arrivesAt }) => arrivesAt <= checkedAt))
          violations.push(`${product.kind}: shown as failed but was paid`)
      },
      onUnconfirmed: checkUser,
      onPrepayFailed: checkUser,
      onOrderFailed: checkUser,
      onAbandoned: happens(0.5) ? checkUser : undefined,
    }
  }

  async function tapPay(product: Product) {
    const ownPayables = payables.filter((payable) => payable.product === product && !payable.sellerOrders)
    const payable = kindsWithoutOrder.includes(product.kind)
      ? ownPayables[0]
      : product.kind === 'order' && happens(0.7)
        ? pickRandom(ownPayables)
        : undefined
    if (payable && kindsWithoutOrder.includes(product.kind)) payable.amount = product.price
    const flow = createFlow(product, payable)
    const displayedPrice = flow.displayedPrice as number
    const tap = { product, displayedPrice, startedAt: now(), page: getCurrentPages().at(-1) }
    taps.push(tap)
    await getCurrentApp().pay(flow, payable?.id ?? product.id)
    taps = taps.filter((other) => other !== tap)
  }

  function addProduct(): Product {
    // orders are the most complex kind
    const kind = happens(0.3) ? 'order' : pickRandom(Object.keys(getCurrentApp().kinds) as KindName[])
    const endsAt = depositKinds.includes(kind) && happens(0.3) ? now() + randomDelay(10 * MINUTE) : Infinity
    const userId = getSignedInUserId()!
    const product = {
      id: products.length + 1,
      kind,
      userId,
      price: pickRandom(PRICES),
      priceChangedAt: 0,
      endsAt,
      agreedToPayAgainAt: -1,
    }
    products.push(product)
    if (kindsWithoutOrder.includes(kind)) addPayable(product)
    return product
  }

  /**
   * Changes the price of a product, but at most every ten minutes. The app compares the price before and after
   * it places the order, so it could not notice a price that changes and changes back in between. Deposits
   * for cards never change.
   */
  function changePrice(product: Product) {
    if (product.kind === 'cardDeposit' || now() - product.priceChangedAt < 10 * MINUTE) return
    Object.assign(product, { price: pickRandom(PRICES), priceChangedAt: now() })
  }

  /** Cancels one of the orders, but none that the user has already paid, because the server would return the money. */
  function cancelOrder() {
    const order = pickRandom(payables.filter(({ product }) => product.kind === 'order'))
    if (order && !charges.some(({ paidOrders }) => paidOrders.includes(order))) order.isCancelled = true
  }

  function restartApp() {
    currentInstanceIndex++
    isPaymentAppOpen = isDialogOpen = false
    taps = []
  }

  function openOtherPage() {
    const page = {}
    vi.stubGlobal('getCurrentPages', () => [page])
  }

  const userIds = [seed * 2, seed * 2 + 1]
  async function useApp() {
    for (let step = 0; step < 8; step++) {
      await pause(randomDelay(3 * MINUTE))
      while (isPaymentAppOpen || isDialogOpen) await pause(1000)
      // the user opens another page, even if a payment is still in progress
      openOtherPage()
      if (happens(0.1)) {
        getCurrentApp().session.clear()
        await pause(randomDelay(MINUTE))
      }
      if (!getCurrentApp().session.isSignedIn) signIn(happens(0.8) ? userIds[0] : userIds[1])
      if (happens(0.1)) vi.setSystemTime(START_TIME + now() + Math.round((random() - 0.5) * 40 * MINUTE))
      if (happens(0.3)) payOnOtherPhone()
      if (happens(0.2)) cancelOrder()

      const ownProducts = products.filter(({ userId }) => userId === getSignedInUserId())
      // users mostly try the same thing again
      const earlierProduct = happens(0.7) ? ownProducts.at(-1) : pickRandom(ownProducts)
      const product = earlierProduct && happens(0.7) ? earlierProduct : addProduct()
      const payment = tapPay(product)
      if (happens(0.1)) schedule(() => changePrice(product), randomDelay(10_000))
      if (happens(0.2)) schedule(payOnOtherPhone, randomDelay(MINUTE))
      if (happens(0.1)) schedule(() => isPaymentAppOpen || openOtherPage(), randomDelay(10_000))
      await Promise.race([payment, pause(MINUTE)])
    }
  }

  signIn(userIds[0])
  if (happens(0.5)) schedule(restartApp, random() * 15 * MINUTE)
  const simulation = useApp()
  await vi.runAllTimersAsync()
  await simulation
  return violations
}

test(
  'shows the true outcome of payments and never charges twice, even if requests fail at random',
  { timeout: 60_000 + RUNS * 100 },
  async () => {
    const failures: Record<number, string[]> = {}
    for (let seed = FIRST_SEED; seed < FIRST_SEED + RUNS; seed++) {
      const violations = await simulate(seed)
      if (violations.length) failures[seed] = violations
    }
    expect(failures).toEqual({})
  },
)
