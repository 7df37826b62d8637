import { computed, ref, shallowRef, watch } from 'vue'
import { useClock } from '@/app/clock'
import { paidDeposits } from '@/domain/payment/paidDeposits'
import { apiTable } from '@/utils/apiTable'
import { request, type ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { SocketMessageType, type SocketMessage } from '@/utils/socketMessages'
import { monotonicNow, toMs } from '@/utils/time'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import type { ProductDetails } from '../product/detail/details'
import type { PageProduct } from '../product/detail/useProductDetails'
import {
  applyBid,
  applyBidList,
  applyDetails,
  createLotState,
  getBidStatus,
  getLotPhase,
  getTimeLeft,
  isResultKnown,
  type LotState,
} from './lotState'
import { useLotRoom } from './useLotRoom'

/** Types of socket messages that the lot page stores on the phone without displaying them. */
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
/** Interval at which the lot's details are requested while the socket is offline. */
const OFFLINE_POLL_SECONDS = 3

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
 * Keeps the data of the lot on a page up to date, and tells whether the data may be stale.
 *
 * - Bids arrive over the socket, in the lot's room.
 * - The lot's details and the server time are requested over HTTP: when the page opens, when the lot ends, after the
 *   phone was suspended, and regularly while the socket is offline.
 *
 * Registers page lifecycle hooks, so it must be called in the `setup` of the page itself.
 */
export function useLotFeed(product: Pick<PageProduct, 'id' | 'details' | 'showDetails'>) {
  const clock = useClock()
  const lot = shallowRef(createLotState())
  const phase = computed(() => getLotPhase(lot.value, clock.now.value))
  /** Whether the clock and the details are up to date. False until the first reply. */
  const isSynced = ref(false)
  /** Whether the user is selecting the amount of a bid. The bids are then requested more often. */
  const isUserBidding = ref(false)
  /** When the server last changed the amount selected for the user's next bid. Measured with `monotonicNow`. */
  let amountChangedAt = -Infinity

  function updateLot(newLot: LotState) {
    if (newLot.bidAmount !== lot.value.bidAmount) amountChangedAt = monotonicNow()
    lot.value = newLot
  }

  const room = useLotRoom({
    getLotId: () => product.id,
    now: clock.now,
    getMaxSilenceSeconds() {
      if (phase.value !== 'running') return Infinity
      const { endTime } = lot.value
      const isLastMinute = Boolean(endTime) && toMs(endTime) - clock.now.value < LAST_MINUTE_MS
      return isUserBidding.value || isLastMinute ? 1 : 3
    },
    onMessage(message) {
      if (message.type === SocketMessageType.newBid) {
        uni.setStorageSync('objData', message)
        updateLot(applyBid(lot.value, message.data))
      } else if (message.type === SocketMessageType.bidList) {
        if (message.data) updateLot(applyBidList(lot.value, message.data))
      } else if (STORED_MESSAGE_TYPES.includes(message.type)) storeMessage(message)
    },
  })

  /** Updates the clock and the lot from a reply. Returns whether the reply describes a lot. */
  function applyReply({ errno, data }: ApiReply<ProductDetails>): boolean {
    const auctionInfo = errno === 0 ? data.auction_info : undefined
    const { updatedAt } = lot.value
    // The server time in a reply is slightly too old when the reply arrives. It may therefore set a synced clock
    // forward, but never back.
    if (auctionInfo && (!isSynced.value || auctionInfo.server_time > clock.read()))
      clock.sync(auctionInfo.server_time)
    // after an error reply, a lot that is already on screen may be out of date, so it is requested again. If no lot has
    // been loaded yet, the page shows nothing that could be out of date
    isSynced.value = auctionInfo !== undefined || !updatedAt
    if (!auctionInfo) return false
    if (auctionInfo.server_time >= updatedAt)
      updateLot(applyDetails(lot.value, auctionInfo, paidDeposits.has(product.id) || data.isDeposit))
    if (!product.details) product.showDetails(data)
    return true
  }

  /** While a request for the details is pending, `refresh` sends no further request until this time. */
  let nextRefreshAt = 0
  let resyncCount = 0
  /**
   * Loads the lot's details. If the reply was slow, loads them again, because the server time in a slow reply is too
   * old to set the clock. Resolves with undefined if there was no reply.
   */
  async function loadDetails(isRetry = false): Promise<ApiReply<ProductDetails> | undefined> {
    const requestedAt = Date.now()
    const initialResyncCount = resyncCount
    nextRefreshAt = requestedAt + RESPONSE_TIMEOUT_MS
    const reply = await request(apiTable.GoodsDetail, { id: product.id }).catch(() => undefined)
    // if the page was resynced after this request was sent, the reply may be out of date
    if (resyncCount !== initialResyncCount) return loadDetails()
    nextRefreshAt = 0
    if (!reply) return undefined
    const isLot = applyReply(reply)
    return isLot && !isRetry && Date.now() - requestedAt > SLOW_REPLY_MS ? loadDetails(true) : reply
  }
  /** Loads the details unless a request is pending. */
  const refresh = () => {
    if (product.id && Date.now() >= nextRefreshAt) void loadDetails()
  }
  /** Ignores the replies to pending requests and reloads all data, because the lot or the clock may be out of date. */
  function resync() {
    resyncCount++
    nextRefreshAt = 0
    isSynced.value = false
    room.poll()
    refresh()
  }

  /** Whether the page shows that the price may be out of date. */
  const isOffline = computed(
    // before the start and after the end, the bids don't change
    () => lot.value.updatedAt > 0 && room.isSilent.value && (phase.value === 'running' || !isSynced.value),
  )

  let lastTickAt = Date.now()
  let offlineSeconds = 0
  watch(clock.now, () => {
    const msSinceLastTick = Date.now() - lastTickAt
    lastTickAt += msSinceLastTick
    if (Math.abs(msSinceLastTick) > MAX_TICK_GAP_MS) resync()
    offlineSeconds = isOffline.value ? offlineSeconds + 1 : 0
    if (!isSynced.value || offlineSeconds % OFFLINE_POLL_SECONDS === 1) refresh()
  })
  watch(phase, (newPhase, oldPhase) => {
    if (oldPhase === 'running' && newPhase === 'ended') resync()
  })

  return {
    lot,
    clock,
    phase,
    timeLeft: computed(() => getTimeLeft(lot.value, clock.now.value)),
    bidStatus: computed(() =>
      phase.value === 'ended' && !isResultKnown(lot.value)
        ? undefined
        : getBidStatus(lot.value, phase.value, session.user.userId),
    ),
    isOffline,
    isUserBidding,
    /** Milliseconds since the server last changed the amount selected for the user's next bid. */
    getAmountAge: () => monotonicNow() - amountChangedAt,
    loadDetails: () => loadDetails(),
    pollBids: room.poll,
  }
}

export type LotFeed = ReturnType<typeof useLotFeed>
