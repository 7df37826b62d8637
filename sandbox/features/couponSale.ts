import { Mall } from '@/domain/product/records'
import { REJECTED, defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { coupons, toTermsRow, type CouponTerms } from './coupon'
import { toFen, toYuan } from './products'
import { definePayable } from './order'
import { couponsOnOffer } from './storefront'

/** A coupon that users can buy. */
interface Offer {
  id: number
  /** Unit price in fen. */
  price: number
  terms: CouponTerms
}

const offers = createState((): Offer[] => [
  {
    id: 1,
    price: toFen(9.9),
    terms: { name: '全场满 200 减 30', reduction: toFen(30), min: toFen(200), tradingType: 5 },
  },
  { id: 2, price: toFen(19.9), terms: { name: '文创八五折券', discount: 0.85, tradingType: Mall.cultural } },
  {
    id: 3,
    price: toFen(128),
    terms: {
      name: '古今艺术品满 5000 减 600',
      reduction: toFen(600),
      min: toFen(5000),
      tradingType: Mall.main,
      useNumber: true,
    },
  },
  {
    id: 4,
    price: toFen(0.1),
    terms: {
      name: '现代艺术 20 元无门槛券',
      reduction: toFen(20),
      tradingType: Mall.modern,
      useNumber: true,
    },
  },
])

interface Purchase {
  id: number
  userId: number
  offer: Offer
  /** How many coupons the user buys. */
  number: number
  payTime?: number
}

/** Newest first. At the start, these are the purchases of the demo coupons that are marked as bought. */
const purchases = createState((): Purchase[] =>
  coupons.value
    .filter((coupon) => coupon.type)
    .map(({ id, userId, number, startTime, ...terms }) => ({
      id,
      userId,
      offer: { id, price: toFen(12.9), terms },
      number,
      payTime: startTime,
    })),
)

/** Coupons that the home pages can offer for free. They are valid for `days` days. */
const freeCoupons: (CouponTerms & { days: number })[] = [
  { name: '雅集见面礼', reduction: toFen(20), min: toFen(100), tradingType: 5, days: 30 },
  { name: '初见九五折', discount: 0.95, tradingType: 5, days: 7 },
]

/** Adds bought coupons to the user's existing coupons of the same kind. */
function addToWallet({ userId, offer, number }: Purchase) {
  const couponId = userId * 100_000 + offer.id
  const ownedCoupon = coupons.value.find((coupon) => coupon.id === couponId)
  if (ownedCoupon) ownedCoupon.number += number
  else coupons.value.push({ ...offer.terms, id: couponId, userId, number, type: true, startTime: now() })
}

definePayable('couponOrderId', (id, user) => {
  const purchase = purchases.value.find((purchase) => purchase.id === id && purchase.userId === user.id)
  if (!purchase) return undefined
  const { offer, number } = purchase
  return {
    title: `${offer.terms.name} × ${number}`,
    amount: purchase.payTime ? 0 : offer.price * number,
    settle() {
      if (purchase.payTime) return false
      purchase.payTime = now()
      addToWallet(purchase)
    },
  }
})

defineEndpoints({
  'coupon/saleList': ({ input }) =>
    paginate(offers.value, input).rows.map(({ id, price, terms }) => ({
      id,
      ...toTermsRow(terms),
      price: toYuan(price),
    })),
  'coupon/buy': requireUser(({ input, user }) => {
    const offer = offers.value.find(({ id }) => id === Number(input.couponId))
    const quantity = Number(input.number)
    if (!offer || !Number.isInteger(quantity) || quantity < 1) return reject(REJECTED, '优惠券已售罄')
    const purchaseId = nextId()
    purchases.value.unshift({ id: purchaseId, userId: user.id, offer, number: quantity })
    return purchaseId
  }),
  'coupon/receiveAll': requireUser(({ user }) => {
    if (!couponsOnOffer.value.length) return reject(REJECTED, '优惠券已领完')
    for (const { days, ...terms } of freeCoupons) {
      const endTime = now() + days * DAY
      coupons.value.push({
        ...terms,
        id: nextId(),
        userId: user.id,
        number: 1,
        type: false,
        startTime: now(),
        endTime,
      })
    }
    couponsOnOffer.value = []
  }),
  'coupon/buyList': requireUser(({ input, user }) => {
    const paidPurchases = purchases.value.flatMap(({ userId, offer, number, payTime }) =>
      payTime && userId === user.id
        ? [
            {
              name: offer.terms.name,
              number,
              payTime: formatServerTime(payTime),
              price: toYuan(offer.price * number),
            },
          ]
        : [],
    )
    return paginate(paidPurchases, input).rows
  }),
})

defineControls({
  /** `price` is in yuan. */
  setCouponPrice: ({ id, price }) =>
    void (offers.value.find((offer) => offer.id === Number(id))!.price = toFen(Number(price))),
  /** Includes unpaid purchases, but not those of the demo coupons, which are no longer on sale. */
  listCouponPurchases: () => purchases.value.filter(({ offer }) => offers.value.includes(offer)),
  /** Offers free coupons on the home pages until a user accepts them. */
  offerCoupons: () => {
    couponsOnOffer.value = freeCoupons.map(({ days, ...terms }, index) => ({
      id: index + 1,
      ...toTermsRow(terms),
      days,
    }))
  },
})
