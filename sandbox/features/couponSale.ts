import { Mall } from '@/domain/product/records'
import { defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { coupons, termsRow, type CouponTerms } from './coupon'
import { fen, yuan } from './products'
import { payable } from './order'
import { couponsOnOffer } from './storefront'

interface Offer {
  id: number
  /** Fen for one. */
  price: number
  terms: CouponTerms
}

const offers = createState((): Offer[] => [
  {
    id: 1,
    price: fen(9.9),
    terms: { name: '全场满 200 减 30', reduction: fen(30), min: fen(200), tradingType: 5 },
  },
  { id: 2, price: fen(19.9), terms: { name: '文创八五折券', discount: 0.85, tradingType: Mall.cultural } },
  {
    id: 3,
    price: fen(128),
    terms: {
      name: '古今艺术品满 5000 减 600',
      reduction: fen(600),
      min: fen(5000),
      tradingType: Mall.main,
      useNumber: true,
    },
  },
  {
    id: 4,
    price: fen(0.1),
    terms: { name: '现代艺术 20 元无门槛券', reduction: fen(20), tradingType: Mall.modern, useNumber: true },
  },
])

interface Purchase {
  id: number
  userId: number
  offer: Offer
  number: number
  payTime?: number
}

const purchases = createState((): Purchase[] => [])

/** For everybody who takes them, good for so many days. */
const gifts: (CouponTerms & { days: number })[] = [
  { name: '雅集见面礼', reduction: fen(20), min: fen(100), tradingType: 5, days: 30 },
  { name: '初见九五折', discount: 0.95, tradingType: 5, days: 7 },
]

/** Puts what is bought to the same coupons that the user bought before. */
function handOver({ userId, offer, number }: Purchase) {
  const id = userId * 100_000 + offer.id
  const owned = coupons.value.find((coupon) => coupon.id === id)
  if (owned) owned.number += number
  else coupons.value.push({ ...offer.terms, id, userId, number, type: true, startTime: now() })
}

payable('couponOrderId', (id, user) => {
  const purchase = purchases.value.find((one) => one.id === id && one.userId === user.id)
  if (!purchase) return undefined
  const { offer, number } = purchase
  return {
    title: `${offer.terms.name} × ${number}`,
    amount: purchase.payTime ? 0 : offer.price * number,
    settle() {
      if (purchase.payTime) return false
      purchase.payTime = now()
      handOver(purchase)
    },
  }
})

defineEndpoints({
  'coupon/saleList': ({ input }) =>
    paginate(offers.value, input).rows.map(({ id, price, terms }) => ({
      id,
      ...termsRow(terms),
      price: yuan(price),
    })),
  'coupon/buy': requireUser(({ input, user }) => {
    const offer = offers.value.find(({ id }) => id === Number(input.couponId))
    const number = Number(input.number)
    if (!offer || !Number.isInteger(number) || number < 1) return reject(700, '优惠券已售罄')
    const id = nextId()
    purchases.value.unshift({ id, userId: user.id, offer, number })
    return id
  }),
  'coupon/receiveAll': requireUser(({ user }) => {
    if (!couponsOnOffer.value.length) return reject(700, '优惠券已领完')
    for (const { days, ...terms } of gifts) {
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
    const paid = purchases.value.flatMap(({ userId, offer, number, payTime }) =>
      payTime && userId === user.id
        ? [
            {
              name: offer.terms.name,
              number,
              payTime: formatServerTime(payTime),
              price: yuan(offer.price * number),
            },
          ]
        : [],
    )
    return paginate(paid, input).rows
  }),
})

defineControls({
  /** Asks another price for the coupons of an offer: {id, price} in yuan. */
  couponOffer: ({ id, price }) =>
    void (offers.value.find((offer) => offer.id === Number(id))!.price = fen(Number(price))),
  /** All coupon purchases, paid or not. */
  couponPurchases: () => purchases.value,
  /** The homes offer coupons until somebody takes them. */
  offerCoupons: () => {
    couponsOnOffer.value = gifts.map(({ days, ...terms }, place) => ({
      id: place + 1,
      ...termsRow(terms),
      days,
    }))
  },
})
