/**
 * Simulates users who pay for random items on one phone, while requests, the payment app, the session and the app
 * itself fail at random times. Compares what the app shows and charges with what really happened:
 *
 * - The app never shows an item as paid if the server has not received the payment.
 * - The app never shows a payment as failed if the server has received it.
 * - No user is charged twice without having agreed to it.
 * - Each payment is reported to the user who paid, and to no other user.
 *
 * The same seed always gives the same simulation: `SEED=123 RUNS=1 npx vitest run pay.fuzz` repeats a single one.
 * `RUNS` is the number of simulations. Each uses the next seed.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createSeededRandom } from '@/testing/seededRandom'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import type { ApiReply } from '@/utils/request'
import { configOf, paymentKinds, type PaymentKind } from './kinds'
import type { PaymentFlow } from './pay'

const FIRST_SEED = Number(process.env.SEED ?? 1)
const RUNS = Number(process.env.RUNS ?? 1000)

const paymentApp = vi.hoisted((): { open?: (prepayId: string) => Promise<boolean> } => ({}))
vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
vi.mock('@/platform/payment', () => ({
  requestPayment: (_: string, { prepayid }: { prepayid: string }) => paymentApp.open!(prepayid),
}))

const MINUTE = 60_000
const START = Date.UTC(2026, 0, 1, 12)
const orderIdFields = Object.values(paymentKinds).flatMap((kind) =>
  'idField' in kind && !('getPrepayUrl' in kind) ? kind.idField : [],
)

/** The app's modules, loaded once for each start of the app, because a restart loses everything in memory. */
const appInstances: Awaited<ReturnType<typeof loadApp>>[] = []
let currentInstance = 0

async function loadApp() {
  vi.resetModules()
  const { pollPendingPayments } = await import('./pendingPayments')
  const { pay } = await import('./pay')
  const { createDepositPaymentFlow } = await import('@/domain/lot/depositPaymentFlow')
  const { exchangePoints } = await import('@/domain/points/exchange')
  const { request } = await import('@/utils/request')
  const { session } = await import('@/utils/session')
  const { syncServerTime } = await import('@/utils/serverTime')
  return {
    pollPendingPayments,
    pay,
    createDepositPaymentFlow,
    exchangePoints,
    request,
    session,
    syncServerTime,
  }
}

/** Wraps a callback so that it does nothing after the app has been restarted. */
function ignoreAfterRestart<Values extends unknown[]>(callback: (...values: Values) => unknown) {
  const instance = currentInstance
  return (...values: Values) => void (instance === currentInstance && callback(...values))
}

/**
 * The fake `setTimeout` for the simulated server and users. Unlike the app's timers, theirs keep running after a
 * restart.
 */
let schedule: typeof setTimeout
const pause = (ms: number) => new Promise<void>((resolve) => schedule(resolve, ms))

