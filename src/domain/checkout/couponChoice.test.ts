import { expect, test } from 'vitest'
import {
  toCouponQuery,
  toCouponIds,
  getCouponState,
  getCouponListType,
  getShippingNotice,
  type CouponChoice,
} from './couponChoice'
import type { CheckoutReply, OrderGroup } from './records'

test.each<[title: string, choice: CouponChoice, couponQuery: string, ids: number[], state: string]>([
  ['shows coupons as unavailable while the server has not chosen any', 0, '0', [], 'unavailable'],
  ['shows coupons as unavailable if none matches the order', [0], '0', [], 'unavailable'],
  ['requests a price without coupons if the buyer has selected none', [], '-1', [], 'unavailable'],
  ['shows coupons as unused if the buyer has declined them', -1, '-1', [], 'unused'],
  ['submits the id of a chosen coupon', [5], '5', [5], 'used'],
  ['submits the ids of several chosen coupons', [5, 7], '5,7', [5, 7], 'used'],
])('%s', (_, choice, couponQuery, ids, state) => {
  expect([toCouponQuery(choice), toCouponIds(choice), getCouponState(choice)]).toEqual([
    couponQuery,
    ids,
    state,
  ])
})

const createGroups = (...groups: [number: number, freeShipping: boolean][][]) =>
  groups.map((lines) => ({
    cartList: lines.map(([number, freeShipping]) => ({ number, freeShipping })),
  })) as OrderGroup[]

test.each([
  [
    'lists coupons that are only valid for a single item if the order contains one item',
    createGroups([[1, true]]),
    2,
    0,
  ],
  ['shows that shipping is not included if no product ships for free', createGroups([[2, false]]), 3, 1],
  [
    'shows that only some products ship for free if one of two brands charges for shipping',
    createGroups([[1, false]], [[1, true]]),
    3,
    2,
  ],
  ['shows the notice "free shipping for some products" while the order is still empty', [], 3, 2],
])('%s', (_, brandCartgoods, listType, noticeType) => {
  expect(getCouponListType(brandCartgoods)).toBe(listType)
  expect(getShippingNotice({ isMultiOrderModel: 1, brandCartgoods } as unknown as CheckoutReply)).toBe(
    noticeType,
  )
})

test('shows that shipping is not included if the server has not grouped the products by brand', () => {
  expect(getShippingNotice({ isMultiOrderModel: 0 } as CheckoutReply)).toBe(1)
})
