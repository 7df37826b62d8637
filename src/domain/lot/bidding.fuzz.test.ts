/**
 * Simulates a user who bids on two lots while another bidder does the same. Requests and socket messages are slow or
 * get lost, connections die, the phone sleeps, its clock changes, and the lots end. Compares what the app shows and
 * sends with the bids that the server has accepted:
 *
 * - The page of a lot never shows a price, bid or result of the other lot.
 * - The app never sends a bid with another amount than the one that the user has read.
 * - The app never reports an accepted bid as failed, or a rejected bid as accepted.
 * - The price on screen is current, or the page shows that the phone is offline.
 * - The offline notice never appears if the network works.
 *
 * The same seed always gives the same simulation: `SEED=123 RUNS=1 npx vitest run bidding.fuzz` repeats a single one.
 * `RUNS` is the number of simulations. Each simulation uses the next seed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { connectSocket, onAppHide } from '@/app/lifecycle'
import { resetTapThrottle } from '@/domain/payment/pay'
import { createSeededRandom } from '@/testing/seededRandom'
import { apiTable } from '@/utils/apiTable'
import { syncServerTime } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { SocketMessageType } from '@/utils/socketMessages'
import { toServerDate } from '@/utils/time'
import { mainMallLotConfig } from './lotPageConfig'
import { isResultKnown } from './lotState'
import type { BidRecord } from './records'
import { getAuctionTexts } from './texts'
import { useBidding } from './useBidding'
import { useLotFeed } from './useLotFeed'

const FIRST_SEED = Number(process.env.SEED ?? 1)
const RUNS = Number(process.env.RUNS ?? 200)

type HookName = 'onLoad' | 'onShow' | 'onHide' | 'onUnload'
/** The lifecycle hooks of the page that is being created. */
const newPage = vi.hoisted(() => ({ hooks: [] as [HookName, () => void][] }))
vi.mock('@dcloudio/uni-app', () => {
  const register = (name: HookName) => (hook: () => void) => void newPage.hooks.push([name, hook])
  return Object.fromEntries(
    (['onLoad', 'onShow', 'onHide', 'onUnload'] as const).map((name) => [name, register(name)]),
  )
})

const SECOND = 1000
const MINUTE = 60 * SECOND
const START_TIME = Date.UTC(2026, 0, 1, 12)
const LOT_PAGE = '/pages/auction/auction'
const USER_ID = 1
const OTHER_BIDDER_ID = 2
const BID_INCREMENT = 10
/** A user who reads a new amount needs at least this time to tap the button. */
const REACTION_MS = 400
/**
 * A page that doesn't know about a bid after this time must show the offline notice. A message from before the bid can
 * arrive up to 3 seconds after the bid. The page then waits up to 4 seconds before it polls, 1 second for the reply,
 * and 1 second before it shows the notice.
 */
const MAX_PRICE_AGE_MS = 9 * SECOND
/**
 * When the user returns from another app, bids may have arrived in the meantime. After this time, the page must either
 * show them or the offline notice.
 */
const MAX_RETURN_MS = 2.3 * SECOND

interface Lot {
  id: number
  /**
   * All prices of a lot end in the same digit as its starting price. The two lots differ in this digit, so each price
   * shows which lot it belongs to.
   */
  startingPrice: number
  endsAt: number
  /** Newest first. */
  bids: (BidRecord & { acceptedAt: number })[]
}

