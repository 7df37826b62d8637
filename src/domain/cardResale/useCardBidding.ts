import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { useClock } from '@/app/clock'
import { globalData } from '@/app/globalData'
import { useSubmit, withSlowNotice } from '@/app/submit'
import { awaitOutcome } from '@/app/sendOnce'
import { wait } from '@/utils/poll'
import { paidDeposits } from '@/domain/payment/paidDeposits'
import { getAuctionTexts } from '@/domain/lot/texts'
import { showApiError } from '@/domain/account/requireSignIn'
import { usePayment } from '@/domain/payment/pay'
import { requestReminderPermission } from '@/platform/subscription'
import { apiPath, apiTable } from '@/utils/apiTable'
import { showToast, showPaidToast } from '@/utils/feedback'
import { withTimeout } from '@/utils/timeouts'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, getErrorMessage, request, toErrorReply } from '@/utils/request'
import { session } from '@/utils/session'
import { monotonicNow, getPhase, toMs } from '@/utils/time'
import { suggestBids, parseBid } from './bidOptions'
import { cardDepositPaymentKind, DEPOSIT_PAID } from './payments'
import type { CardAuctionListing, BidState, CardAuction } from './records'

const POLL_INTERVAL_MS = 1500
/**
 * No bid is sent if the suggested bids changed less than this time ago, because the user cannot have read the new
 * amounts yet.
 */
const READING_TIME_MS = 500
const PRICE_CHANGED_MESSAGE = '当前出价已更新，请重新出价'

export interface CardLot {
  auction: CardAuction
  /** The box that the card came from. */
  product: CardAuctionListing['goods']
}

interface CardBiddingOptions {
  /**
   * Whether the page is the public market, where new bidders pay a deposit and the first bid may equal the starting
   * price. Otherwise, the page lists auctions that the user has already joined.
   */
  isMarketPage?: boolean
  onBidAccepted?: () => void
}

const requestBidState = (id: number) =>
  withTimeout(request(apiTable.nftAuctionDetail, { auctionId: id })).catch(toErrorReply)

const isUserHighestBidder = ({ info }: BidState) => isSameId(info?.bidUserId, session.user.userId)

