import { onUnload } from '@dcloudio/uni-app'
import { computed, shallowReactive, watch, type Ref } from 'vue'
import { globalData } from '@/app/globalData'
import { onThisPage } from '@/app/onThisPage'
import { openPage } from '@/app/openPage'
import { awaitOutcome } from '@/app/sendOnce'
import { useRecord } from '@/components/record'
import type { BuyGate } from '@/domain/account/buyGate'
import { resetTapGuard, tapGuard, usePayment, type PaymentMethod } from '@/domain/payment/pay'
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
import { depositPaymentFlow } from './depositPaymentFlow'
import type { LotPageConfig } from './lotPageConfig'
import { isBidBy, stepDown, lotPhase, stepUp, applyAcceptedBid, type LotState } from './lotState'
import type { GoodsDetail } from '../goods/detail/record'
import type { Piece } from '../goods/detail/usePiece'
import type { BidRecord } from './records'
import { paidDeposits } from './paidDeposits'

const DEPOSIT_REQUIRED = 901
const LOT_LIMIT_REACHED = 909

const RESULT_DIALOG_MS = 1800
/** A bid is not sent if its amount changed so recently that the user cannot have read it. */
const READING_TIME_MS = 500
/** Pause before a bid is retried while the server has yet to register the deposit payment. */
const DEPOSIT_RETRY_MS = 1000

interface Page {
  product: Piece<LotPageConfig>
  lot: { state: LotState; offersAuctionDeposit: boolean; bidAmountChangedAt: number }
  clock: { read: () => number }
  gate: BuyGate
  /** The lot on screen may be out of date. */
  isOffline: Ref<boolean>
  refreshDetails: () => Promise<GoodsDetail | undefined>
  pollRoom: () => void
}

