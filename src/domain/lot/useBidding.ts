import { onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { computed, shallowReactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { trackCurrentPage } from '@/app/currentPage'
import { openPage } from '@/app/openPage'
import { awaitOutcome } from '@/app/sendOnce'
import { reportLateReply } from '@/app/submit'
import { useAsyncData } from '@/components/asyncData'
import type { BuyGate } from '@/domain/account/buyGate'
import { paidDeposits } from '@/domain/payment/paidDeposits'
import {
  resetTapThrottle,
  acceptTap,
  usePayment,
  type PaymentFlow,
  type PaymentMethod,
} from '@/domain/payment/pay'
import { requestReminderPermission } from '@/platform/subscription'
import { apiPath } from '@/utils/apiTable'
import { showAlert } from '@/utils/feedback'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import { wait } from '@/utils/poll'
import { formatCents } from '@/utils/price'
import { NOT_SIGNED_IN, request, trackEvent, type ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { getAuctionPagePath, findAuctionOfLot } from './auctionOfLot'
import { lotDepositPaymentKind } from './depositKinds'
import type { LotPageConfig } from './lotPageConfig'
import {
  isBidBy,
  getLoweredBidAmount,
  getLotPhase,
  getMinimumBid,
  getRaisedBidAmount,
  applyAcceptedBid,
} from './lotState'
import type { ProductDetails } from '../product/detail/details'
import type { PageProduct } from '../product/detail/useProductDetails'
import type { BidRecord } from './records'
import type { LotFeed } from './useLotFeed'

/** Error codes (`errno`) with which the server rejects a bid. */
const DEPOSIT_REQUIRED = 901
const LOT_LIMIT_REACHED = 909

/** The dialog with the result of a bid closes after this time. */
const RESULT_DIALOG_MS = 1800
/**
 * After another user's bid has changed the selected amount, the app rejects taps on the bid button for this time. This
 * gives the user time to notice the new amount.
 */
const READING_TIME_MS = 500
/**
 * After a deposit payment, the server may still reject bids for a moment. The app sends such bids again at this
 * interval.
 */
const DEPOSIT_RETRY_MS = 1000

/**
 * Pays deposits and places bids. A bid is binding, so its result is only shown once it is certain: after a lost reply,
 * the app searches for the bid in the lot's details.
 *
 * `gate` checks whether the user may bid, for example whether a phone number and an identity were verified.
 */
export function useBidding(product: PageProduct<LotPageConfig>, feed: LotFeed, gate: BuyGate) {
  const { lot, clock } = feed
  const { config, texts } = product
  const { messageTemplates } = globalData
  const getPhase = () => getLotPhase(lot.value, clock.read())
  async function reloadDetails(): Promise<ProductDetails | undefined> {
    const reply = await feed.loadDetails()
    return reply?.errno === 0 && reply.data.auction_info ? reply.data : undefined
  }
  const ensureVerified = () => gate.ensureVerified(product.details?.info.validateLevel)

  async function updateMayBid() {
    const isStillOnPage = trackCurrentPage()
    const reply = await request(apiPath('AuctionHasAuctionRight', product.id)).catch(() => undefined)
    if (!reply) return
    lot.value = { ...lot.value, mayBid: paidDeposits.has(product.id) || reply.errno === 0 }
    if (reply.errno === NOT_SIGNED_IN && config.requiresSignIn && isStillOnPage())
      openPage('/pages/auth/login/login')
  }
  onShow(() => {
    // the deposit may have been paid on another page
    if (paidDeposits.has(product.id)) lot.value = { ...lot.value, mayBid: true }
    if (product.id && session.isSignedIn) void updateMayBid()
  })

  const getMall = () => product.details!.info.tradingPlatform ?? config.mall
  const auction = useAsyncData(() => findAuctionOfLot(product.id, getMall()))
  /**
   * Whether the lot's auction may require a deposit: the lot itself requires none, but the user isn't allowed to bid
   * yet.
   */
  const mayNeedAuctionDeposit = computed(
    () => lot.value.updatedAt > 0 && getPhase() !== 'ended' && !lot.value.deposit && !lot.value.mayBid,
  )
  watch(mayNeedAuctionDeposit, (mayNeed) => mayNeed && void auction.reload())
  /**
   * Whether the lot page offers to pay the deposit for the whole auction, because the user came from the auction's page
   * and has not paid this deposit.
   */
  let offersAuctionDeposit = false
  onLoad((query = {}) => {
    offersAuctionDeposit = query.from === 'deposit' && query.haspaydeposit === '2'
  })
  function openDepositChoice() {
    bidding.isDepositChoiceOpen = true
    void auction.reload()
  }
  function openDepositSheet() {
    if (offersAuctionDeposit || !lot.value.deposit) openDepositChoice()
    else bidding.isDepositSheetOpen = true
  }

  function openBidSheet() {
    if (bidding.needsAuctionDeposit) return openDepositChoice()
    void requestReminderPermission(messageTemplates.outBid, messageTemplates.thePurchase)
    // the sheet starts with the amount on the bid button, even if the user has raised it before and closed the sheet
    lot.value = { ...lot.value, bidAmount: getMinimumBid(lot.value) }
    bidding.isBidSheetOpen = true
    feed.pollBids()
  }

  let resultTimer: ReturnType<typeof setTimeout>
  function showResult(dialog: 'isFailureShown' | 'isSuccessShown') {
    bidding.closeResult()
    bidding[dialog] = true
    clearTimeout(resultTimer)
    resultTimer = setTimeout(bidding.closeResult, RESULT_DIALOG_MS)
  }

  function showFailure(reason = '') {
    bidding.failureReason = reason
    showResult('isFailureShown')
  }

  let sentBidCount = 0
  let highestAcceptedAmount = 0
  function onBidAccepted(amount: number) {
    lot.value = applyAcceptedBid(lot.value, amount, session.user.userId ?? null)
    if (config.tracksBids)
      trackEvent('藏品相关', '拍品出价', 'Click', 'detailspage_offer_click', product.name)
    feed.pollBids()
    if (amount < highestAcceptedAmount) return
    highestAcceptedAmount = amount
    bidding.acceptedAmount = formatCents(amount)
    bidding.isBidSheetOpen = false
    showResult('isSuccessShown')
    void requestReminderPermission(messageTemplates.orderEnd_12H, messageTemplates.orderEnd_30M)
  }

  async function onBidRejected({ errno, errmsg }: ApiReply) {
    const refreshedDetails = reloadDetails()
    feed.pollBids()
    if (errno === NOT_SIGNED_IN) return isStillOnPage() && openPage('/pages/auth/login/login')
    if (errno === DEPOSIT_REQUIRED) {
      if (paidDeposits.has(product.id)) return showFailure(texts.depositUnconfirmed)
      lot.value = { ...lot.value, mayBid: false }
      openDepositSheet()
      // If the reloaded details allow the user to bid, the deposit was already paid. The deposit sheet then closes, and
      // the user sees why the server has rejected the bid.
      const mayBid = (await refreshedDetails)?.isDeposit
      if (mayBid && !paidDeposits.has(product.id) && !isPageClosed) showFailure(errmsg)
      return
    }
    // `showAlert` opens a dialog of the system, which would also cover another page that the user has opened
    if (errno === LOT_LIMIT_REACHED && config.explainsLotLimit)
      return isStillOnPage() && showAlert('', texts.lotLimitReached)
    showFailure(errmsg)
  }

  let isStillOnPage = trackCurrentPage()
  let isPageClosed = false
  onUnload(() => (isPageClosed = true))
  /** Resolves when the user closes the "not confirmed yet" dialog. The result of the bid must not be shown before. */
  let unconfirmedDialog: Promise<void> | undefined
  /** Sends a bid, and retries it if the server has not registered the deposit payment yet. */
  async function sendBid(amount: number) {
    const deadline = Date.now() + RESPONSE_TIMEOUT_MS - DEPOSIT_RETRY_MS
    for (;;) {
      const reply = await request(apiPath('AuctionHandsUp', product.id, amount), {}, 'POST')
      if (reply.errno !== DEPOSIT_REQUIRED || !paidDeposits.has(product.id) || Date.now() > deadline)
        return reply
      bidding.pendingText = texts.confirmingDeposit
      await wait(DEPOSIT_RETRY_MS)
    }
  }
  /**
   * Sends a bid and shows its result. If the reply is lost, the app checks whether the bid is in the lot's bid list.
   */
  async function placeBid(amount: number) {
    const bidNumber = ++sentBidCount
    // the bid is sent before anything else, because each check before the request would delay the bid
    const bidReply = sendBid(amount)
    const replyOrUndefined = bidReply.catch(() => undefined)
    const { userId } = session.user
    const isThisBid = (bid: BidRecord) => isBidBy(bid, userId) && bid.bidPrice === amount
    async function findBid() {
      const details = await reloadDetails()
      if (!details) throw 'the lot could not be loaded'
      const bids = details.auction_info!.bid_records.records ?? []
      // If the reply is lost, another bid of the same or a higher amount proves that this bid was not accepted and
      // won't be. If there is a reply, it already contains the reason for a rejection, and no proof is needed.
      const overtakingBid = (await replyOrUndefined)
        ? undefined
        : bids.find(({ bidPrice }) => bidPrice >= amount)
      return bids.find(isThisBid) ?? overtakingBid
    }
    const reply = await awaitOutcome(bidReply, findBid).catch(() => undefined)
    await unconfirmedDialog
    if (isPageClosed) return void reportLateReply()
    const isOvertaken = reply?.found && !isThisBid(reply.found)
    if (reply?.errno === 0 && !isOvertaken) onBidAccepted(amount)
    // after the user has sent another bid, the failure of this one no longer matters
    else if (bidNumber !== sentBidCount) return
    else if (reply) void onBidRejected(reply)
    else showFailure(texts.bidNotSent)
  }

  const payment = usePayment()
  const lotDepositFlow: Omit<PaymentFlow, 'displayedPrice'> = {
    kind: lotDepositPaymentKind,
    async fetchPrice() {
      if (!(await reloadDetails())) throw 'the deposit could not be loaded'
      return getPhase() === 'ended' ? undefined : lot.value.deposit
    },
    loadingText: config.preparingPaymentText,
    onPaid() {
      paidDeposits.add(product.id)
      lot.value = { ...lot.value, mayBid: true }
      bidding.closeDepositSheets()
      void requestReminderPermission(messageTemplates.depositReturn)
    },
    // after a failed payment, the deposit sheet stays open, so that the user can try again
    onFailed: () => undefined,
  }

  const bidding = shallowReactive({
    /** Whether the user is choosing between the deposit for this lot and the deposit for the lot's auction. */
    isDepositChoiceOpen: false,
    auction,
    get needsAuctionDeposit(): boolean {
      return mayNeedAuctionDeposit.value && auction.hasData
    },
    isDepositSheetOpen: false,
    isBidSheetOpen: false,
    paymentMethod: 'wx' as PaymentMethod,
    /** While the reply to a bid is pending, this text replaces the confirm button. */
    pendingText: '',

    isFailureShown: false,
    failureReason: '',
    isSuccessShown: false,
    acceptedAmount: '',

    async startDeposit() {
      if (getPhase() === 'ended' || !(await ensureVerified())) return
      if (getPhase() === 'before') void requestReminderPermission(messageTemplates.collectAction)
      if (lot.value.mayBid) openBidSheet()
      else openDepositSheet()
    },
    async startBidding() {
      if (getPhase() !== 'ended' && (await ensureVerified())) openBidSheet()
    },
    chooseLotDeposit() {
      bidding.isDepositChoiceOpen = false
      bidding.isDepositSheetOpen = true
    },
    closeDepositSheets() {
      bidding.isDepositChoiceOpen = bidding.isDepositSheetOpen = false
    },
    chooseAuctionDeposit({ id }: { id: number }) {
      bidding.isDepositChoiceOpen = false
      openPage(getAuctionPagePath(getMall()), { id, from: 'auctionNavigate' })
    },
    /**
     * Keeps the deposit sheet open during a payment. Otherwise, the payment app could open after the sheet was closed.
     */
    closeSheets() {
      if (!payment.isBusy) bidding.isDepositSheetOpen = false
      bidding.isBidSheetOpen = false
    },

    payDeposit() {
      const tapKey = `${config.path} deposit`
      if (getPhase() === 'ended' || lot.value.mayBid || payment.isBusy || !acceptTap(tapKey)) return
      const method = config.canChoosePaymentMethod ? bidding.paymentMethod : undefined
      return payment
        .pay({ ...lotDepositFlow, displayedPrice: lot.value.deposit, method }, product.id)
        .finally(() => resetTapThrottle(tapKey))
    },

    raiseAmount() {
      lot.value = { ...lot.value, bidAmount: getRaisedBidAmount(lot.value) }
    },
    lowerAmount() {
      lot.value = { ...lot.value, bidAmount: getLoweredBidAmount(lot.value, config.minimumBidMargin) }
    },

    async confirmBid() {
      const amount = lot.value.bidAmount
      if (!amount || bidding.pendingText || getPhase() !== 'running') return
      const lastMessage = uni.getStorageSync('objData') as { data?: BidRecord } | ''
      const { userId } = session.user
      // Either the last socket message or the state of the lot may be stale. The user therefore only counts as the
      // highest bidder if the two agree. While the phone is offline, both may be stale, so the bid is sent and the
      // server decides.
      if (
        !feed.isOffline.value &&
        isBidBy(lastMessage ? lastMessage.data : undefined, userId) &&
        lot.value.highestBidderId === userId
      )
        return showAlert('', texts.alreadyHighest)
      if (feed.getAmountAge() < READING_TIME_MS) return showFailure()
      if (!acceptTap(`${config.path} bid`, 2000)) return

      bidding.pendingText = texts.placingBid
      isStillOnPage = trackCurrentPage()
      const hasResult = await Promise.race([placeBid(amount).then(() => true), wait(RESPONSE_TIMEOUT_MS)])
      bidding.pendingText = ''
      if (!hasResult && isStillOnPage()) unconfirmedDialog = showAlert('', texts.bidUnconfirmed)
    },

    closeResult() {
      bidding.isFailureShown = bidding.isSuccessShown = false
    },
  })
  watch(
    () => lot.value.mayBid,
    (mayBid) => mayBid && bidding.closeDepositSheets(),
  )
  watch(
    () => bidding.isBidSheetOpen,
    (isOpen) => (feed.isUserBidding.value = isOpen),
    { flush: 'sync' },
  )
  return bidding
}
