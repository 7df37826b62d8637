import { expect, test } from 'vitest'
import {
  couponQuery,
  couponsToSend,
  couponState,
  onlyShoping,
  shippingNotice,
  type CouponChoice,
} from './choice'
import type { CheckoutReply, OrderGroup } from './records'

test.each<[name: string, choice: CouponChoice, query: string, sent: number[], state: string]>([
  ['not chosen yet', 0, '0', [], 'unavailable'],
  ['none fits', [0], '0', [], 'unavailable'],
  ['the selection came back empty', [], '-1', [], 'unavailable'],
  ['the user wants none', -1, '-1', [], 'unused'],
  ['one', [5], '5', [5], 'used'],
  ['several', [5, 7], '5,7', [5, 7], 'used'],
])('coupons: %s', (_, choice, query, sent, state) => {
  expect([couponQuery(choice), couponsToSend(choice), couponState(choice)]).toEqual([query, sent, state])
})

const groups = (...lines: [number: number, freeShipping: boolean][][]) =>
  lines.map((group) => ({
    cartList: group.map(([number, freeShipping]) => ({ number, freeShipping })),
  })) as OrderGroup[]

test.each([
  ['one piece', groups([[1, true]]), 2, 0],
  ['two of one', groups([[2, false]]), 3, 1],
  ['two brands', groups([[1, false]], [[1, true]]), 3, 2],
  ['nothing', [], 3, 2],
])('%s', (_, brandCartgoods, only, notice) => {
  expect(onlyShoping(brandCartgoods)).toBe(only)
  expect(shippingNotice({ isMultiOrderModel: 1, brandCartgoods } as unknown as CheckoutReply)).toBe(notice)
})

test('an order in one piece pays its postage on delivery', () => {
  expect(shippingNotice({ isMultiOrderModel: 0 } as CheckoutReply)).toBe(1)
})
