import { onUnload } from '@dcloudio/uni-app'
import { computed, shallowReactive, watch, type Ref } from 'vue'
import { globalData } from '@/app/globalData'
import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { endOf } from '@/app/sendOnce'
import { useRecord } from '@/components/record'
import type { BuyGate } from '@/domain/account/buyGate'
import { freeTap, tapGuard, usePayment, type PayWay } from '@/domain/payment/pay'
import { scenePage, sceneOfLot } from '@/domain/scene/ofLot'
import type { SceneRow } from '@/domain/scene/records'
import { allowReminders } from '@/platform/subscription'
import { apiPath } from '@/utils/apiTable'
import { notice } from '@/utils/feedback'
import { PATIENCE } from '@/utils/patience'
import { wait } from '@/utils/poll'
import { centsText } from '@/utils/price'
import { NOT_SIGNED_IN, request, trackingEvent, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'
import { depositPayer } from './depositPayer'
import type { AuctionForm } from './form'
import { isOwn, lowered, lotPhase, raised, withOwnBid, type AuctionItem } from './item'
import type { GoodsDetail } from '../goods/detail/record'
import type { Piece } from '../goods/detail/usePiece'
import type { BidRecord } from './records'
import { paidDeposits } from './paidDeposits'

const NO_DEPOSIT = 901
const TOO_MANY = 909

const DIALOG = 1800
/** An amount that has changed under the finger has not been read yet. */
const READING = 500
/** The platform is given so many ms to hear of a payment before the bid is tried again. */
const HEARING = 1000

interface Page {
  piece: Piece<AuctionForm>
  lot: { item: AuctionItem; isOfScene: boolean; overtaken: number }
  clock: { read: () => number }
  gate: BuyGate
  /** What is known of the bids may be out of date. */
  isOffline: Ref<boolean>
  getGoodsInfo: () => Promise<GoodsDetail | undefined>
  askRoom: () => void
}

/** From the main button to a deposit that is paid and a bid that is placed. */
export function useBidding({ piece, lot, clock, gate, isOffline, getGoodsInfo, askRoom }: Page) {
  const { form, lang } = piece
  const { tmplIds } = globalData
  const phase = () => lotPhase(lot.item, clock.read())
  const mayAct = () => gate.confirmVerify(piece.record?.info.validateLevel)

  const mall = () => piece.record!.info.tradingPlatform ?? form.mall
  const scene = useRecord(() => sceneOfLot(piece.id, mall()))
  /** It may not be bid on, though it has no deposit of its own: its scene tells whether it asks for one. */
  const isBarred = computed(
    () => lot.item.nowTime > 0 && phase() !== 'ended' && !lot.item.deposit && !lot.item.isDeposit,
  )
  watch(isBarred, (isBarred) => isBarred && void scene.reload())
  function openChoice() {
    bidding.chooseDeposit = true
    void scene.reload()
  }
  function askForDeposit() {
    if (lot.isOfScene || !lot.item.deposit) openChoice()
    else bidding.isPayDeposit = true
  }

  function openBidding() {
    if (bidding.needsScene) return openChoice()
    void allowReminders(tmplIds.outBid, tmplIds.thePurchase)
    askRoom()
    bidding.isPayAuction = true
  }

  let closing: ReturnType<typeof setTimeout>
  function showDialog(dialog: 'showModal' | 'sucShowModal') {
    bidding.closeOutcome()
    bidding[dialog] = true
    clearTimeout(closing)
    closing = setTimeout(bidding.closeOutcome, DIALOG)
  }

  function fail(reason = '') {
    bidding.errorTips = reason
    showDialog('showModal')
  }

  /** The last amount that was sent, and the highest that was told to be placed. */
  let sent = 0
  let told = 0
  function take(amount: number) {
    lot.item = withOwnBid(lot.item, amount, session.user.userId ?? null)
    if (form.countsBids) trackingEvent('藏品相关', '拍品出价', 'Click', 'detailspage_offer_click', piece.name)
    askRoom()
    if (amount < told) return
    told = amount
    bidding.showPrice = centsText(amount)
    bidding.isPayAuction = false
    showDialog('sucShowModal')
    void allowReminders(tmplIds.orderEnd_12H, tmplIds.orderEnd_30M)
  }

  function refuse({ errno, errmsg }: Envelope) {
    void getGoodsInfo()
    askRoom()
    if (errno === NOT_SIGNED_IN) return isHere() && openPage('/pages/auth/login/login')
    if (errno === NO_DEPOSIT) {
      if (paidDeposits.has(piece.id)) return fail(lang.unheard)
      lot.item = { ...lot.item, isDeposit: false }
      return askForDeposit()
    }
    if (errno === TOO_MANY && form.tellsLimit) return notice('', lang.tooMany)
    fail(errmsg)
  }

  let isHere = onThisPage()
  let isClosed = false
  onUnload(() => (isClosed = true))
  /** Until the user has closed the dialog that a bid is not confirmed yet: its result would be gone behind it. */
  let reading: Promise<void> | undefined
  async function send(amount: number) {
    const end = Date.now() + PATIENCE - HEARING
    for (;;) {
      const reply = await request(apiPath('AuctionHandsUp', piece.id, amount), {}, 'POST')
      if (reply.errno !== NO_DEPOSIT || !paidDeposits.has(piece.id) || Date.now() > end) return reply
      bidding.sending = lang.confirming
      await wait(HEARING)
    }
  }
  async function follow(amount: number) {
    // nothing is asked before it is sent: others bid, too
    const call = send(amount)
    const answer = call.catch(() => undefined)
    const { userId } = session.user
    const isThis = (bid: BidRecord) => isOwn(bid, userId) && bid.bidPrice === amount
    async function find() {
      const detail = await getGoodsInfo()
      if (!detail) throw 'the server cannot be asked'
      const bids = detail.auction_info!.bid_records.records ?? []
      // a price only rises: what has not come before that one comes too late. A refusal says more
      const later = (await answer) ? undefined : bids.find(({ bidPrice }) => bidPrice >= amount)
      return bids.find(isThis) ?? later
    }
    const reply = await endOf(call, find).catch(() => undefined)
    await reading
    if (isClosed) return
    const isLate = reply?.found && !isThis(reply.found)
    if (reply?.errno === 0 && !isLate) take(amount)
    // what became of the last one says how things stand
    else if (amount !== sent) return
    else if (isLate) fail()
    else if (reply) refuse(reply)
    else fail(lang.notSent)
  }

  const payment = usePayment()
  const deposit = depositPayer('lotDeposit', {
    async priceNow() {
      if (!(await getGoodsInfo())) throw 'nobody can say'
      return lot.item.deposit
    },
    loading: form.paying,
    paid() {
      paidDeposits.add(piece.id)
      lot.item = { ...lot.item, isDeposit: true }
      bidding.closeDeposit()
      void allowReminders(tmplIds.depositReturn)
    },
  })

  const bidding = shallowReactive({
    /** The choice between the deposits of the scene and of the lot is open. */
    chooseDeposit: false,
    scene,
    get needsScene(): boolean {
      return isBarred.value && scene.full
    },
    isPayDeposit: false,
    /** The sheet with the bid is open. */
    isPayAuction: false,
    payPlatform: 'wx' as PayWay,
    /** Stands in place of the button while a bid is on its way. */
    sending: '',

    showModal: false,
    errorTips: '',
    sucShowModal: false,
    showPrice: '',

    async goPayDeposit() {
      if (phase() === 'ended' || !(await mayAct())) return
      if (phase() === 'before') void allowReminders(tmplIds.collectAction)
      if (lot.item.isDeposit) openBidding()
      else askForDeposit()
    },
    async goPayAuction() {
      if (phase() !== 'ended' && (await mayAct())) openBidding()
    },
    openAuctionPop() {
      bidding.chooseDeposit = false
      bidding.isPayDeposit = true
    },
    closeDeposit() {
      bidding.chooseDeposit = bidding.isPayDeposit = false
    },
    openScene({ id }: SceneRow) {
      bidding.chooseDeposit = false
      openPage(scenePage(mall()), { id, from: 'auctionNavigate' })
    },
    closePayDeposit() {
      bidding.isPayDeposit = false
      bidding.isPayAuction = false
    },

    goPrepayDeposit() {
      const kind = `${form.path} deposit`
      if (phase() === 'ended' || lot.item.isDeposit || payment.busy || !tapGuard(kind)) return
      const way = form.payWays ? bidding.payPlatform : undefined
      return payment.pay({ ...deposit, shown: lot.item.deposit, way }, piece.id).finally(() => freeTap(kind))
    },

    addNumber() {
      lot.item = { ...lot.item, fristShowBid: raised(lot.item) }
    },
    cutNumber() {
      lot.item = { ...lot.item, fristShowBid: lowered(lot.item, form.margin) }
    },

    async confirmBid() {
      const amount = lot.item.fristShowBid
      if (!amount || bidding.sending || phase() !== 'running') return
      const last = uni.getStorageSync('objData') as { data?: BidRecord } | ''
      const { userId } = session.user
      // the last frame may be older than what the lot's record has told since; without the room only the server knows
      if (!isOffline.value && isOwn(last ? last.data : undefined, userId) && lot.item.leader === userId)
        return notice('', lang.alreadyHighest)
      if (Math.abs(clock.read() - lot.overtaken) < READING) return fail()
      if (!tapGuard(`${form.path} bid`, 2000)) return

      bidding.sending = lang.sending
      isHere = onThisPage()
      sent = amount
      const isKnown = await Promise.race([follow(amount).then(() => true), wait(PATIENCE)])
      bidding.sending = ''
      if (!isKnown && !isClosed) reading = notice('', lang.unconfirmed)
    },

    closeOutcome() {
      bidding.showModal = bidding.sucShowModal = false
    },
  })
  return bidding
}
