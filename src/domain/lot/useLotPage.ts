import { onLoad, onPageScroll, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowReactive, watch } from 'vue'
import { useClock } from '@/app/clock'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage, type Query } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { useBuyGate } from '@/domain/account/buyGate'
import { apiPath, apiTable } from '@/utils/apiTable'
import { SocketMessageType, type SocketMessage } from '@/utils/socketMessages'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import { NOT_SIGNED_IN, toApiError, request, trackEvent, type ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { toMs } from '@/utils/time'
import { useProductDetails } from '../product/detail/useProductDetails'
import { findCorrectPage } from '../product/productRoute'
import { SaleType } from '../product/records'
import { rememberBids } from '../product/latestBids'
import type { LotPageConfig } from './lotPageConfig'
import {
  isBidBy,
  createLotState,
  getLotPhase,
  getBidStatus,
  getTimeLeft,
  applyBid,
  applyBidList,
  applyDetails,
  type LotState,
} from './lotState'
import type { ProductDetails } from '../product/detail/details'
import type { BidRecord } from './records'
import { paidDeposits } from './paidDeposits'
import { useBidding } from './useBidding'
import { useLotRoom } from './useLotRoom'

/** Types of socket messages that are only stored on the phone. The lot page does not display them. */
const STORED_MESSAGE_TYPES: number[] = [
  SocketMessageType.notice7,
  SocketMessageType.notice8,
  SocketMessageType.outbid,
  SocketMessageType.notice10,
]

/** If a reply takes longer than this, the server time in the reply is too old to set the page's clock. */
const SLOW_REPLY_MS = 1000
/** A longer time between two ticks of the clock means that the phone was suspended or its clock was changed. */
const MAX_TICK_GAP_MS = 3000
const LAST_MINUTE_MS = 60_000
/** The offline notice appears after this delay, so that it doesn't flash up during short interruptions. */
const OFFLINE_NOTICE_DELAY_MS = 1000
/** Interval at which the lot's details are requested while the socket is offline. */
const OFFLINE_POLL_SECONDS = 3
/** If the page is scrolled down further than this, the panel with the latest bids expands. */
const PANEL_EXPANDS_AT_PX = 800

/** Stores the latest message of each type on the phone. */
function storeMessage({ type, data }: SocketMessage) {
  const storedMessages = (uni.getStorageSync('messType') || []) as { id: number; parmData: unknown }[]
  const messages = new Map(storedMessages.map((message) => [message.id, message])).set(type, {
    id: type,
    parmData: data,
  })
  uni.setStorageSync('messType', [...messages.values()])
}

/**
 * The state and actions of a lot page. Bids arrive over the socket. If the socket is offline or the data may be out of
 * date, the lot's details are requested over HTTP.
 *
 * Registers page lifecycle hooks, so it must be called in the `setup` of the page itself.
 */
export function useLotPage(config: LotPageConfig) {
  const product = useProductDetails<LotPageConfig>(config)
  const clock = useClock()
  const gate = useBuyGate()
  let scrollTop = 0

  const lot = shallowReactive({
    state: createLotState(),
    /**
     * The user came from the page of the lot's auction and has not paid the deposit for the auction. The lot page
     * therefore offers to pay this deposit.
     */
    offersAuctionDeposit: false,
    /** False if the page shows only the product, without price, bids and buttons. */
    showsAuction: true,
    isBidPanelCollapsed: true,
    /** Time at which another bid last changed the amount of the user's next bid, in ms of the page's clock. */
    bidAmountChangedAt: 0,
    collapseBidPanel() {
      trackEvent('功能相关', '收起出价浮窗', 'Click', 'detailspage_bidlist_click', product.name)
      lot.isBidPanelCollapsed = true
    },
    expandBidPanel() {
      lot.isBidPanelCollapsed = false
    },
  })

  const phase = computed(() => getLotPhase(lot.state, clock.now.value))
  const timeLeft = computed(() => getTimeLeft(lot.state, clock.now.value))
  const bidStatus = computed(() =>
    // after the end, wait for the final state from the server: a bid in the last second may have changed the winner
    phase.value === 'ended' && !isSynced.value
      ? undefined
      : getBidStatus(lot.state, phase.value, session.user.userId),
  )
  const myBids = computed(() => {
    const { userId } = session.user
    return lot.state.bids.filter((bid) => isBidBy(bid, userId))
  })

  function updateLot(state: LotState) {
    if (state.bidAmount !== lot.state.bidAmount) lot.bidAmountChangedAt = clock.read()
    lot.state = state
  }

  /** Whether the page's clock and the lot's data are up to date. False until the first reply. */
  const isSynced = ref(false)
  /** While a request for the details is pending, polling sends no further request until this time. */
  let nextPollAt = 0
  let resyncCount = 0

  /**
   * Loads the lot's details. If the reply was slow, loads them again, because the server time in a slow reply is too
   * old to set the clock. Undefined if there was no reply.
   */
  async function fetchDetails(isRetry = false): Promise<ApiReply<ProductDetails> | undefined> {
    const requestedAt = Date.now()
    const initialResyncCount = resyncCount
    nextPollAt = requestedAt + RESPONSE_TIMEOUT_MS
    const reply = await request(apiTable.GoodsDetail, { id: product.id }).catch(() => undefined)
    // if the page was resynced after this request was sent, the reply may be out of date
    if (resyncCount !== initialResyncCount) return fetchDetails()
    nextPollAt = 0
    if (!reply) return undefined
    const isLot = applyReply(reply)
    return isLot && !isRetry && Date.now() - requestedAt > SLOW_REPLY_MS ? fetchDetails(true) : reply
  }
  async function refreshDetails(): Promise<ProductDetails | undefined> {
    const reply = await fetchDetails()
    return reply?.errno === 0 && reply.data.auction_info ? reply.data : undefined
  }
  /** Loads the details when the page opens, and provides the loading and error states for the page. */
  const details = useAsyncData(async () => {
    if (!product.id) return undefined
    const isStillOnPage = trackCurrentPage()
    const reply = await fetchDetails()
    if (reply?.errno !== 0) throw toApiError(reply)
    const { auction_info, info } = reply.data
    // the link may have led to the wrong page, for example if the product is not sold at auction
    const correctPage = findCorrectPage(
      auction_info ? { ...info, saleType: SaleType.auction } : info,
      config,
      openingQuery,
    )
    if (!correctPage) return auction_info && reply.data
    if (isStillOnPage()) openPage(...correctPage, 'replace')
    return undefined
  })
  /** Updates the page's clock and the lot from a reply. Returns whether the reply describes a lot. */
  function applyReply({ errno, data }: ApiReply<ProductDetails>): boolean {
    const auctionInfo = errno === 0 ? data.auction_info : undefined
    const { updatedAt } = lot.state
    // The server time in a reply is slightly too old when the reply arrives. It may therefore set a synced clock
    // forward, but never back.
    if (auctionInfo && (!isSynced.value || auctionInfo.server_time > clock.read()))
      clock.sync(auctionInfo.server_time)
    // after an error reply, the data of a lot that is already on screen may be out of date
    isSynced.value = auctionInfo !== undefined || !updatedAt
    if (!auctionInfo) return false
    if (auctionInfo.server_time >= updatedAt)
      updateLot(applyDetails(lot.state, auctionInfo, paidDeposits.has(product.id) || data.isDeposit))
    if (!product.details) product.showDetails(data)
    return true
  }
  /** Loads the details unless a request is pending. */
  const refresh = () => {
    if (product.id && Date.now() >= nextPollAt) void fetchDetails()
  }
  /** Ignores the replies to pending requests and reloads all data, because the lot or the clock may be out of date. */
  function resync() {
    resyncCount++
    nextPollAt = 0
    isSynced.value = false
    room.poll()
    refresh()
  }

  async function updateMayBid() {
    const isStillOnPage = trackCurrentPage()
    const reply = await request(apiPath('AuctionHasAuctionRight', product.id)).catch(() => undefined)
    if (!reply) return
    lot.state = { ...lot.state, mayBid: paidDeposits.has(product.id) || reply.errno === 0 }
    if (reply.errno === NOT_SIGNED_IN && config.requiresSignIn && isStillOnPage())
      openPage('/pages/auth/login/login')
  }

  /** The page's query parameters: the lot and, in some links, its auction and the user who shared the link. */
  let openingQuery: Query = {}
  onLoad((query = {}) => {
    openingQuery = query
    lot.offersAuctionDeposit = query.from === 'deposit' && query.haspaydeposit === '2'
    if (query.sixCate && config.allowsViewOnly) lot.showsAuction = false
    void details.retry()
  })
  onShow(() => {
    // the deposit may have been paid on another page
    if (paidDeposits.has(product.id)) lot.state = { ...lot.state, mayBid: true }
    if (product.id && session.isSignedIn) void updateMayBid()
  })

  function onBid(bid: BidRecord) {
    uni.setStorageSync('objData', { type: SocketMessageType.newBid, data: bid })
    const { bids } = lot.state
    updateLot(applyBid(lot.state, bid))
    // expands the panel only if the bid is new
    if (lot.state.bids !== bids && scrollTop > PANEL_EXPANDS_AT_PX) lot.isBidPanelCollapsed = false
  }
  const room = useLotRoom({
    getLotId: () => product.id,
    isLot: () => lot.state.updatedAt > 0,
    now: clock.now,
    getMaxSilenceSeconds() {
      if (phase.value !== 'running') return Infinity
      const { endTime } = lot.state
      const isLastMinute = Boolean(endTime) && toMs(endTime) - clock.now.value < LAST_MINUTE_MS
      // the price must be current in the last minute and while the user selects an amount
      return bidding.isBidSheetOpen || isLastMinute ? 1 : 3
    },
    onMessage(message) {
      if (message.type === SocketMessageType.newBid) onBid(message.data)
      else if (message.type === SocketMessageType.bidList) {
        if (message.data) lot.state = applyBidList(lot.state, message.data)
      } else if (STORED_MESSAGE_TYPES.includes(message.type)) storeMessage(message)
    },
  })

  const isOffline = ref(false)
  let lastTickAt = Date.now()
  let offlineTicks = 0
  watch(clock.now, () => {
    const msSinceLastTick = Date.now() - lastTickAt
    lastTickAt += msSinceLastTick
    if (Math.abs(msSinceLastTick) > MAX_TICK_GAP_MS) resync()
    else if (!isSynced.value || (isOffline.value && ++offlineTicks % OFFLINE_POLL_SECONDS === 0)) refresh()
  })
  watch(phase, (newPhase, oldPhase) => {
    if (oldPhase === 'running' && newPhase === 'ended') resync()
  })
  // updates the lot's card in the product list to which the user returns
  watch(
    () => lot.state,
    ({ currentPrice, bidCount }) =>
      bidCount && rememberBids(product.id, { bidPrice: currentPrice, bidCount }),
  )
  let wasLiveBefore = false
  watch(room.isLive, (isLive) => {
    // after a reconnection, reload the details, which may have changed in the meantime
    if (isLive && wasLiveBefore) refresh()
    wasLiveBefore = true
  })

  const isUpToDate = computed(
    // before the start and after the end, the socket is not needed
    () => isSynced.value && (phase.value !== 'running' || (room.isLive.value && !room.isSlow.value)),
  )
  let offlineTimer: ReturnType<typeof setTimeout>
  function updateOfflineNotice() {
    clearTimeout(offlineTimer)
    isOffline.value = false
    if (!isUpToDate.value) offlineTimer = setTimeout(() => (isOffline.value = true), OFFLINE_NOTICE_DELAY_MS)
  }
  watch(isUpToDate, updateOfflineNotice)
  onShow(updateOfflineNotice)

  onPageScroll((event) => {
    scrollTop = event.scrollTop
    lot.isBidPanelCollapsed = scrollTop <= PANEL_EXPANDS_AT_PX || !lot.state.bids.length
  })

  const bidding = useBidding({ product, lot, clock, gate, isOffline, refreshDetails, pollRoom: room.poll })
  watch(
    () => lot.state.mayBid,
    (mayBid) => mayBid && bidding.closeDepositSheets(),
  )

  return {
    product,
    details,
    lot,
    clock,
    gate,
    phase,
    timeLeft,
    bidStatus,
    myBids,
    /** The price on screen may be out of date. */
    isOffline,
    bidding,
  }
}

export type LotPage = ReturnType<typeof useLotPage>
