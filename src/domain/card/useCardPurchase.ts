import { shallowReactive } from 'vue'
import { isForGuests } from '@/domain/checkout/calls'
import { usePayment, type PaymentFlow } from '@/domain/payment/pay'
import { showFailure } from '@/domain/payment/showFailure'
import { apiTable } from '@/utils/apiTable'
import { showToast, showPaidToast } from '@/utils/feedback'
import { isSameId } from '@/utils/ids'
import { dataOrThrow, request, type ApiReply } from '@/utils/request'
import { backName, type CardBack } from './backs'
import { boxTotal, buyerFee, MAX_CARDS_PER_PURCHASE, resaleTotal } from './listing'
import type { CardBox, CardListing } from './records'

export interface CardOffer {
  name: string
  pic: string
  /** What is on the back. */
  type: string
  back?: CardBack
  price: number
  /** How many are left. */
  number: number
  goodsId: number
  /** One of them: a box of the platform, or a collector's listing. */
  productId?: number
  listingId?: number
}

const HIDDEN = '艺术品藏卡'

export const boxOffer = (box: CardBox): CardOffer => ({
  name: box.name ?? '',
  pic: box.picUrl,
  type: HIDDEN,
  price: box.retailPrice ?? 0,
  number: box.qvrGoodsProducts?.[0]?.number ?? 0,
  goodsId: box.id,
  productId: box.productId,
})

export const listingOffer = ({ id, type, name, pic, price, number, goodsId }: CardListing): CardOffer => ({
  name: name ?? '',
  pic,
  type: backName(type) || HIDDEN,
  back: type,
  price: price ?? 0,
  number: number ?? 0,
  goodsId,
  listingId: id,
})

/** An offer as it stands now; nothing once it is gone. */
async function offerNow({ listingId, productId }: CardOffer): Promise<CardOffer | undefined> {
  const all = { page: 1, limit: 10_000 }
  if (listingId) {
    const listings = (await dataOrThrow(request(apiTable.publicSale, all))) ?? []
    return listings.map(listingOffer).find((one) => isSameId(one.listingId, listingId))
  }
  const boxes = (await dataOrThrow(request(apiTable.getNFTList, all))) ?? []
  return boxes.map(boxOffer).find((one) => isSameId(one.productId, productId))
}

type Wish = { couponUser: 0 | 1; number: number; productId?: number } | { id: number; number: 1 }

interface Options {
  /** The user came by an invitation; nothing while the server has not said so. */
  isGuest?: () => boolean | undefined
  paid(offer: CardOffer): void | (() => void)
  /** Hears when it came to nothing. */
  failed?(): void
}

/** Buying boxes of the platform in any number, or one card from a collector: the sheet's state and the payment. */
export function useCardPurchase({ isGuest = () => false, paid, failed }: Options) {
  const payment = usePayment()

  const flow = (offer: CardOffer): PaymentFlow<Wish> => ({
    kind: 'card',
    displayedPrice: purchase.total,
    // a box is paid by its id alone
    extraParams: offer.listingId ? undefined : { payType: undefined },
    async fetchPrice() {
      const now = await offerNow(offer)
      if (purchase.offer === offer) Object.assign(purchase, now ? { offer: now } : { isOpen: false })
      return now && totalOf(now)
    },
    order: (wish) => request(offer.listingId ? apiTable.resaleBuy : apiTable.getBoxId, wish, 'POST'),
    onPaid() {
      showPaidToast()
      purchase.isOpen = false
      return paid(offer)
    },
    onFailed() {
      showToast('支付失败')
      failed?.()
    },
    onOrderFailed: (reply) => lost(reply),
    onPrepayFailed: (_, reply) => lost(reply),
  })

  /** Others may have been faster: what is on screen is loaded anew. */
  function lost(reply?: ApiReply) {
    showFailure('预支付失败', reply)
    failed?.()
  }

  const totalOf = ({ price, listingId }: CardOffer) =>
    listingId ? resaleTotal(price) : boxTotal(price, purchase.count, !!purchase.isGuestPrice)

  const purchase = shallowReactive({
    isOpen: false,
    offer: undefined as CardOffer | undefined,
    count: 1,
    /** Invited guests pay less for this one; nothing while the server has not said so. */
    isGuestOffer: false as boolean | undefined,

    get isGuestPrice(): boolean | undefined {
      const parts = [purchase.isGuestOffer, isGuest()]
      return parts.includes(false) ? false : parts.includes(undefined) ? undefined : true
    },
    get fee(): number {
      return buyerFee(purchase.offer?.price ?? 0)
    },
    get total(): number {
      return purchase.offer ? totalOf(purchase.offer) : 0
    },
    /** Also until a guest sees the guest price. */
    get busy(): boolean {
      return payment.busy || purchase.isGuestPrice === undefined
    },

    async open(offer: CardOffer) {
      if (payment.busy) return
      Object.assign(purchase, {
        isOpen: true,
        offer,
        count: 1,
        isGuestOffer: offer.listingId ? false : undefined,
      })
      if (offer.listingId) return
      const isOffered = (await isForGuests([offer.goodsId])) ?? false
      if (purchase.offer === offer) purchase.isGuestOffer = isOffered
    },
    /** Stays open while it is being paid, so that no payment comes up for a closed sheet. */
    close() {
      if (!payment.busy) purchase.isOpen = false
    },
    setCount(count: number) {
      if (!payment.busy) purchase.count = count
    },
    pay() {
      if (purchase.busy) return
      const { listingId, productId } = purchase.offer!
      if (!listingId && purchase.total > MAX_CARDS_PER_PURCHASE)
        return showToast('单笔支付金额超过30,000元，建议分批次购买')
      const couponUser = purchase.isGuestPrice ? 1 : 0
      const wish: Wish = listingId
        ? { id: listingId, number: 1 }
        : { couponUser, number: purchase.count, productId }
      return payment.pay(flow(purchase.offer!), wish)
    },
  })
  return purchase
}