beforeEach(async () => {
  while (appInstances.length < 3) appInstances.push(await loadApp())
  vi.useFakeTimers()
  schedule = setTimeout
  vi.stubGlobal('setTimeout', (callback: () => void, ms: number) =>
    schedule(ignoreAfterRestart(callback), ms),
  )
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

/**
 * Like `PaymentKind`, but with two kinds instead of `order`: shop orders are placed in different ways for
 * products with a price in yuan and for products with a price in points.
 */
type ItemKind = 'product' | 'pointsProduct' | Exclude<PaymentKind, 'order'>
const itemKinds = [
  'product',
  'pointsProduct',
  ...Object.keys(paymentKinds).filter((kind) => kind !== 'order'),
] as ItemKind[]
const paymentKindOf = (kind: ItemKind): PaymentKind =>
  kind === 'product' || kind === 'pointsProduct' ? 'order' : kind

/** Kinds that are paid without placing an order first. */
const kindsWithoutOrder: readonly ItemKind[] = ['appraisal', 'lotDeposit', 'sceneDeposit', 'cardDeposit']
const depositKinds = kindsWithoutOrder.slice(1)
/** Kinds of which each item can be bought only once. */
const uniqueKinds: readonly ItemKind[] = [...kindsWithoutOrder, 'copy', 'gift', 'wonCard', 'room']
/** Kinds whose unpaid orders appear in the order list and can be paid there. */
const kindsInOrderList: readonly ItemKind[] = ['product', 'pointsProduct']

/** There are only a few prices, so that different payments often have the same amount. */
const PRICES = [50, 99, 100]

/** Something that a user tries to buy, perhaps in several attempts. */
interface Item {
  id: number
  kind: ItemKind
  userId: number
  price: number
  /** The price on screen at the last tap on the pay button. */
  displayedPrice: number
  tappedAt: number
  /** When the price last changed. */
  priceChangedAt: number
  /** Id of the item's order in the order list. */
  orderId?: number
  /** End of the auction that a deposit is for. Bidders who lose get their deposit back. */
  endsAt: number
  /** Whether the app has told the user that the item is paid. */
  isReported?: boolean
}

interface Order {
  id: number
  item: Item
  amount: number
  addedAt: number
  /** The order can't be paid any more after this time. */
  closesAt: number
}

/** Money that the payment app has taken from the user. */
interface Charge {
  order: Order
  chargedAt: number
  /** When the server learns of the charge. */
  arrivesAt: number
  /** Time of the last request about this payment. */
  requestedAt: number
  /** Server time of the last reply about this payment that reached the app. */
  repliedAt: number
  reportedAt?: number
  /** Text of the notice that reported the charge. The notice may really be about another payment of the same amount. */
  notice?: string
}

/** Simulates one phone for about an hour. Returns the violated rules. */
async function simulate(seed: number): Promise<string[]> {
  const { random, randomDelay, happens } = createSeededRandom(seed)
  const violations: string[] = []
  const items: Item[] = []
  const orders: Order[] = []
  const charges: Charge[] = []
  const userIds = [seed * 2, seed * 2 + 1]
  const userIdsByToken = new Map<string, number>()
  let pageStack: object[] = [{}]
  /** Whether the payment app is open. */
  let isPaying = false
  /** When the user last chose to pay although an earlier payment was unconfirmed. */
  let paidAnywayAt = 0
  /** Ends the random failures, so that every payment can be reported before the simulation ends. */
  let isReliable = false

  // random variants of the server's behavior, and a phone clock that may be wrong
  const reportsPaidByErrno = happens(0.3)
  const listsTimeOfArrival = happens(0.5)
  const timeFormat = happens(0.3) ? 'YYYY-MM-DD HH:mm:00' : 'YYYY-MM-DD HH:mm:ss'
  const clockOffset = happens(0.5) ? 0 : Math.round((random() - 0.5) * 20 * MINUTE)
  const formatTime = (ms: number) => dayjs(ms + clockOffset).format(timeFormat)

  const randomPrice = () => PRICES[Math.floor(random() * PRICES.length)]
  const getCurrentApp = () => appInstances[currentInstance]
  const getSignedInUserId = () => getCurrentApp().session.user.userId
  const isUnique = ({ kind }: Item) => uniqueKinds.includes(kind)
  /** Whether the user can buy the item again after a successful payment. */
  const canRepeat = (item: Item) => !isUnique(item) && !kindsInOrderList.includes(item.kind)
  const isReported = ({ reportedAt, order: { item } }: Charge) =>
    reportedAt !== undefined || (isUnique(item) && item.isReported)
  const hasEnded = ({ endsAt }: Item) => endsAt < Date.now()
  const hasArrived = ({ arrivesAt }: Charge) => arrivesAt <= Date.now()

  currentInstance = 0
  // removes the state of the previous simulation, so that each simulation depends only on its seed
  vi.setSystemTime(START + Math.floor(random() * MINUTE))
  for (const { session, syncServerTime } of appInstances) {
    session.clearExpired()
    syncServerTime({ date: new Date().toUTCString() }, Date.now())
  }
  for (const key of ['pendingPayments', 'pendingRequests']) uni.removeStorageSync(key)
  vi.stubGlobal('getCurrentPages', () => pageStack)

  function signIn(userId: number) {
    const token = `${userId} ${userIdsByToken.size}`
    userIdsByToken.set(token, userId)
    getCurrentApp().session.start({ userInfo: { userId }, token })
    resumePolling()
  }
  /** Does what the app does at each start and after each sign-in. */
  function resumePolling() {
    if (getCurrentApp().session.isSignedIn && uni.getStorageSync('pendingPayments'))
      void getCurrentApp().pollPendingPayments()
  }

  // server

  function addOrder(item: Item): Order {
    const addedAt = Date.now()
    const closesAt = addedAt + (happens(0.1) ? randomDelay(5) : 30) * MINUTE
    const order = { id: orders.length + 1, item, amount: item.price, addedAt, closesAt }
    orders.push(order)
    return order
  }
  const prepay = ({ id }: Order) => ({ errno: 0, data: { prepayId: String(id) } })
  const reject = (errno = 700) => ({ errno, errmsg: '不可支付', data: null })
  const accept = (data: unknown) => ({ errno: 0, data })

  const findItem = (url: string, { goodsId, takeId, id }: Record<string, number>) =>
    items.find((item) =>
      [url.split('/').at(-1), goodsId, takeId, id].some((value) => isSameId(value, item.id)),
    )
  const findOrder = (data: Record<string, number>) => {
    const id = orderIdFields.map((field) => data[field]).find(Boolean)
    return orders.find((order) => order.id === id)
  }
  const isPaid = (item: Item, order?: Order) =>
    charges.some(
      (charge) =>
        hasArrived(charge) &&
        charge.order.item === item &&
        (!order || isUnique(item) || charge.order === order),
    )
  const toHistoryRow = ({ order: { id, amount, item }, chargedAt, arrivesAt }: Charge) => {
    const time = formatTime(listsTimeOfArrival ? arrivesAt : chargedAt)
    const takeName = item.kind === 'sceneDeposit' ? '拍场' : null
    return { id, depositId: id, takeName, price: amount, deposit: amount, payTime: time, createTime: time }
  }

  function replyTo(url: string, data: Record<string, number>, userId: number): object {
    const order = findOrder(data)
    const item = order?.item ?? findItem(url, data)!
    const isFor = (path: string) => url.startsWith(path)
    const findPurchases = (...purchasedKinds: ItemKind[]) =>
      charges.filter(
        (charge) =>
          hasArrived(charge) &&
          charge.order.item.userId === userId &&
          purchasedKinds.includes(charge.order.item.kind),
      )
    const isDepositRequest = isFor(apiTable.AuctionPrepayDeposit) || isFor(apiTable.depositPay)

    if (isFor('price')) return accept(item.price)
    if (isFor('buy') || isFor(apiTable.pointsExchange))
      return isUnique(item) && isPaid(item) ? reject() : accept(addOrder(item).id)
    if (url === apiTable.OrderDetail) return accept({ orderInfo: { actualPrice: order!.amount } })
    if (url === apiTable.OrderList) {
      const ownOrders = orders.filter(
        ({ item }) => item.userId === userId && kindsInOrderList.includes(item.kind),
      )
      const rows = ownOrders.map(({ id, item, addedAt }) => ({
        id,
        orderType: item.kind === 'pointsProduct' ? 3 : 0,
        addTime: formatTime(addedAt),
        goodsList: [{ goodsId: item.id, number: 1 }],
      }))
      return accept({ data: rows.reverse(), totalPages: 1 })
    }
    if (url === apiTable.OrderPrepay) {
      if (isPaid(item, order))
        return reject(reportsPaidByErrno || [...kindsInOrderList, 'coupon'].includes(item.kind) ? 734 : 700)
      return Date.now() < order!.closesAt ? prepay(order!) : reject()
    }
    if (isDepositRequest && hasEnded(item)) return reject()
    if (isFor(apiTable.AuctionPrepayDeposit) || isFor(apiTable.appraisalPrepay))
      return isPaid(item) ? reject() : prepay(addOrder(item))
    if (isFor(apiTable.depositPay)) return isPaid(item) ? reject(906) : prepay(addOrder(item))
    if (isFor(apiTable.AuctionHasAuctionRight) || isFor(apiTable.getTakeRight))
      return isPaid(item) && !hasEnded(item) ? accept(null) : reject()
    if (url === apiTable.appraisalGet) return accept({ payId: isPaid(item) ? 'paid' : '' })
    if (isFor(apiTable.uerHaveDetail)) {
      const ownsCopy = isPaid(item) === (item.kind === 'copy')
      return accept({ nftWorks: [{ userHaveWorks: ownsCopy ? [item.id] : [] }] })
    }
    if (isFor(apiTable.givulgeDetail)) return accept({ seriesId: item.id })
    if (url === apiTable.seriesOrder) return accept(findPurchases('series').map(toHistoryRow))
    if (url === apiTable.getSaleRecord)
      return accept({ reserve: findPurchases('card').map(toHistoryRow), auction: [] })
    if (url === apiTable.selfAuctionList)
      return accept(
        findPurchases('wonCard').map(({ order: { amount, item } }) => ({
          tamric: { id: item.id, bidPrice: amount },
        })),
      )
    if (url === apiTable.myMuseum)
      return accept({ list: findPurchases('room').map(({ order }) => ({ id: order.item.id })) })
    if (url === apiTable.UserDepositList) {
      const isListed = ({ order }: Charge) => !data.status || hasEnded(order.item)
      return accept(findPurchases('lotDeposit', 'sceneDeposit').filter(isListed).map(toHistoryRow))
    }
    if (url === apiTable.depositRecord) return accept(findPurchases('cardDeposit').map(toHistoryRow))
    throw new Error(`no reply defined for ${url}`)
  }

  uni.request = (({ url, data, header: requestHeader, success, fail }: UniApp.RequestOptions) => {
    const [onReply, onFail] = [ignoreAfterRestart(success!), ignoreAfterRestart(fail!)]
    const outcome = isReliable ? 0 : random()
    const userId = userIdsByToken.get((requestHeader as Record<string, string>)['X-Qvr-Token'])
    const fields = data as Record<string, number>
    const subject = findOrder(fields) ?? findItem(url, fields)
    // a request for a list returns information about all payments
    const affectedCharges = charges.filter(
      ({ order }) => !subject || order === subject || order.item === subject,
    )
    for (const charge of affectedCharges) charge.requestedAt = Date.now()

    void (async () => {
      await pause(randomDelay(8000))
      const header = { date: new Date(Date.now() + clockOffset).toUTCString() }
      const send = (reply: object) => onReply({ statusCode: 200, header, data: reply } as never)
      if (outcome > 0.95) return send({ errno: 502 })
      if (outcome > 0.9) return onFail({ errMsg: 'request:fail' })
      if (outcome > 0.89 || !userId) return send({ errno: 501 })
      const reply = replyTo(url, fields, userId)
      const repliedAt = Date.now()
      // the network sometimes delivers a request twice
      if (outcome > 0.85) replyTo(url, fields, userId)
      await pause(randomDelay(outcome > 0.7 ? MINUTE : 4000))
      if (outcome > 0.8 && outcome < 0.85) return onFail({ errMsg: 'request:fail' })
      for (const charge of affectedCharges) charge.repliedAt = repliedAt
      send(reply)
    })()
  }) as never

  // user and payment app

  /** The app only opens one page in this simulation: the sign-in page. The user then signs in again. */
  uni.navigateTo = (() => {
    const userId = getSignedInUserId() ?? userIds[0]
    const signInAgain = ignoreAfterRestart(() => getCurrentApp().session.isSignedIn || signIn(userId))
    schedule(signInAgain, randomDelay(MINUTE))
  }) as never

  /**
   * Returns the rules that a charge for this order violates. The app must not charge an item twice, and must ask the
   * server about earlier payments first.
   */
  function findRepeatedCharges({ item }: Order): string[] {
    const earlierCharges = charges.filter(
      ({ order }) => order.item.userId === item.userId && paidAnywayAt < item.tappedAt,
    )
    return earlierCharges.flatMap((charge) => {
      if (isReported(charge)) {
        const isRepeatPurchase = canRepeat(item) && charge.reportedAt! <= item.tappedAt
        return charge.order.item === item && !isRepeatPurchase ? `${item.kind} charged twice` : []
      }
      if (charge.repliedAt < charge.chargedAt) return 'charged without looking up an earlier payment'
      return charge.arrivesAt < item.tappedAt && charge.requestedAt < item.tappedAt
        ? 'charged although an earlier payment had arrived'
        : []
    })
  }

  paymentApp.open = (prepayId) => {
    const order = orders.find(({ id }) => String(id) === prepayId)!
    const { item, amount } = order
    if (
      paidAnywayAt < item.tappedAt &&
      charges.some((charge) => charge.order === order && isReported(charge))
    )
      violations.push('asked to pay an order that was shown as paid')
    const repeatedCharges = findRepeatedCharges(order)
    if (item.userId !== getSignedInUserId()) violations.push('another user is asked to pay')
    isPaying = true
    return new Promise((resolve) => {
      const close = ignoreAfterRestart((reportsSuccess: boolean) => resolve(reportsSuccess))
      const instance = currentInstance
      void (async () => {
        await pause(randomDelay(2 * MINUTE))
        if (instance !== currentInstance) return
        isPaying = false
        const outcome = random()
        // the payment app never charges the same order twice
        const isCharged = outcome < 0.7 && !charges.some((charge) => charge.order === order)
        if (isCharged) {
          violations.push(...repeatedCharges)
          if (amount !== item.displayedPrice) violations.push(`${amount} charged, not ${item.displayedPrice}`)
          const chargedAt = Date.now()
          const arrivesAt = chargedAt + (happens(0.5) ? 0 : randomDelay(5 * MINUTE))
          charges.push({ order, chargedAt, arrivesAt, requestedAt: 0, repliedAt: 0 })
        }
        close(isCharged && outcome < 0.4)
      })()
    })
  }

  function onShownAsPaid(charge: Charge | undefined, shownIn: string, notice?: string) {
    if (!charge) return void violations.push(`shown as paid but was not: ${shownIn}`)
    if (charge.order.item.userId !== getSignedInUserId()) violations.push('payment reported to another user')
    charge.reportedAt ??= Date.now()
    const { notice: earlierNotice } = charge
    charge.notice = notice
    const { item, id } = charge.order
    item.isReported = true
    // from now on, the simulated user no longer taps other orders for the same item
    if (item.orderId) item.orderId = id
    if (notice || !earlierNotice) return
    // A success notice does not say which charge it is about, so this charge was only a guess. If the page now reports
    // the same charge, the notice was probably about another charge of the same amount that the server had received.
    const wasNoticed = (other: Charge) => isOverdue(other) && other.arrivesAt <= charge.reportedAt!
    const noticedCharge = findNamedCharges(earlierNotice).find(wasNoticed)
    if (noticedCharge) onShownAsPaid(noticedCharge, 'notice', earlierNotice)
  }

  /** Whether the server has received the payment, but the user has not been notified. */
  const isOverdue = (charge: Charge) => !isReported(charge) && hasArrived(charge)

  /** Finds all charges that a notice may be about. A notice names only the kind of payment and the amount. */
  function findNamedCharges(notice: string): Charge[] {
    const [, label, amount] = /：(.*) ￥(.*)$/.exec(notice)!
    const isNamed = ({ item, amount: orderAmount }: Order) =>
      item.userId === getSignedInUserId() &&
      configOf(paymentKindOf(item.kind)).getLabel() === label &&
      orderAmount === Number(amount)
    // An item that can be bought only once can still have several orders. The notice may name the amount of one order,
    // although another one was charged.
    const namedItems = orders.filter(isNamed).map(({ item }) => item)
    return charges.filter(({ order }) =>
      isUnique(order.item) ? namedItems.includes(order.item) : isNamed(order),
    )
  }

  /** Checks that a success notice is true: it must be about a payment that was not reported before. */
  function onSuccessNotice(notice: string) {
    const namedCharges = findNamedCharges(notice)
    const unreportedCharge =
      namedCharges.find(isOverdue) ?? namedCharges.find(({ reportedAt }) => reportedAt === undefined)
    if (!unreportedCharge && namedCharges.length && !paidAnywayAt)
      violations.push(`reported twice: ${notice}`)
    onShownAsPaid(unreportedCharge ?? namedCharges[0], 'notice', notice)
  }

  uni.showModal = (({ title, content, confirmText, success, complete }: UniApp.ShowModalOptions) => {
    if (title === '付款成功') onSuccessNotice(content!)
    const close = ignoreAfterRestart(() => {
      const isConfirmed = happens(0.5)
      if (isConfirmed && confirmText === '继续付款') paidAnywayAt = Date.now()
      success?.({ confirm: isConfirmed, cancel: !isConfirmed })
      complete?.({})
    })
    schedule(close, randomDelay(20_000))
  }) as never

  function createFlow(item: Item): PaymentFlow<never> {
    const { request, createDepositPaymentFlow, exchangePoints } = getCurrentApp()
    const findCharge = (id: unknown) =>
      charges.find(({ order }) => order.item === item && (isUnique(item) || order.id === id))
    const checkThatUserIsPayer = () => {
      if (getSignedInUserId() && getSignedInUserId() !== item.userId)
        violations.push('failure reported to another user')
    }
    const handlers = {
      displayedPrice: item.displayedPrice,
      async fetchPrice() {
        const { errno, data } = (await request(`price/${item.id}`)) as ApiReply<number>
        return errno ? Promise.reject({ errno }) : data
      },
      onPaid(id: unknown) {
        const charge = findCharge(id)
        if (happens(0.5)) return () => onShownAsPaid(charge, 'result page')
        onShownAsPaid(charge, 'toast')
      },
      onFailed(id: unknown) {
        checkThatUserIsPayer()
        const charge = findCharge(id)
        if (charge && charge.arrivesAt <= charge.chargedAt) violations.push('shown as failed but was paid')
      },
      onPrepayFailed: checkThatUserIsPayer,
      onOrderFailed: checkThatUserIsPayer,
      onAbandoned: happens(0.5) ? checkThatUserIsPayer : undefined,
    }
    async function placeOrder() {
      const pointsOrder = {
        goodsId: item.id,
        productId: 0,
        number: 1,
        addressId: 0,
        message: '',
        points: 0,
        money: 0,
      }
      const reply = (await (item.kind === 'pointsProduct'
        ? exchangePoints(pointsOrder)
        : request(`buy/${item.id}`))) as ApiReply<number>
      if (kindsInOrderList.includes(item.kind) && reply.errno === 0 && !item.isReported)
        item.orderId = reply.data
      return reply
    }
    const kind = paymentKindOf(item.kind)
    if (kind === 'lotDeposit' || kind === 'sceneDeposit')
      return { ...createDepositPaymentFlow(kind, handlers), ...handlers } as never
    if (item.orderId) return { ...handlers, kind, fetchPrice: async () => item.displayedPrice } as never
    return {
      ...handlers,
      kind,
      placeOrder: kindsWithoutOrder.includes(item.kind) ? undefined : placeOrder,
    } as never
  }

  async function tapPay(item: Item) {
    // an order in the order list keeps its price
    item.displayedPrice = orders.find(({ id }) => id === item.orderId)?.amount ?? item.price
    item.tappedAt = Date.now()
    const page = pageStack.at(-1)
    const { id } = item
    const isPaidById = [...kindsWithoutOrder, 'room', 'wonCard'].includes(item.kind)
    const purchase = item.orderId ?? (isPaidById ? id : { id, worksId: id })
    const navigate = await getCurrentApp().pay(createFlow(item), purchase as never)
    if (navigate && page === pageStack.at(-1)) navigate()
  }

  function createItem(): Item {
    const kind = itemKinds[Math.floor(random() * itemKinds.length)]
    return {
      id: items.length + 1,
      kind,
      userId: getSignedInUserId()!,
      price: depositKinds.includes(kind) ? 50 : randomPrice(),
      displayedPrice: 0,
      tappedAt: 0,
      priceChangedAt: 0,
      endsAt: Date.now() + (happens(0.1) ? randomDelay(10) : 1e6) * MINUTE,
    }
  }

  /**
   * Changes the price of an item, but at most every ten minutes. The app compares the price before and after
   * it places the order, so it could not notice a price that changes and changes back in between. Deposits
   * for cards never change.
   */
  function changePrice(item: Item) {
    const price = randomPrice()
    if (item.kind === 'cardDeposit' || Date.now() - item.priceChangedAt < 10 * MINUTE) return
    Object.assign(item, { price, priceChangedAt: Date.now() })
  }

  async function useApp() {
    for (let taps = 0; taps < 6; taps++) {
      await pause(randomDelay(3 * MINUTE))
      while (isPaying) await pause(1000)
      // the user opens another page, even if a payment is still in progress
      pageStack = [{}]
      if (happens(0.1)) {
        getCurrentApp().session.clear()
        await pause(randomDelay(MINUTE))
      }
      if (!getCurrentApp().session.isSignedIn) signIn(happens(0.8) ? userIds[0] : userIds[1])
      // the user may also tap an item that was reported as paid, because the order list may still show its order as
      // unpaid, and some items can be bought again
      const earlierItem = items.find(
        (item) =>
          item.userId === getSignedInUserId() &&
          (!item.isReported || ((item.orderId || canRepeat(item)) && happens(0.3))),
      )
      const item = earlierItem && happens(0.5) ? earlierItem : createItem()
      if (item !== earlierItem) items.push(item)
      const payment = tapPay(item)
      if (happens(0.1)) schedule(() => changePrice(item), randomDelay(10_000))
      await Promise.race([payment, pause(MINUTE)])
    }
  }

  function restartApp() {
    currentInstance++
    isPaying = false
    pageStack = [{}]
    schedule(ignoreAfterRestart(resumePolling), 3000)
  }

  async function runSimulation() {
    signIn(userIds[0])
    await Promise.all([useApp(), pause(random() * 15 * MINUTE).then(restartApp)])
    isReliable = true
    if (happens(0.5)) restartApp()
    for (const userId of [...userIds, userIds[0]]) {
      getCurrentApp().session.clear()
      signIn(userId)
      await pause(20 * MINUTE)
    }
  }

  const simulation = runSimulation()
  await vi.runAllTimersAsync()
  await simulation
  for (const charge of charges)
    if (!isReported(charge)) violations.push(`${charge.order.item.kind} paid but never reported`)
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