interface SentBid {
  lot: Lot
  amount: number
  isAccepted?: boolean
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** Simulates one phone for about a minute. Returns the violated rules. */
async function simulate(seed: number): Promise<string[]> {
  const { random, randomDelay, happens } = createSeededRandom(seed)
  const violations = new Set<string>()
  /** Whether the network works all the time. A message then takes up to 0.4 seconds in each direction. */
  const isNetworkHealthy = happens(0.3)
  /** Also set at the end of the simulation: without further failures, the page must become up to date. */
  let isNetworkReliable = isNetworkHealthy
  const getLatency = () =>
    20 + (isNetworkHealthy ? random() * 380 : isNetworkReliable ? 0 : randomDelay(3 * SECOND))
  /** Whether the phone has no connection at all. */
  let isNetworkDown = false
  const isMessageLost = () => isNetworkDown || (!isNetworkReliable && happens(0.06))

  // removes the state of the previous simulation, so that each simulation depends only on its seed
  vi.useRealTimers()
  vi.useFakeTimers({ now: START_TIME })
  syncServerTime({ date: new Date().toUTCString() }, Date.now())
  resetTapThrottle(`${LOT_PAGE} bid`)
  for (const key of ['objData', 'messType']) uni.removeStorageSync(key)

  // simulated server
  const startedAt = performance.now()
  /** The phone's timers stop while it sleeps, but the server's clock doesn't. */
  let sleptMs = 0
  const serverNow = () => START_TIME + performance.now() - startedAt + sleptMs
  const formatTime = (ms: number) => toServerDate(ms).format('YYYY-MM-DD HH:mm:ss')

  const createLot = (id: number, startingPrice: number): Lot => {
    const endsAt = START_TIME + (happens(0.5) ? 10 * SECOND + random() * MINUTE : 60 * MINUTE)
    return { id, startingPrice, endsAt: Math.floor(endsAt / SECOND) * SECOND, bids: [] }
  }
  const lots = [createLot(77, 100), createLot(78, 705)]
  const getMinimumBid = ({ bids, startingPrice }: Lot) =>
    bids.length ? bids[0].bidPrice + BID_INCREMENT : startingPrice
  const hasEnded = ({ endsAt }: Lot) => serverNow() >= endsAt
  const toBidList = ({ bids }: Lot) => ({ count: bids.length, records: bids })

  interface Connection {
    rooms: Set<number>
    isDead: boolean
    send: (type: number, data: unknown) => void
    drop: () => void
  }
  let connections: Connection[] = []

  let lastBidId = 0
  function placeBid(lot: Lot, userId: number, bidPrice: number) {
    if (hasEnded(lot) || lot.bids[0]?.userId === userId || bidPrice < getMinimumBid(lot))
      return { errno: 900, errmsg: '出价失败' }
    const [acceptedAt, bidTime] = [serverNow(), formatTime(serverNow())]
    const bidUserName = `${userId}`
    const bid = {
      id: ++lastBidId,
      userId,
      bidPrice,
      bidTime,
      bidUserName,
      increaseRate: BID_INCREMENT,
      acceptedAt,
    }
    lot.bids = [bid, ...lot.bids]
    for (const { rooms, send } of connections) if (rooms.has(lot.id)) send(SocketMessageType.newBid, bid)
    return { errno: 0, data: null }
  }

  /** Returns a function that delivers messages late, and nearly always in order. */
  function createChannel() {
    let lastArrivalTime = 0
    return (deliver: () => void) => {
      // the server has several threads, so a message can overtake earlier ones
      if (!isNetworkReliable && happens(0.05)) return void setTimeout(deliver, getLatency())
      lastArrivalTime = Math.max(lastArrivalTime, performance.now() + getLatency())
      setTimeout(deliver, lastArrivalTime - performance.now())
    }
  }

  uni.connectSocket = (() => {
    const listeners: Record<string, (event: object) => void> = {}
    const [deliverToServer, deliverToPhone] = [createChannel(), createChannel()]
    const connection: Connection = {
      rooms: new Set(),
      isDead: false,
      send: (type, data) =>
        deliverToPhone(
          () => connection.isDead || listeners.onMessage({ data: JSON.stringify({ type, data }) }),
        ),
      drop() {
        connection.isDead = true
        listeners.onClose({})
      },
    }
    function receive({ type, data }: { type: number; data: number }) {
      const lot = lots.find(({ id }) => id === data)
      if (type === SocketMessageType.leave) connection.rooms.delete(data)
      // the server sends the latest bids only to pages that newly join the lot's room
      if (type !== SocketMessageType.enter || !lot || connection.rooms.has(data)) return
      connection.rooms.add(data)
      const startingPrice = { id: 0, userId: null, bidPrice: lot.startingPrice, increaseRate: BID_INCREMENT }
      connection.send(SocketMessageType.newBid, lot.bids[0] ?? startingPrice)
      connection.send(SocketMessageType.bidList, toBidList(lot))
    }
    deliverToPhone(() => {
      if (isNetworkDown) return listeners.onError({})
      connections.push(connection)
      listeners.onOpen({})
    })
    const listenTo = (event: string) => (listener: () => void) => void (listeners[event] = listener)
    return {
      ...Object.fromEntries(
        ['onOpen', 'onMessage', 'onClose', 'onError'].map((event) => [event, listenTo(event)]),
      ),
      send: ({ data }: { data: string }) =>
        deliverToServer(() => connection.isDead || receive(JSON.parse(data))),
      // messages that were sent before the connection was closed still arrive
      close: () => deliverToServer(() => (connections = connections.filter((other) => other !== connection))),
    }
  }) as never

  function getDetails(lot: Lot) {
    const auction = {
      hasDeposit: false,
      deposit: 0,
      increaseRate: BID_INCREMENT,
      startingPrice: lot.startingPrice,
      startTime: formatTime(START_TIME - MINUTE),
      endTime: formatTime(lot.endsAt),
    }
    const auction_info = { server_time: serverNow(), auction, bid_records: toBidList(lot) }
    return { errno: 0, data: { info: {}, isDeposit: true, auction_info } }
  }
  uni.request = (({ url, data, success, fail }: UniApp.RequestOptions) => {
    const failLater = () => setTimeout(() => fail!({ errMsg: 'request:fail' }), getLatency())
    const findLot = (lotId: unknown) => lots.find(({ id }) => id === Number(lotId))!
    const [, lotId, amount] = /handsUp\/(\d+)\/(.+)/.exec(url) ?? []
    const sentBid = amount ? onBidSent(findLot(lotId), Number(amount)) : undefined
    function getReply(): object {
      if (url === apiTable.GoodsDetail) return getDetails(findLot((data as { id: number }).id))
      if (!sentBid) return { errno: 0, data: {} }
      const reply = placeBid(sentBid.lot, USER_ID, sentBid.amount)
      sentBid.isAccepted = reply.errno === 0
      return reply
    }
    setTimeout(() => {
      if (isMessageLost()) return failLater()
      const reply = JSON.parse(JSON.stringify(getReply()))
      const header = { date: new Date(serverNow()).toUTCString() }
      if (isMessageLost()) return failLater()
      setTimeout(() => success!({ statusCode: 200, data: reply, header, cookies: [] }), getLatency())
    }, getLatency())
  }) as never

  // simulated phone and user
  Object.assign(uni, {
    getNetworkType: ({ complete }: { complete(result: object): void }) => complete({ networkType: 'wifi' }),
    onNetworkStatusChange: () => undefined,
    offNetworkStatusChange: () => undefined,
    showModal: ({ complete }: UniApp.ShowModalOptions) => setTimeout(() => complete!({}), SECOND),
  })

  function createPage(lot: Lot) {
    newPage.hooks = []
    const scope = effectScope()
    const product = {
      id: lot.id,
      config: { ...mainMallLotConfig, path: LOT_PAGE, minimumBidMargin: 'bidIncrement' },
      texts: getAuctionTexts(),
      details: undefined as object | undefined,
      showDetails: (details: object) => void (product.details = details),
    }
    const page = scope.run(() => {
      const feed = useLotFeed(product as never)
      return {
        feed,
        bidding: useBidding(product as never, feed, { ensureVerified: async () => true } as never),
      }
    })!
    const { hooks } = newPage
    const runHooks = (name: HookName) => hooks.forEach(([hookName, hook]) => hookName === name && hook())
    runHooks('onLoad')
    void page.feed.loadDetails()
    const close = () => (runHooks('onUnload'), scope.stop())
    return { ...page, lot, runHooks, close, shownAt: 0, sentBid: undefined as SentBid | undefined }
  }
  type Page = ReturnType<typeof createPage>

  const pages: Page[] = []
  const getPage = () => pages.at(-1)!
  let isVisible = false
  vi.stubGlobal('getCurrentPages', () => pages)
  function show() {
    isVisible = true
    getPage().shownAt = serverNow()
    getPage().runHooks('onShow')
  }
  function hide() {
    isVisible = false
    getPage().runHooks('onHide')
  }
  let returnedAt = Infinity
  function openOtherApp() {
    hide()
    onAppHide()
  }
  function returnToApp() {
    connectSocket('token')
    show()
    returnedAt = serverNow()
  }
  function loseNetwork() {
    isNetworkDown = true
    for (const connection of connections) connection.isDead = true
  }
  /** The phone loses its connection while the user is in another app, and is still offline when the user returns. */
  async function returnOffline() {
    if (isNetworkHealthy || !isVisible) return
    openOtherApp()
    loseNetwork()
    await passTime(randomDelay(10 * SECOND))
    lots.forEach(letOtherBidderBid)
    returnToApp()
    await passTime(randomDelay(10 * SECOND))
    isNetworkDown = false
  }
  function openOtherLot() {
    const previousPage = pages.at(-1)
    if (previousPage && !isVisible) returnToApp()
    pages.push(createPage(lots.find((lot) => lot !== previousPage?.lot)!))
    // browsers and phones differ in whether the previous page is hidden before or after the new page is shown
    const hidesPreviousPageFirst = happens(0.5)
    if (hidesPreviousPageFirst) previousPage?.runHooks('onHide')
    returnedAt = Infinity
    show()
    if (!hidesPreviousPageFirst) previousPage?.runHooks('onHide')
  }
  function goBack() {
    if (pages.length < 2) return
    if (!isVisible) returnToApp()
    pages.pop()!.close()
    returnedAt = Infinity
    show()
  }

  function checkScreen() {
    const { feed, bidding, lot, shownAt, sentBid } = getPage()
    const { updatedAt, currentPrice, bids, highestBidderId, highestBidderName } = feed.lot.value
    if (!isVisible || !updatedAt) return
    const belongsToLot = (price: number) => price % BID_INCREMENT === lot.startingPrice % BID_INCREMENT
    if (!belongsToLot(currentPrice)) violations.add(`price of the other lot: ${currentPrice}`)
    if (!bids.every(({ bidPrice }) => belongsToLot(bidPrice))) violations.add('bid of the other lot')
    const isWinner = lot.bids[0]?.userId === USER_ID
    const isShownAsWinner = { won: true, lost: false }[feed.bidStatus.value as string]
    if (isShownAsWinner !== undefined && (isShownAsWinner !== isWinner || !hasEnded(lot)))
      violations.add('wrong result')

    const finalPrice = lot.bids[0]?.bidPrice ?? lot.startingPrice
    if (isResultKnown(feed.lot.value) && currentPrice !== finalPrice) violations.add('wrong final price')

    const overdueBid = lot.bids.find(({ acceptedAt }) => acceptedAt < serverNow() - MAX_PRICE_AGE_MS)
    const isPriceOverdue =
      overdueBid && shownAt < serverNow() - MAX_PRICE_AGE_MS && overdueBid.bidPrice > currentPrice
    if (isPriceOverdue && !feed.isOffline.value) violations.add('old price without an offline notice')
    const hasMissedBid = lot.bids.some(
      ({ acceptedAt, bidPrice }) => acceptedAt <= returnedAt && bidPrice > currentPrice,
    )
    if (hasMissedBid && serverNow() > returnedAt + MAX_RETURN_MS && !feed.isOffline.value)
      violations.add('old price without an offline notice after returning from another app')
    if (isNetworkHealthy && feed.isOffline.value) violations.add('offline notice for nothing')
    const shownBid = lot.bids.find(({ bidPrice }) => bidPrice === currentPrice)
    if (highestBidderName !== null && highestBidderName !== shownBid?.bidUserName)
      violations.add('name of another bidder next to the price')
    if (highestBidderId === USER_ID && !lot.bids.some(({ userId }) => userId === USER_ID))
      violations.add('shown as highest bidder without a bid')

    const acceptedAmount = Number(bidding.acceptedAmount.replace(/,/g, ''))
    const isAccepted = lot.bids.some((bid) => bid.userId === USER_ID && bid.bidPrice === acceptedAmount)
    if (bidding.isSuccessShown && !isAccepted) violations.add('rejected bid shown as accepted')
    if (bidding.isFailureShown && sentBid?.isAccepted) violations.add('accepted bid shown as failed')
  }
  async function passTime(ms: number) {
    for (const end = performance.now() + ms; performance.now() < end; checkScreen())
      await vi.advanceTimersByTimeAsync(200)
  }

  let amountReadByUser = 0
  function onBidSent(lot: Lot, amount: number): SentBid {
    if (amount !== amountReadByUser)
      violations.add(`sent ${amount}, but the user has read ${amountReadByUser}`)
    if (lot !== getPage().lot) violations.add('bid on the other lot')
    return (getPage().sentBid = { lot, amount })
  }
  async function bid() {
    const page = getPage()
    const { feed, bidding } = page
    if (!isVisible) return
    if (!bidding.isBidSheetOpen) await bidding.startBidding()
    await passTime(randomDelay(3 * SECOND))
    if (happens(0.3)) bidding.raiseAmount()
    amountReadByUser = feed.lot.value.bidAmount
    await vi.advanceTimersByTimeAsync(REACTION_MS)
    // the dialog with the result of an earlier bid may cover the bid sheet, and a successful bid closes the sheet
    if (!bidding.isBidSheetOpen || bidding.isFailureShown || bidding.isSuccessShown) return
    // from now on, a failure dialog may explain why the new bid was not sent, so it says nothing about the previous one
    if (!bidding.pendingText) page.sentBid = undefined
    void bidding.confirmBid()
  }
  const letOtherBidderBid = (lot: Lot) => placeBid(lot, OTHER_BIDDER_ID, getMinimumBid(lot))
  function sleep(ms: number) {
    sleptMs += ms
    vi.setSystemTime(Date.now() + ms)
    getPage().shownAt = serverNow()
    returnedAt = Infinity
  }

  /** The simulation picks actions from this list at random, so frequent actions are listed several times. */
  const actions = [
    bid,
    bid,
    bid,
    () => letOtherBidderBid(getPage().lot),
    () => letOtherBidderBid(getPage().lot),
    () => lots.forEach(letOtherBidderBid),
    openOtherLot,
    goBack,
    () => (isVisible ? openOtherApp() : returnToApp()),
    returnOffline,
    () => sleep(randomDelay(2 * MINUTE)),
    () => vi.setSystemTime(Date.now() + (random() - 0.5) * 60 * MINUTE),
    () => isNetworkHealthy || connections.at(-1)?.drop(),
    () => isNetworkHealthy || connections.forEach((connection) => (connection.isDead = true)),
  ]

  session.start({ userInfo: { userId: USER_ID }, token: 'token' })
  connectSocket('token')
  openOtherLot()
  for (let step = 0; step < 20; step++) {
    await actions[Math.floor(random() * actions.length)]()
    await passTime(randomDelay(5 * SECOND))
  }

  isNetworkReliable = true
  if (!isVisible) returnToApp()
  await passTime(MINUTE)
  const { feed, lot } = getPage()
  const { currentPrice, bids } = feed.lot.value
  if (currentPrice !== (lot.bids[0]?.bidPrice ?? lot.startingPrice) || bids.length !== lot.bids.length)
    violations.add('not up to date at the end')
  if (feed.isOffline.value) violations.add('still offline at the end')
  if ((feed.phase.value === 'ended') !== hasEnded(lot)) violations.add('wrong phase at the end')
  hide()
  for (const page of pages) page.close()
  onAppHide()
  await vi.advanceTimersByTimeAsync(MINUTE)
  return [...violations]
}

test(
  'never shows a wrong price or bid result, or those of another lot, on an unreliable network',
  { timeout: 60_000 + RUNS * 200 },
  async () => {
    const failures: Record<number, string[]> = {}
    for (let seed = FIRST_SEED; seed < FIRST_SEED + RUNS; seed++) {
      const violations = await simulate(seed)
      if (violations.length) failures[seed] = violations
    }
    expect(failures).toEqual({})
  },
)
