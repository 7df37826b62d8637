import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { checkInviteePrice, confirmRegularPrice } from '@/domain/referral/inviteePrice'
import { trackCurrentPage } from '@/app/currentPage'
import { localized } from '@/app/language'
import { createOrderKind } from '@/domain/payment/kinds'
import { usePayment, type PaymentFlow } from '@/domain/payment/pay'
import { showFailure } from '@/domain/payment/showFailure'
import { apiTable } from '@/utils/apiTable'
import { showToast, showPaidToast } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request, type ApiReply } from '@/utils/request'
import { session } from '@/utils/session'
import { getBackName, type CardBack } from './backs'
import { calculateBoxTotal, calculateBuyerFee, MAX_BOX_TOTAL, calculateResaleTotal } from './cardPrices'
import type { CardBox, CardListing } from './records'

/** A sealed box sold by the platform, or a card sold by a collector. */
export interface CardOffer {
  name: string
  pic: string
  /** Name of the card's back, or `UNKNOWN_BACK_TEXT`. */
  backText: string
  /** Missing for boxes, whose cards are not revealed yet. */
  back?: CardBack
  /** Price of one box or card in yuan. */
  price: number
  /** Number of boxes left, or of cards that the collector sells. */
  stock: number
  /** Id of the box, or of the box that the card came from. */
  goodsId: number
  /** Required to order a box. Missing for cards that are sold by collectors. */
  productId?: number
  /** Id of the listing of a card sold by a collector. */
  listingId?: number
}

const getCardsTitle = () => localized('我的藏卡', 'My cards')
// payment requests for boxes must not contain a `payType`
export const cardBoxPaymentKind = createOrderKind('card', getCardsTitle, 'boxRecordId', {})
export const listedCardPaymentKind = createOrderKind('card', getCardsTitle, 'boxRecordId')

const UNKNOWN_BACK_TEXT = '艺术品藏卡'

export const toBoxOffer = (box: CardBox): CardOffer => ({
  name: box.name ?? '',
  pic: box.picUrl,
  backText: UNKNOWN_BACK_TEXT,
  price: box.retailPrice ?? 0,
  stock: box.qvrGoodsProducts?.[0]?.number ?? 0,
  goodsId: box.id,
  productId: box.productId,
})

export const toListingOffer = ({ id, type, name, pic, price, number, goodsId }: CardListing): CardOffer => ({
  name: name ?? '',
  pic,
  backText: getBackName(type) || UNKNOWN_BACK_TEXT,
  back: type,
  price: price ?? 0,
  stock: number ?? 0,
  goodsId,
  listingId: id,
})

/** Loads the current price and stock of an offer; undefined if it is no longer available. */
async function refetchOffer({ listingId, productId }: CardOffer): Promise<CardOffer | undefined> {
  const allRowsQuery = { page: 1, limit: 10_000 }
  if (listingId) {
    const listings = (await dataOrThrow(request(apiTable.publicSale, allRowsQuery))) ?? []
    return listings.map(toListingOffer).find((offer) => isSameId(offer.listingId, listingId))
  }
  const boxes = (await dataOrThrow(request(apiTable.getNFTList, allRowsQuery))) ?? []
  return boxes.map(toBoxOffer).find((offer) => isSameId(offer.productId, productId))
}

/**
 * What the buyer orders: a number of boxes, or one card of a collector. For boxes, `couponUser` is 1 if the buyer pays
 * the reduced price for invitees. For a card, `id` is the id of its listing.
 */
type Selection = { couponUser: 0 | 1; number: number; productId?: number } | { id: number; number: 1 }

interface CardPurchaseOptions {
  /** Can return a function that opens the next page. */
  onPaid(offer: CardOffer): void | (() => void)
  onFailed?(): void
}

/**
 * State of the purchase sheet, in which the user pays for any number of boxes from the platform, or for a single card
 * from a collector.
 */