/** Paying the deposit and placing bids. */
export function useBidding({ product, lot, clock, gate, isOffline, refreshDetails, pollRoom }: Page) {
  const { form: config, lang } = product
  const { tmplIds } = globalData
  const phase = () => lotPhase(lot.state, clock.read())
  const ensureVerified = () => gate.confirmVerify(product.record?.info.validateLevel)

  const mall = () => product.record!.info.tradingPlatform ?? config.mall
  const auction = useRecord(() => sceneOfLot(product.id, mall()))
  /** The user may not bid although the lot has no deposit of its own, so its auction may require one. */
  const mayNeedAuctionDeposit = computed(
    () => lot.state.updatedAt > 0 && phase() !== 'ended' && !lot.state.deposit && !lot.state.hasBidRight,
  )
  watch(mayNeedAuctionDeposit, (mayNeed) => mayNeed && void auction.reload())
  function openDepositChoice() {
    bidding.isDepositChoiceOpen = true
    void auction.reload()
  }
  function requestDeposit() {
    if (lot.offersAuctionDeposit || !lot.state.deposit) openDepositChoice()
    else bidding.isDepositSheetOpen = true
  }

  function openBidSheet() {
    if (bidding.needsAuctionDeposit) return openDepositChoice()
    void allowReminders(tmplIds.outBid, tmplIds.thePurchase)
    pollRoom()
    bidding.isBidSheetOpen = true
  }

  let closeTimer: ReturnType<typeof setTimeout>
  function showResult(dialog: 'isFailureShown' | 'isSuccessShown') {
    bidding.closeResult()
    bidding[dialog] = true
    clearTimeout(closeTimer)
    closeTimer = setTimeout(bidding.closeResult, RESULT_DIALOG_MS)
  }

  function showFailure(reason = '') {
    bidding.failureReason = reason
    showResult('isFailureShown')
  }

  let lastSentAmount = 0
  let highestAcceptedAmount = 0
  function onBidAccepted(amount: number) {
    lot.state = applyAcceptedBid(lot.state, amount, session.user.userId ?? null)
    if (config.tracksBids)
      trackingEvent('藏品相关', '拍品出价', 'Click', 'detailspage_offer_click', product.name)
    pollRoom()
    if (amount < highestAcceptedAmount) return
    highestAcceptedAmount = amount
    bidding.acceptedAmount = centsText(amount)
    bidding.isBidSheetOpen = false
    showResult('isSuccessShown')
    void allowReminders(tmplIds.orderEnd_12H, tmplIds.orderEnd_30M)
  }

  async function onBidRejected({ errno, errmsg }: Envelope) {
    const refreshedDetails = refreshDetails()
    pollRoom()
    if (errno === NOT_SIGNED_IN) return isHere() && openPage('/pages/auth/login/login')
    if (errno === DEPOSIT_REQUIRED) {
      if (paidDeposits.has(product.id)) return showFailure(lang.depositUnconfirmed)
      lot.state = { ...lot.state, hasBidRight: false }
      requestDeposit()
      // if the details contradict the rejection, they close the deposit sheet again, so only a message can explain it
      const mayBid = (await refreshedDetails)?.isDeposit
      if (mayBid && !paidDeposits.has(product.id) && !isPageClosed) showFailure(errmsg)
      return
    }
    if (errno === LOT_LIMIT_REACHED && config.explainsLotLimit) return notice('', lang.lotLimitReached)
    showFailure(errmsg)
  }

  let isHere = onThisPage()
  let isPageClosed = false
  onUnload(() => (isPageClosed = true))
  /** Resolves when the user closes the "not confirmed yet" dialog, which would cover the result of the bid. */
  let unconfirmedDialog: Promise<void> | undefined
  async function sendBid(amount: number) {
    const deadline = Date.now() + PATIENCE - DEPOSIT_RETRY_MS
    for (;;) {
      const reply = await request(apiPath('AuctionHandsUp', product.id, amount), {}, 'POST')
      if (reply.errno !== DEPOSIT_REQUIRED || !paidDeposits.has(product.id) || Date.now() > deadline)
        return reply
      bidding.pendingText = lang.confirmingDeposit
      await wait(DEPOSIT_RETRY_MS)
    }
  }
  /** Sends a bid and reports its result. If the reply is lost, the lot's bids tell whether the bid was placed. */
  async function placeBid(amount: number) {
    // send first: any check before it would give other bidders a head start
    const call = sendBid(amount)
    const replyOrNothing = call.catch(() => undefined)
    const { userId } = session.user
    const isThisBid = (bid: BidRecord) => isBidBy(bid, userId) && bid.bidPrice === amount
    async function findBid() {
      const details = await refreshDetails()
      if (!details) throw 'the lot could not be loaded'
      const bids = details.auction_info!.bid_records.records ?? []
      // prices only rise: after an equal or higher bid, this one can no longer be accepted. A rejection says why
      const overtakingBid = (await replyOrNothing)
        ? undefined
        : bids.find(({ bidPrice }) => bidPrice >= amount)
      return bids.find(isThisBid) ?? overtakingBid
    }
    const reply = await awaitOutcome(call, findBid).catch(() => undefined)
    await unconfirmedDialog
    if (isPageClosed) return
    const isOvertaken = reply?.found && !isThisBid(reply.found)
    if (reply?.errno === 0 && !isOvertaken) onBidAccepted(amount)
    // failures are only reported for the latest bid
    else if (amount !== lastSentAmount) return
    else if (isOvertaken) showFailure()
    else if (reply) void onBidRejected(reply)
    else showFailure(lang.bidNotSent)
  }

  const payment = usePayment()
  const lotDeposit = depositPaymentFlow('lotDeposit', {
    async fetchPrice() {
      if (!(await refreshDetails())) throw 'the deposit could not be loaded'
      return lot.state.deposit
    },
    loading: config.preparingPaymentText,
    onPaid() {
      paidDeposits.add(product.id)
      lot.state = { ...lot.state, hasBidRight: true }
      bidding.closeDepositSheets()
      void allowReminders(tmplIds.depositReturn)
    },
  })

  const bidding = shallowReactive({
    /** The user is choosing between the deposit of the lot and that of its auction. */
    isDepositChoiceOpen: false,
    auction,
    get needsAuctionDeposit(): boolean {
      return mayNeedAuctionDeposit.value && auction.full
    },
    isDepositSheetOpen: false,
    isBidSheetOpen: false,
    paymentMethod: 'wx' as PaymentMethod,
    /** Replaces the confirm button while a bid is in flight. */
    pendingText: '',

    isFailureShown: false,
    failureReason: '',
    isSuccessShown: false,
    acceptedAmount: '',

    async startDeposit() {
      if (phase() === 'ended' || !(await ensureVerified())) return
      if (phase() === 'before') void allowReminders(tmplIds.collectAction)
      if (lot.state.hasBidRight) openBidSheet()
      else requestDeposit()
    },
    async startBidding() {
      if (phase() !== 'ended' && (await ensureVerified())) openBidSheet()
    },
    chooseLotDeposit() {
      bidding.isDepositChoiceOpen = false
      bidding.isDepositSheetOpen = true
    },
    closeDepositSheets() {
      bidding.isDepositChoiceOpen = bidding.isDepositSheetOpen = false
    },
    chooseAuctionDeposit({ id }: SceneRow) {
      bidding.isDepositChoiceOpen = false
      openPage(scenePage(mall()), { id, from: 'auctionNavigate' })
    },
    closeSheets() {
      bidding.isDepositSheetOpen = false
      bidding.isBidSheetOpen = false
    },

    payDeposit() {
      const tapKey = `${config.path} deposit`
      if (phase() === 'ended' || lot.state.hasBidRight || payment.busy || !tapGuard(tapKey)) return
      const method = config.hasPaymentMethods ? bidding.paymentMethod : undefined
      return payment
        .pay({ ...lotDeposit, displayedPrice: lot.state.deposit, method }, product.id)
        .finally(() => resetTapGuard(tapKey))
    },

    raiseAmount() {
      lot.state = { ...lot.state, bidAmount: stepUp(lot.state) }
    },
    lowerAmount() {
      lot.state = { ...lot.state, bidAmount: stepDown(lot.state, config.stepDownMargin) }
    },

    async confirmBid() {
      const amount = lot.state.bidAmount
      if (!amount || bidding.pendingText || phase() !== 'running') return
      const lastMessage = uni.getStorageSync('objData') as { data?: BidRecord } | ''
      const { userId } = session.user
      // require both sources to agree, as either may be stale; while offline, leave the decision to the server
      if (
        !isOffline.value &&
        isBidBy(lastMessage ? lastMessage.data : undefined, userId) &&
        lot.state.highestBidderId === userId
      )
        return notice('', lang.alreadyHighest)
      if (Math.abs(clock.read() - lot.bidAmountChangedAt) < READING_TIME_MS) return showFailure()
      if (!tapGuard(`${config.path} bid`, 2000)) return

      bidding.pendingText = lang.placingBid
      isHere = onThisPage()
      lastSentAmount = amount
      const isSettled = await Promise.race([placeBid(amount).then(() => true), wait(PATIENCE)])
      bidding.pendingText = ''
      if (!isSettled && !isPageClosed) unconfirmedDialog = notice('', lang.bidUnconfirmed)
    },

    closeResult() {
      bidding.isFailureShown = bidding.isSuccessShown = false
    },
  })
  return bidding
}
