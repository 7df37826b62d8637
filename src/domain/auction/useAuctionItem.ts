import { onHide, onLoad, onPageScroll, onShow } from '@dcloudio/uni-app'
import { computed, ref, shallowReactive, watch } from 'vue'
import { useClock } from '@/app/clock'
import { onThisPage } from '@/app/onThisPage'
import { openPage, type Query } from '@/app/openPage'
import { useRecord } from '@/components/record'
import { useBuyGate } from '@/domain/account/buyGate'
import { apiPath, apiTable } from '@/utils/apiTable'
import { FrameType, type Frame } from '@/utils/frames'
import { NOT_SIGNED_IN, refusalOf, request, trackingEvent, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { toMs } from '@/utils/time'
import { usePiece } from '../goods/detail/usePiece'
import { otherPageOf } from '../goods/goodsRoute'
import { SaleType } from '../goods/records'
import { keepBids } from '../goods/seenBids'
import type { AuctionForm } from './form'
import {
  isListOf,
  isOwn,
  newItem,
  lotPhase,
  standingOf,
  timeLeft,
  withBid,
  withList,
  withRecord,
  type AuctionItem,
} from './item'
import type { GoodsDetail } from '../goods/detail/record'
import type { BidList, BidRecord } from './records'
import { paidDeposits } from './paidDeposits'
import { useRoom } from './room'
import { useBidding } from './useBidding'

/** Frames that are only kept. */
const NOTICES: number[] = [FrameType.notice7, FrameType.notice8, FrameType.outbid, FrameType.notice10]

/** A reply that took longer tells a time that is gone. */
const SLOW = 1000
/** Farther apart, two ticks have a sleep or a change of the phone's clock between them. */
const GAP = 3000

const LAST_MINUTE = 60_000

/** A connection that is only being made, or an answer that takes its time, is no news. */
const NEWS = 1000

/** While the room is silent the lot is asked for by HTTP, every so many seconds. */
const ROUND = 3

/** Below it the panel with the latest bids opens by itself. */
const DEEP = 800

function keepNotice({ type, data }: Frame) {
  const kept = (uni.getStorageSync('messType') || []) as { id: number; parmData: unknown }[]
  const rows = new Map(kept.map((row) => [row.id, row])).set(type, { id: type, parmData: data })
  uni.setStorageSync('messType', [...rows.values()])
}

/** A page's lot, followed live, and all that the user can do with it. Called in the setup of the page itself. */
export function useAuctionItem(form: AuctionForm) {
  const piece = usePiece<AuctionForm>(form)
  const clock = useClock()
  const gate = useBuyGate()
  let scrollTop = 0

  const lot = shallowReactive({
    item: newItem(),
    /** The user comes from a scene whose deposit is not paid, and may choose to pay that one. */
    isOfScene: false,
    /** False: the piece is only shown, nothing about its auction. */
    sixCate: true,
    /** The panel with the latest bids is folded. */
    is_retract: true,
    /** When the amount of the next bid last changed without the user, by the page's clock. */
    overtaken: 0,
    retract() {
      trackingEvent('功能相关', '收起出价浮窗', 'Click', 'detailspage_bidlist_click', piece.name)
      lot.is_retract = true
    },
    latestOffer() {
      lot.is_retract = false
    },
  })

  const phase = computed(() => lotPhase(lot.item, clock.now.value))
  const left = computed(() => timeLeft(lot.item, clock.now.value))
  const standing = computed(() =>
    // a bid of the last second decides who has won
    phase.value === 'ended' && !isTimely.value
      ? undefined
      : standingOf(lot.item, phase.value, session.user.userId),
  )
  const myHistory = computed(() => {
    const { userId } = session.user
    return lot.item.history.filter((bid) => isOwn(bid, userId))
  })

  function change(item: AuctionItem) {
    if (item.fristShowBid !== lot.item.fristShowBid) lot.overtaken = clock.read()
    lot.item = item
  }

  /** The clock is on the server's time, and the lot as the server told it since. */
  const isTimely = ref(false)
  /** Loads under way, without those that a doubt has made worthless. */
  let loads = 0
  let doubts = 0

  /** Asks for the lot, or how it stands by now; nothing when that gets no answer in time. */
  async function askLot(isLast = false): Promise<Envelope<GoodsDetail> | undefined> {
    const asked = Date.now()
    const doubtsBefore = doubts
    loads++
    const call = request(apiTable.GoodsDetail, { id: piece.id })
    const reply = await call.catch(() => undefined)
    if (doubts !== doubtsBefore) return askLot()
    loads--
    if (!reply) {
      // nothing waits for it any more, but it may be all that a slow network brings
      call.then(
        (late) => doubts === doubtsBefore && learn(late, true),
        () => {},
      )
      return undefined
    }
    const isLot = learn(reply)
    return isLot && !isLast && Date.now() - asked > SLOW ? askLot(true) : reply
  }
  async function getGoodsInfo(): Promise<GoodsDetail | undefined> {
    const reply = await askLot()
    return reply?.errno === 0 && reply.data.auction_info ? reply.data : undefined
  }
  /** How the lot comes on screen; what follows after that keeps it up to date. */
  const record = useRecord(async () => {
    if (!piece.id) return undefined
    const isHere = onThisPage()
    const reply = await askLot()
    if (reply?.errno !== 0) throw refusalOf(reply)
    const { auction_info, info } = reply.data
    // what is sold elsewhere is looked at there
    const other = otherPageOf(auction_info ? { ...info, saleType: SaleType.auction } : info, form, opened)
    if (!other) return auction_info && reply.data
    if (isHere()) openPage(...other, 'replace')
    return undefined
  })
  /** Takes over what an answer tells; false when it is none of a lot. */
  function learn({ errno, data }: Envelope<GoodsDetail>, isLate = false): boolean {
    const info = errno === 0 ? data.auction_info : undefined
    const { nowTime } = lot.item
    // it is at least as late as the server says: a slow reply never puts the clock back
    const isAstray = !isTimely.value && !(isLate && nowTime)
    if (info && (isAstray || info.server_time > clock.read())) clock.sync(info.server_time)
    // a refusal tells nothing about a lot that is already on screen
    if (!isLate) isTimely.value = info !== undefined || !nowTime
    if (!info) return false
    if (info.server_time >= nowTime)
      change(withRecord(lot.item, info, paidDeposits.has(piece.id) || data.isDeposit))
    if (!piece.record) piece.show(data)
    return true
  }
  const refresh = () => {
    if (piece.id && !loads) void askLot()
  }
  /** What is known, or about to be told, may be history. */
  function doubt() {
    doubts++
    loads = 0
    isTimely.value = false
    room.ask()
    refresh()
  }

  async function askRight() {
    const isHere = onThisPage()
    const reply = await request(apiPath('AuctionHasAuctionRight', piece.id)).catch(() => undefined)
    if (!reply) return
    lot.item = { ...lot.item, isDeposit: paidDeposits.has(piece.id) || reply.errno === 0 }
    if (reply.errno === NOT_SIGNED_IN && form.asksSignIn && isHere()) openPage('/pages/auth/login/login')
  }

  /** Tells also of the scene and the inviter that the user comes from. */
  let opened: Query = {}
  onLoad((query = {}) => {
    opened = query
    lot.isOfScene = query.from === 'deposit' && query.haspaydeposit === '2'
    if (query.sixCate && form.mayOnlyShow) lot.sixCate = false
    void record.next()
  })
  onShow(() => {
    // the scene's deposit may have been paid on the way
    if (paidDeposits.has(piece.id)) lot.item = { ...lot.item, isDeposit: true }
    if (piece.id && session.hasLogin) void askRight()
  })

  /** Bids don't tell their lot: before the list of this room, one may be of the lot just left. */
  let isInside = false
  let early: BidRecord | undefined
  onHide(() => {
    isInside = false
    early = undefined
  })
  function hearBid(bid: BidRecord) {
    uni.setStorageSync('objData', { type: FrameType.newBid, data: bid })
    const { history } = lot.item
    change(withBid(lot.item, bid))
    // an answer that tells no new bid leaves the panel as the user has it
    if (lot.item.history !== history && scrollTop > DEEP) lot.is_retract = false
  }
  function hearList(list: BidList) {
    if (!isInside) {
      if (!isListOf(lot.item, list)) return
      isInside = true
      if (early) hearBid(early)
    }
    lot.item = withList(lot.item, list)
  }

  const room = useRoom({
    id: () => piece.id,
    isLot: () => lot.item.nowTime > 0,
    now: clock.now,
    silenceAllowed() {
      if (phase.value !== 'running') return Infinity
      const { endTime } = lot.item
      const isLastMinute = Boolean(endTime) && toMs(endTime) - clock.now.value < LAST_MINUTE
      // what the room has told is about to be acted on
      return bidding.isPayAuction || isLastMinute ? 1 : 3
    },
    hear(frame) {
      if (frame.type === FrameType.newBid) {
        if (isInside) hearBid(frame.data)
        else early = frame.data
      } else if (frame.type === FrameType.bidList) {
        if (frame.data) hearList(frame.data)
        // a lot without bids may have no list either
        else if (!isInside) hearList({ count: 0, records: null })
      } else if (NOTICES.includes(frame.type)) keepNotice(frame)
    },
  })

  const isOffline = ref(false)
  let phoneTime = Date.now()
  let ticks = 0
  watch(clock.now, () => {
    const gap = Date.now() - phoneTime
    phoneTime += gap
    if (Math.abs(gap) > GAP) doubt()
    else if (!isTimely.value || (isOffline.value && ++ticks % ROUND === 0)) refresh()
  })
  watch(phase, (is, was) => {
    if (was === 'running' && is === 'ended') doubt()
  })
  // the list that the user comes from was told earlier
  watch(
    () => lot.item,
    ({ currentPrice, bidTimes }) =>
      bidTimes && keepBids(piece.id, { bidPrice: currentPrice, bidCount: bidTimes }),
  )
  let wasLive = false
  watch(room.isLive, (isLive) => {
    if (isLive && wasLive) refresh()
    wasLive = true
  })

  const isLive = computed(
    // the record tells all of a lot on which nobody bids now
    () => isTimely.value && (phase.value !== 'running' || (room.isLive.value && !room.isLate.value)),
  )
  let telling: ReturnType<typeof setTimeout>
  function tellLater() {
    clearTimeout(telling)
    isOffline.value = false
    if (!isLive.value) telling = setTimeout(() => (isOffline.value = true), NEWS)
  }
  watch(isLive, tellLater)
  onShow(tellLater)

  onPageScroll((event) => {
    scrollTop = event.scrollTop
    lot.is_retract = scrollTop <= DEEP || !lot.item.history.length
  })

  const bidding = useBidding({ piece, lot, clock, gate, isOffline, getGoodsInfo, askRoom: room.ask })
  watch(
    () => lot.item.isDeposit,
    (isPaid) => isPaid && bidding.closeDeposit(),
  )

  return {
    piece,
    record,
    lot,
    clock,
    gate,
    phase,
    timeLeft: left,
    standing,
    myHistory,
    /** What the screen shows may not be how things stand. */
    isOffline,
    bidding,
  }
}

export type AuctionPage = ReturnType<typeof useAuctionItem>
