import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { useClock } from '@/app/clock'
import { globalData } from '@/app/globalData'
import { useSubmit } from '@/app/submit'
import { awaitOutcome } from '@/app/sendOnce'
import { wait } from '@/utils/poll'
import { paidDeposits } from '@/domain/lot/paidDeposits'
import { auctionTexts } from '@/domain/lot/texts'
import { showApiError } from '@/domain/account/requireSignIn'
import { usePayment } from '@/domain/payment/pay'
import { allowReminders } from '@/platform/subscription'
import { apiPath, apiTable } from '@/utils/apiTable'
import { showToast, showPaidToast } from '@/utils/feedback'
import { withTimeout } from '@/utils/timeouts'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, errorMessageOf, request } from '@/utils/request'
import { session } from '@/utils/session'
import { monotonicNow, phaseOf, toMs } from '@/utils/time'
import { offersOf, typedBid } from './offers'
import type { AuctionRow, AuctionState, CardAuction } from './records'

const DEPOSIT_PAID = 906
const EVERY = 1500
/** Amounts that have changed under the finger have not been read yet. */
const READING = 500
const CHANGED = '当前出价已更新，请重新出价'

export interface CardLot {
  auction: CardAuction
  goods: AuctionRow['goods']
}

interface Options {
  /** Everybody comes here: a deposit is asked for, and the first bid can be the starting price. */
  isMarket?: boolean
  placed?: () => void
}

const askState = (id: number) =>
  withTimeout(request(apiTable.nftAuctionDetail, { auctionId: id })).catch(() => undefined)

const isLedByUser = ({ info }: AuctionState) => isSameId(info?.bidUserId, session.user.userId)

/** Bidding for cards, from the button of an auction to a deposit that is paid and a bid that is placed. */
export function useCardBidding({ isMarket = false, placed }: Options) {
  const texts = auctionTexts()
  const clock = useClock()
  const submit = useSubmit()
  const sending = useSubmit()
  const payment = usePayment()

  let changed = -Infinity
  function take(state: AuctionState) {
    const before = bidding.offers
    Object.assign(bidding, { state, isOffline: false })
    if (bidding.isBidding && before[0] !== bidding.offers[0]) changed = monotonicNow()
  }

  /** Only the newest round goes on. */
  let round = 0
  async function follow() {
    const mine = ++round
    const { id } = bidding.lot!.auction
    while (mine === round) {
      const asked = monotonicNow()
      const reply = await askState(id)
      if (mine !== round) return
      const isKnown = reply?.errno === 0
      if (isKnown) take(reply.data)
      else bidding.isOffline = true
      if (isKnown) bidding.isBidding = true
      else if (!bidding.isBidding) return showApiError(reply)
      await wait(Math.max(0, EVERY - (monotonicNow() - asked)))
    }
  }
  onHide(() => void round++)
  onUnload(() => void round++)
  onShow(() => bidding.isBidding && void follow())

  /** The newest bid: nobody wants to hear of the failure of an older one. */
  let last: object | undefined
  async function place(id: number, amount: number) {
    const mine = (last = {})
    let isOutbid = false
    const reply = await awaitOutcome(request(apiPath('nftUpMoney', id, amount), {}, 'POST'), async () => {
      const { info } = await dataOrThrow(request(apiTable.nftAuctionDetail, { auctionId: id }))
      const isMine = isSameId(info?.bidUserId, session.user.userId)
      isOutbid = !isMine && (info?.bidPrice ?? 0) >= amount
      return (isMine && info?.bidPrice === amount) || undefined
    }).catch(() => undefined)
    const isShown = bidding.isBidding && bidding.lot?.auction.id === id
    if (reply?.errno === 0) {
      showToast('出价成功')
      if (isShown) bidding.close()
      return placed?.()
    }
    if (mine !== last) return
    // with a higher one there nobody knows whether this one ever was
    showToast(reply ? errorMessageOf(reply) : isOutbid ? CHANGED : texts.bidNotSent)
    // with the price as it stands now
    if (isShown) void follow()
  }

  /** Somebody can have been faster than the last look. */
  async function tellLead() {
    const { id } = bidding.lot!.auction
    const reply = await askState(id)
    if (reply?.errno !== 0) return showApiError(reply)
    if (bidding.lot?.auction.id === id) take(reply.data)
    showToast(isLedByUser(reply.data) ? '您已是出价最高者' : CHANGED)
  }

  const bidding = shallowReactive({
    lot: undefined as CardLot | undefined,
    state: { count: 0 } as AuctionState,
    isPayingDeposit: false,
    isBidding: false,
    isOffline: false,
    /** Of the two offers, or 2 for the typed amount. */
    chosen: 0,
    typed: '',

    /** Stands in place of the button while a bid is on its way. */
    get sending(): string {
      return sending.busy ? texts.placingBid : ''
    },
    get offers(): [number, number] {
      return bidding.lot ? offersOf(bidding.lot.auction, bidding.state, isMarket) : [0, 0]
    },
    /** Why nobody can bid now. */
    get closed(): string {
      if (!bidding.lot) return ''
      const { startTime, endTime } = bidding.lot.auction
      const phase = phaseOf({ start: toMs(startTime), end: toMs(endTime) }, clock.now.value)
      return { before: '未开始', running: '', ended: '已结束' }[phase]
    },

    open: (lot: CardLot) =>
      submit.run(async () => {
        round++
        // what was chosen for another lot is no offer for this one
        Object.assign(bidding, { lot, state: { count: 0 }, chosen: 0, typed: '' })
        const { id, deposit } = lot.auction
        if (isMarket && deposit && !paidDeposits.has(`card ${id}`)) {
          const reply = await request(apiPath('depositPay', id), {}, 'POST')
          if (reply.errno === 0) return void (bidding.isPayingDeposit = true)
          if (reply.errno !== DEPOSIT_PAID) return showApiError(reply)
        }
        void follow()
      }),
    choose(place: number) {
      bidding.chosen = place
    },
    /** Whoever types an amount means it, however the field was reached. */
    type(text: string) {
      Object.assign(bidding, { typed: text, chosen: 2 })
    },
    close() {
      round++
      bidding.isBidding = false
    },
    closeDeposit() {
      if (!payment.busy) bidding.isPayingDeposit = false
    },

    payDeposit() {
      const { id, deposit } = bidding.lot!.auction
      const isOver = () => (bidding.isPayingDeposit = false)
      return payment.pay(
        {
          kind: 'cardDeposit',
          // no auction changes its deposit
          displayedPrice: deposit,
          fetchPrice: async () => deposit,
          onPaid() {
            paidDeposits.add(`card ${id}`)
            showPaidToast()
            isOver()
          },
          onFailed() {
            showToast('支付失败')
            isOver()
          },
          onPrepayFailed(_, reply) {
            showToast(errorMessageOf(reply))
            if (reply?.errno === DEPOSIT_PAID) isOver()
          },
        },
        id,
      )
    },

    bid() {
      if (bidding.closed || bidding.sending) return
      void allowReminders(globalData.tmplIds.outBid, globalData.tmplIds.thePurchase)
      const { offers, chosen, typed } = bidding
      if (isLedByUser(bidding.state)) return sending.run(tellLead, { again: true })
      const amount = chosen === 2 ? typedBid(typed, offers[0]) : offers[chosen]
      if (typeof amount === 'string') return showToast(amount)
      if (monotonicNow() - changed < READING) return showToast(CHANGED)
      const { id } = bidding.lot!.auction
      return sending.run(() => place(id, amount), { again: true })
    },
  })
  return bidding
}

export type CardBidding = ReturnType<typeof useCardBidding>