export function useCardPurchase({ onPaid, onFailed }: CardPurchaseOptions) {
  const payment = usePayment()

  const createFlow = (offer: CardOffer): PaymentFlow<Selection> => ({
    kind: offer.listingId ? listedCardPaymentKind : cardBoxPaymentKind,
    displayedPrice: purchase.total,
    async fetchPrice() {
      const currentOffer = await refetchOffer(offer)
      if (purchase.offer === offer)
        Object.assign(purchase, currentOffer ? { offer: currentOffer } : { isOpen: false })
      return currentOffer && calculateTotal(currentOffer)
    },
    placeOrder: (selection) =>
      request(offer.listingId ? apiTable.resaleBuy : apiTable.getBoxId, selection, 'POST'),
    onPaid(_, wasSettled) {
      if (!wasSettled) showPaidToast()
      purchase.isOpen = false
      return onPaid(offer)
    },
    onFailed() {
      showToast('支付失败')
      onFailed?.()
    },
    onOrderFailed: (reply) => onRejected(reply),
    onPrepayFailed: (_, reply) => onRejected(reply),
  })

  /**
   * Shows the error. The offer may have been sold to another buyer, so `onFailed` is called to let the page reload its
   * list.
   */
  function onRejected(reply?: ApiReply) {
    showFailure('预支付失败', reply)
    onFailed?.()
  }

  const calculateTotal = ({ price, listingId }: CardOffer) =>
    listingId
      ? calculateResaleTotal(price)
      : calculateBoxTotal(price, purchase.count, !!purchase.paysInviteePrice)

  /** Token of the session for which the invitee price was checked. */
  let checkedSessionToken: string | undefined
  async function updateInviteePrice() {
    const offer = purchase.offer!
    const isStillOnPage = trackCurrentPage()
    checkedSessionToken = session.token
    purchase.paysInviteePrice = offer.listingId ? false : undefined
    if (offer.listingId) return
    const paysInviteePrice = await checkInviteePrice(offer.goodsId)
    if (purchase.offer !== offer || !purchase.isOpen) return
    if (paysInviteePrice !== undefined || (isStillOnPage() && (await confirmRegularPrice())))
      purchase.paysInviteePrice = Boolean(paysInviteePrice)
    else purchase.isOpen = false
  }
  // the user may have signed in since the sheet was opened
  onShow(() => {
    if (purchase.isOpen && !payment.isBusy && checkedSessionToken !== session.token) void updateInviteePrice()
  })

  const purchase = shallowReactive({
    isOpen: false,
    offer: undefined as CardOffer | undefined,
    count: 1,
    /** Whether this user gets the cheaper price for invitees; undefined until the server has replied. */
    paysInviteePrice: false as boolean | undefined,

    get fee(): number {
      return calculateBuyerFee(purchase.offer?.price ?? 0)
    },
    get total(): number {
      return purchase.offer ? calculateTotal(purchase.offer) : 0
    },
    /**
     * Whether the user has to wait before paying: during a payment, and until it is known whether the invitee price
     * applies.
     */
    get isBusy(): boolean {
      return payment.isBusy || purchase.paysInviteePrice === undefined
    },

    async open(offer: CardOffer) {
      if (payment.isBusy) return
      Object.assign(purchase, { isOpen: true, offer, count: 1 })
      await updateInviteePrice()
    },
    /** Does nothing during a payment, so that the payment app cannot open after the sheet was closed. */
    close() {
      if (!payment.isBusy) purchase.isOpen = false
    },
    setCount(count: number) {
      if (!payment.isBusy) purchase.count = count
    },
    pay() {
      if (purchase.isBusy) return
      const { listingId, productId } = purchase.offer!
      if (!listingId && purchase.total > MAX_BOX_TOTAL)
        return showToast('单笔支付金额超过30,000元，建议分批次购买')
      const couponUser = purchase.paysInviteePrice ? 1 : 0
      const selection: Selection = listingId
        ? { id: listingId, number: 1 }
        : { couponUser, number: purchase.count, productId }
      return payment.pay(createFlow(purchase.offer!), selection)
    },
  })
  return purchase
}
