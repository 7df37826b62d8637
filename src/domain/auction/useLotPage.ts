import { onHide, onLoad, onPageScroll, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowReactive, watch } from 'vue'
import { useClock } from '@/app/clock'
import { onThisPage } from '@/app/onThisPage'
import { openPage, type Query } from '@/app/openPage'
import { useRecord } from '@/components/record'
import { useBuyGate } from '@/domain/account/buyGate'
import { apiPath, apiTable } from '@/utils/apiTable'
import { FrameType, type Frame } from '@/utils/frames'
import { PATIENCE } from '@/utils/patience'
import { NOT_SIGNED_IN, refusalOf, request, trackingEvent, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { toMs } from '@/utils/time'
import { usePiece } from '../goods/detail/usePiece'
import { otherPageOf } from '../goods/goodsRoute'
import { SaleType } from '../goods/records'
import { keepBids } from '../goods/seenBids'
import type { LotPageConfig } from './lotPageConfig'
import {
  isBidListOf,
  isBidBy,
  createLotState,
  lotPhase,
  bidStatusOf,
  timeLeft,
  applyBid,
  applyBidList,
  applyDetails,
  type LotState,
} from './lotState'
import type { GoodsDetail } from '../goods/detail/record'
import type { BidList, BidRecord } from './records'
import { paidDeposits } from './paidDeposits'
import { useBidding } from './useBidding'
import { useLotRoom } from './useLotRoom'

/** Messages that are only stored. */
const STORED_MESSAGES: number[] = [FrameType.notice7, FrameType.notice8, FrameType.outbid, FrameType.notice10]

/** The server time in a reply that took longer than this is too old to set the clock by. */
const SLOW_REPLY_MS = 1000
/** A larger gap between two ticks means that the phone slept or its clock was changed. */
const MAX_TICK_GAP_MS = 3000
const LAST_MINUTE_MS = 60_000
/** Short interruptions of the live connection are not reported. */
const OFFLINE_NOTICE_DELAY_MS = 1000
/** Seconds between HTTP requests while the page is offline. */
const POLL_INTERVAL = 3
/** The panel with the latest bids expands by itself when the page is scrolled further than this. */
const PANEL_SCROLL_TOP = 800

function storeMessage({ type, data }: Frame) {
  const stored = (uni.getStorageSync('messType') || []) as { id: number; parmData: unknown }[]
  const messages = new Map(stored.map((message) => [message.id, message])).set(type, {
    id: type,
    parmData: data,
  })
  uni.setStorageSync('messType', [...messages.values()])
}

/** State and actions of a lot page, updated live. Must be called in the setup of the page itself. */
export function useLotPage(config: LotPageConfig) {
  const product = usePiece<LotPageConfig>(config)
  const clock = useClock()
  const gate = useBuyGate()
  let scrollTop = 0

  const lot = shallowReactive({
    state: createLotState(),
    /** The user comes from an auction whose deposit is unpaid, and may pay that one instead. */
    offersAuctionDeposit: false,
    /** False if the page shows only the product. */
    showsAuction: true,
    isBidPanelCollapsed: true,
    /** When the selected amount was last changed by somebody else's bid, in page clock time. */
    bidAmountChangedAt: 0,
    collapseBidPanel() {
      trackingEvent('功能相关', '收起出价浮窗', 'Click', 'detailspage_bidlist_click', product.name)
      lot.isBidPanelCollapsed = true
    },
    expandBidPanel() {
      lot.isBidPanelCollapsed = false
    },
  })

  const phase = computed(() => lotPhase(lot.state, clock.now.value))
  const remaining = computed(() => timeLeft(lot.state, clock.now.value))
  const bidStatus = computed(() =>
    // a bid in the last second may still decide who has won
    phase.value === 'ended' && !isSynced.value
      ? undefined
      : bidStatusOf(lot.state, phase.value, session.user.userId),
  )
  const myBids = computed(() => {
    const { userId } = session.user
    return lot.state.bids.filter((bid) => isBidBy(bid, userId))
  })

  function update(state: LotState) {
    if (state.bidAmount !== lot.state.bidAmount) lot.bidAmountChangedAt = clock.read()
    lot.state = state
  }

  /** The clock and the lot match the server as of the latest reply. */
  const isSynced = ref(false)
  /** Polling waits for the reply to the latest request until this time, so that a hanging request can't stop it. */
  let nextPollAt = 0
  let resyncCount = 0

  /** Loads the lot's details, twice if the first reply was slow. Undefined without a reply. */
  async function fetchDetails(isRetry = false): Promise<Envelope<GoodsDetail> | undefined> {
    const requestedAt = Date.now()
    const resyncsBefore = resyncCount
    nextPollAt = requestedAt + PATIENCE
    const reply = await request(apiTable.GoodsDetail, { id: product.id }).catch(() => undefined)
    if (resyncCount !== resyncsBefore) return fetchDetails()
    nextPollAt = 0
    if (!reply) return undefined
    const isLot = applyReply(reply)
    return isLot && !isRetry && Date.now() - requestedAt > SLOW_REPLY_MS ? fetchDetails(true) : reply
  }
  async function refreshDetails(): Promise<GoodsDetail | undefined> {
    const reply = await fetchDetails()
    return reply?.errno === 0 && reply.data.auction_info ? reply.data : undefined
  }
  /** The initial load, with its loading and error states. */
  const details = useRecord(async () => {
    if (!product.id) return undefined
    const isHere = onThisPage()
    const reply = await fetchDetails()
    if (reply?.errno !== 0) throw refusalOf(reply)
    const { auction_info, info } = reply.data
    // redirect products that belong on another page
    const otherPage = otherPageOf(
      auction_info ? { ...info, saleType: SaleType.auction } : info,
      config,
      openingQuery,
    )
    if (!otherPage) return auction_info && reply.data
    if (isHere()) openPage(...otherPage, 'replace')
    return undefined
  })
  /** Updates the clock and the lot. Returns whether the reply describes a lot. */
  function applyReply({ errno, data }: Envelope<GoodsDetail>): boolean {
    const info = errno === 0 ? data.auction_info : undefined
    const { updatedAt } = lot.state
    // the actual time is never earlier than the server time in a reply, so a slow reply cannot set a synced clock back
    if (info && (!isSynced.value || info.server_time > clock.read())) clock.sync(info.server_time)
    // an error reply does not update a lot that is already on screen
    isSynced.value = info !== undefined || !updatedAt
    if (!info) return false
    if (info.server_time >= updatedAt)
      update(applyDetails(lot.state, info, paidDeposits.has(product.id) || data.isDeposit))
    if (!product.record) product.show(data)
    if (pendingBidList) onBidList(pendingBidList)
    return true
  }
  const refresh = () => {
    if (product.id && Date.now() >= nextPollAt) void fetchDetails()
  }
  /** Discards replies in flight and reloads everything, because the state or the clock may be out of date. */
  function resync() {
    resyncCount++
    nextPollAt = 0
    isSynced.value = false
    room.poll()
    refresh()
  }

  async function checkBidRight() {
    const isHere = onThisPage()
    const reply = await request(apiPath('AuctionHasAuctionRight', product.id)).catch(() => undefined)
    if (!reply) return
    lot.state = { ...lot.state, hasBidRight: paidDeposits.has(product.id) || reply.errno === 0 }
    if (reply.errno === NOT_SIGNED_IN && config.requiresSignIn && isHere())
      openPage('/pages/auth/login/login')
  }

  /** Also identifies the auction and the inviter that led the user here. */
  let openingQuery: Query = {}
  onLoad((query = {}) => {
    openingQuery = query
    lot.offersAuctionDeposit = query.from === 'deposit' && query.haspaydeposit === '2'
    if (query.sixCate && config.allowsViewOnly) lot.showsAuction = false
    void details.next()
  })
  onShow(() => {
    // the deposit may have been paid on another page
    if (paidDeposits.has(product.id)) lot.state = { ...lot.state, hasBidRight: true }
    if (product.id && session.hasLogin) void checkBidRight()
  })

  /**
   * Bid messages do not name their lot. Until the bid list of this room arrives, a bid may belong to the previous lot,
   * so the latest one is held back. The list itself is recognized by the details, and held back until they are loaded.
   */
  let hasJoinedRoom = false
  let pendingBid: BidRecord | undefined
  let pendingBidList: BidList | undefined
  onHide(() => {
    hasJoinedRoom = false
    pendingBid = pendingBidList = undefined
  })
  function onBid(bid: BidRecord) {
    uni.setStorageSync('objData', { type: FrameType.newBid, data: bid })
    const { bids } = lot.state
    update(applyBid(lot.state, bid))
    // only a new bid expands the panel
    if (lot.state.bids !== bids && scrollTop > PANEL_SCROLL_TOP) lot.isBidPanelCollapsed = false
  }
  function onBidList(list: BidList) {
    if (!hasJoinedRoom) {
      pendingBidList = lot.state.updatedAt ? undefined : list
      if (pendingBidList || !isBidListOf(lot.state, list)) return
      hasJoinedRoom = true
      if (pendingBid) onBid(pendingBid)
    }
    lot.state = applyBidList(lot.state, list)
  }

  const room = useLotRoom({
    id: () => product.id,
    isLot: () => lot.state.updatedAt > 0,
    now: clock.now,
    maxSilence() {
      if (phase.value !== 'running') return Infinity
      const { endTime } = lot.state
      const isLastMinute = Boolean(endTime) && toMs(endTime) - clock.now.value < LAST_MINUTE_MS
      // the price has to be current while the user is about to bid
      return bidding.isBidSheetOpen || isLastMinute ? 1 : 3
    },
    onMessage(frame) {
      if (frame.type === FrameType.newBid) {
        if (hasJoinedRoom) onBid(frame.data)
        else pendingBid = frame.data
      } else if (frame.type === FrameType.bidList) {
        if (frame.data) onBidList(frame.data)
        // the list may be null for a lot without bids
        else if (!hasJoinedRoom) onBidList({ count: 0, records: null })
      } else if (STORED_MESSAGES.includes(frame.type)) storeMessage(frame)
    },
  })

  const isOffline = ref(false)
  let lastTickAt = Date.now()
  let offlineTicks = 0
  watch(clock.now, () => {
    const gap = Date.now() - lastTickAt
    lastTickAt += gap
    if (Math.abs(gap) > MAX_TICK_GAP_MS) resync()
    else if (!isSynced.value || (isOffline.value && ++offlineTicks % POLL_INTERVAL === 0)) refresh()
  })
  watch(phase, (newPhase, oldPhase) => {
    if (oldPhase === 'running' && newPhase === 'ended') resync()
  })
  // keeps the lot's card up to date in the list that the user returns to
  watch(
    () => lot.state,
    ({ currentPrice, bidCount }) => bidCount && keepBids(product.id, { bidPrice: currentPrice, bidCount }),
  )
  let wasLive = false
  watch(room.isLive, (isLive) => {
    if (isLive && wasLive) refresh()
    wasLive = true
  })

  const isUpToDate = computed(
    // without bidding under way, the details are enough
    () => isSynced.value && (phase.value !== 'running' || (room.isLive.value && !room.isSlow.value)),
  )
  let offlineTimer: ReturnType<typeof setTimeout>
  function updateOffline() {
    clearTimeout(offlineTimer)
    isOffline.value = false
    if (!isUpToDate.value) offlineTimer = setTimeout(() => (isOffline.value = true), OFFLINE_NOTICE_DELAY_MS)
  }
  watch(isUpToDate, updateOffline)
  onShow(updateOffline)

  onPageScroll((event) => {
    scrollTop = event.scrollTop
    lot.isBidPanelCollapsed = scrollTop <= PANEL_SCROLL_TOP || !lot.state.bids.length
  })

  const bidding = useBidding({ product, lot, clock, gate, isOffline, refreshDetails, pollRoom: room.poll })
  watch(
    () => lot.state.hasBidRight,
    (hasBidRight) => hasBidRight && bidding.closeDepositSheets(),
  )

  return {
    product,
    details,
    lot,
    clock,
    gate,
    phase,
    timeLeft: remaining,
    bidStatus,
    myBids,
    /** The lot on screen may be out of date. */
    isOffline,
    bidding,
  }
}

export type LotPage = ReturnType<typeof useLotPage>