/** Lets the user pay the deposit and place bids. While the bid sheet is open, the bids of other users are polled. */
export function useCardBidding({ isMarketPage = false, onBidAccepted }: CardBiddingOptions) {
  const texts = getAuctionTexts()
  const clock = useClock()
  const bidSubmission = useSubmit()
  const payment = usePayment()

  /** When the suggested bids last changed while the user could see them. */
  let suggestedBidsChangedAt = -Infinity
  function applyBidState(bidState: BidState) {
    const previousBids = bidding.suggestedBids
    Object.assign(bidding, { bidState, isOffline: false })
    if (bidding.isBidSheetOpen && previousBids[0] !== bidding.suggestedBids[0])
      suggestedBidsChangedAt = monotonicNow()
  }

  /** Each polling loop has an id. It stops when this variable contains another one. */
  let latestPollId = 0
  async function pollBids() {
    const pollId = ++latestPollId
    const { id } = bidding.lot!.auction
    while (pollId === latestPollId) {
      const requestedAt = monotonicNow()
      const reply = await requestBidState(id)
      if (pollId !== latestPollId) return
      if (reply?.errno === 0) applyBidState(reply.data)
      else bidding.isOffline = true
      await wait(Math.max(0, POLL_INTERVAL_MS - (monotonicNow() - requestedAt)))
    }
  }
  /** Also cancels the opening of a sheet. */
  function stopPolling() {
    latestPollId++
    bidding.openingId = 0
  }
  onHide(stopPolling)
  onUnload(stopPolling)
  onShow(() => bidding.isBidSheetOpen && void pollBids())

  /** An empty object that identifies the latest bid, so that errors of earlier bids are not shown to the user. */
  let latestBidToken: object | undefined
  async function placeBid(id: number, amount: number) {
    const bidToken = (latestBidToken = {})
    let isOutbid = false
    const reply = await awaitOutcome(request(apiPath('nftUpMoney', id, amount), {}, 'POST'), async () => {
      const { info } = await dataOrThrow(request(apiTable.nftAuctionDetail, { auctionId: id }))
      const isOwnBid = isSameId(info?.bidUserId, session.user.userId)
      isOutbid = !isOwnBid && (info?.bidPrice ?? 0) >= amount
      return (isOwnBid && info?.bidPrice === amount) || undefined
    }).catch(() => undefined)
    const isSheetOfThisLotOpen = bidding.isBidSheetOpen && bidding.lot?.auction.id === id
    if (reply?.errno === 0) {
      showToast('出价成功')
      if (isSheetOfThisLotOpen) bidding.close()
      return onBidAccepted?.()
    }
    if (bidToken !== latestBidToken) return
    // If there was no reply, and another user has bid at least as much, the server may have accepted this bid before the
    // other one. The message therefore only says that the price has changed, not that the bid has failed.
    showToast(reply ? getErrorMessage(reply) : isOutbid ? PRICE_CHANGED_MESSAGE : texts.bidNotSent)
    // restarts the polling, which updates the price on screen immediately
    if (isSheetOfThisLotOpen) void pollBids()
  }

  /**
   * Called if the user bids although the bids on screen show them as the highest bidder. Reloads the bids, because
   * another user may have placed a higher one.
   */
  async function checkHighestBidder() {
    const { id } = bidding.lot!.auction
    const reply = await requestBidState(id)
    if (reply?.errno !== 0) return showApiError(reply)
    if (bidding.lot?.auction.id === id) applyBidState(reply.data)
    showToast(isUserHighestBidder(reply.data) ? '您已是出价最高者' : PRICE_CHANGED_MESSAGE)
  }

  const bidding = shallowReactive({
    lot: undefined as CardLot | undefined,
    /** Id of the auction whose bid button the user has tapped, until the server replies; otherwise 0. */
    openingId: 0,
    bidState: { count: 0 } as BidState,
    isDepositSheetOpen: false,
    isBidSheetOpen: false,
    isOffline: false,
    /** The chosen amount: 0 and 1 are the suggested bids, 2 is the typed amount. */
    chosenOption: 0,
    typedAmount: '',

    /** Text of the bid button while a bid is being sent; otherwise empty. */
    get sendingText(): string {
      return bidSubmission.isBusy ? texts.placingBid : ''
    },
    get suggestedBids(): [number, number] {
      return bidding.lot ? suggestBids(bidding.lot.auction, bidding.bidState, isMarketPage) : [0, 0]
    },
    /** Text that explains why bidding is not possible now; empty if it is possible. */
    get closedReason(): string {
      if (!bidding.lot) return ''
      const { startTime, endTime } = bidding.lot.auction
      const phase = getPhase({ start: toMs(startTime), end: toMs(endTime) }, clock.now.value)
      return { before: '未开始', running: '', ended: '已结束' }[phase]
    },

    /** Opens the deposit or bid sheet. If the user taps another card before the server replies, only that one opens. */
    async open(lot: CardLot) {
      const { id, deposit } = lot.auction
      if (bidding.openingId === id) return
      const pollId = ++latestPollId
      const isAwaited = () => pollId === latestPollId
      Object.assign(bidding, {
        lot,
        openingId: id,
        isDepositSheetOpen: false,
        isBidSheetOpen: false,
        // resets the choice, because the user may have chosen an amount for another card
        bidState: { count: 0 },
        chosenOption: 0,
        typedAmount: '',
      })
      if (isMarketPage && deposit && !paidDeposits.has(`card ${id}`)) {
        const sentRequest = request(apiPath('depositPay', id), {}, 'POST')
        const reply = await withSlowNotice(sentRequest, isAwaited).catch(toErrorReply)
        if (!isAwaited()) return
        if (reply?.errno !== DEPOSIT_PAID) {
          bidding.openingId = 0
          return reply?.errno === 0 ? void (bidding.isDepositSheetOpen = true) : showApiError(reply)
        }
      }
      const sentRequest = request(apiTable.nftAuctionDetail, { auctionId: id })
      const reply = await withSlowNotice(sentRequest, isAwaited).catch(toErrorReply)
      if (!isAwaited()) return
      bidding.openingId = 0
      if (reply?.errno !== 0) return showApiError(reply)
      applyBidState(reply.data)
      bidding.isBidSheetOpen = true
      void pollBids()
    },
    chooseOption(option: number) {
      bidding.chosenOption = option
    },
    /** Stores the typed amount and chooses it as the bid, because users can type without tapping the option first. */
    setTypedAmount(text: string) {
      Object.assign(bidding, { typedAmount: text, chosenOption: 2 })
    },
    close() {
      stopPolling()
      bidding.isBidSheetOpen = false
    },
    closeDeposit() {
      if (!payment.isBusy) bidding.isDepositSheetOpen = false
    },

    payDeposit() {
      const { id, deposit } = bidding.lot!.auction
      const closeSheet = () => (bidding.isDepositSheetOpen = false)
      return payment.pay(
        {
          kind: cardDepositPaymentKind,
          // the deposit of an auction never changes
          displayedPrice: deposit,
          fetchPrice: async () => deposit,
          onPaid() {
            paidDeposits.add(`card ${id}`)
            showPaidToast()
            closeSheet()
          },
          onFailed() {
            showToast('支付失败')
            closeSheet()
          },
          onPrepayFailed(_, reply) {
            showToast(getErrorMessage(reply))
            if (reply?.errno === DEPOSIT_PAID) closeSheet()
          },
        },
        id,
      )
    },

    bid() {
      if (bidding.closedReason || bidding.sendingText) return
      void requestReminderPermission(
        globalData.messageTemplates.outBid,
        globalData.messageTemplates.thePurchase,
      )
      const { suggestedBids, chosenOption, typedAmount } = bidding
      if (isUserHighestBidder(bidding.bidState))
        return bidSubmission.run(checkHighestBidder, { isRepeatable: true })
      const amountOrError =
        chosenOption === 2 ? parseBid(typedAmount, suggestedBids[0]) : suggestedBids[chosenOption]
      if (typeof amountOrError === 'string') return showToast(amountOrError)
      if (monotonicNow() - suggestedBidsChangedAt < READING_TIME_MS) return showToast(PRICE_CHANGED_MESSAGE)
      const { id } = bidding.lot!.auction
      return bidSubmission.run(() => placeBid(id, amountOrError), { isRepeatable: true })
    },
  })
  return bidding
}

export type CardBidding = ReturnType<typeof useCardBidding>
