import { expect, test } from 'vitest'
import {
  getOrderAmount,
  getCardButtons,
  getDetailButtons,
  hasBeenPaid,
  getOrderNotice,
  getShippingNote,
  showsDeadline,
  getSpecificationTags,
  getPaymentTimeLeft,
} from './view'
import { OrderType, type HandleOption, type ListedOrder } from './records'

const createOrder = ({
  allowedActions = [],
  ...otherFields
}: Partial<ListedOrder> & { allowedActions?: (keyof HandleOption)[] }) =>
  ({
    status: 101,
    orderStatusText: '',
    orderType: OrderType.fixedPrice,
    handleOption: Object.fromEntries(allowedActions.map((name) => [name, true])),
    selfTake: null,
    supportSelfTake: null,
    orderPrice: 950,
    actualPrice: 950,
    discountPrice: 0,
    selfTakeTime: null,
    refundStatus: null,
    ...otherFields,
  }) as ListedOrder

test.each([
  ['treats a new order as unpaid', {}, false],
  ['treats an order with an unknown amount as unpaid', { actualPrice: NaN }, false],
  ['treats a free order as unpaid until the server has settled it', { actualPrice: 0 }, false],
  ['treats a cancelled order as unpaid', { status: 102, orderStatusText: '已取消' }, false],
  ['treats an order without a status as unpaid', { status: 0 }, false],
  ['treats an order with status 207 (paid) as paid', { status: 207 }, true],
])('%s', (_, fields, isPaid) => expect(hasBeenPaid(createOrder(fields))).toBe(isPaid))

test.each<[string, Parameters<typeof createOrder>[0], string[]]>([
  ['lets the buyer cancel or pay an unpaid order', { allowedActions: ['pay', 'cancel'] }, ['cancel', 'pay']],
  [
    'shows no buttons for a cancelled order, even if the server allows actions',
    { allowedActions: ['pay', 'cancel'], orderStatusText: '已取消' },
    [],
  ],
  [
    'lets the buyer choose the delivery method before paying the remaining amount',
    { status: 201, isEarnestMoneyOrder: true },
    ['pickup'],
  ],
  ['shows no buttons while only the deposit is paid', { status: 206 }, []],
  [
    'lets the buyer remind the seller to ship a paid order',
    { status: 207, orderStatusText: '待发货' },
    ['pickup', 'remind', 'refund'],
  ],
  [
    'lets the buyer track a shipped order',
    { status: 301, allowedActions: ['confirm'] },
    ['detail', 'logistics', 'refund', 'receive'],
  ],
  [
    'offers no tracking for an order that the buyer collects',
    { status: 301, allowedActions: ['confirm'], isSelfTake: true },
    ['detail', 'refund', 'receive'],
  ],
  [
    'lets the buyer review a received order',
    { status: 401, allowedActions: ['comment', 'rebuy'] },
    ['refund', 'comment'],
  ],
  [
    'shows only the button for the refund progress after a refund request',
    { status: 207, refundStatus: 101 },
    ['refunding'],
  ],
  [
    'offers a neutral button until the status of the refund request is known',
    { status: 207, refundStatus: undefined },
    ['pickup', 'afterSale'],
  ],
])('order list: %s', (_, fields, buttons) => {
  expect(getCardButtons(createOrder(fields))).toEqual(buttons)
})

const orderTime = new Date(2026, 4, 1, 20).getTime()

test.each([
  ['gives buyers 30 minutes to pay an order at a fixed price', 101, OrderType.fixedPrice, 1_800_000, true],
  ['gives buyers 48 hours to pay for a won lot', 101, OrderType.auction, 172_800_000, true],
  [
    'gives buyers 72 hours to pay the remaining amount for a won lot',
    201,
    OrderType.auction,
    259_200_000,
    false,
  ],
  [
    'gives buyers 72 hours to pay the remaining amount after a deposit',
    206,
    OrderType.fixedPrice,
    259_200_000,
    true,
  ],
  [
    'gives buyers 30 minutes to pay a new order without a status',
    0,
    OrderType.fixedPrice,
    1_800_000,
    true,
    'pay',
  ],
  ['shows no payment deadline once the order is paid', 207, OrderType.fixedPrice, undefined, false],
] as const)('%s', (_, status, orderType, msToPay, isCountdownShown, allowedAction?: 'pay') => {
  const newOrder = createOrder({
    status,
    orderType,
    addTime: '2026-05-01 20:00:00',
    allowedActions: allowedAction && [allowedAction],
  })
  expect(getPaymentTimeLeft(newOrder, orderTime)).toBe(msToPay)
  expect(getPaymentTimeLeft(newOrder, orderTime + 300_000_000)).toBe(msToPay && 0)
  expect(showsDeadline(newOrder)).toBe(isCountdownShown)
})

const pickupAddress = '澄怀路88号'

test.each<[string, Parameters<typeof createOrder>[0], string | undefined, string[]]>([
  ['asks the winner of a lot to pay', { allowedActions: ['pay'], orderType: 1 }, 'won', ['cancel', 'pay']],
  ['asks the buyer to pay an unpaid order', { allowedActions: ['pay'] }, 'unpaid', ['cancel', 'pay']],
  [
    'shows no payment notice for an unpaid order that costs points',
    { allowedActions: ['pay'], orderType: 3 },
    undefined,
    ['cancel', 'pay'],
  ],
  [
    'shows neither notice nor buttons for a cancelled order',
    { status: 102, orderStatusText: '已取消' },
    undefined,
    [],
  ],
  ['asks for the remaining amount after the buyer has paid the deposit', { status: 206 }, 'balance', []],
  [
    'asks for the remaining amount of an order with a confirmed deposit',
    { status: 201, isEarnestMoneyOrder: true },
    'balance',
    ['pickup'],
  ],
  ['shows that a paid order will be shipped', { status: 207 }, 'paid', ['pickup']],
  [
    'if the buyer has chosen pickup, shows that the paid order will be ready to collect',
    { status: 207, selfTake: pickupAddress },
    'collect',
    ['pickup'],
  ],
  [
    'shows that a shipped order is in transit',
    { status: 301, allowedActions: ['confirm'] },
    'transit',
    ['logistics', 'receive'],
  ],
  [
    'if the buyer has chosen pickup, shows until when the order can be collected',
    {
      status: 301,
      allowedActions: ['confirm'],
      selfTake: pickupAddress,
      selfTakeTime: '2026-05-08 20:00:00',
    },
    'collectUntil',
    ['receive'],
  ],
  [
    'lets the buyer review a received order',
    { status: 401, allowedActions: ['comment'] },
    'received',
    ['comment'],
  ],
  [
    'shows that the platform keeps the product in custody',
    { status: 401, continueSave: true },
    'custody',
    [],
  ],
])('order page: %s', (_, fields, notice, buttons) => {
  expect(getOrderNotice(createOrder(fields), null)).toBe(notice)
  expect(getDetailButtons(createOrder(fields), null)).toEqual(buttons)
})

test('shows the amount paid or, before the payment, the amount due', () => {
  const prices = { actualPrice: 950, goodsPrice: 1000 }
  expect(getOrderAmount(prices, [{ money: 0.1 }, { money: 0.2 }], true)).toBe(0.3)
  expect(getOrderAmount(prices, [], false)).toBe(950)
})

test('shows the full price as the amount due if the buyer has removed all coupons', () => {
  expect(getOrderAmount({ actualPrice: 950, goodsPrice: 1000 }, [], true)).toBe(1000)
})

test('hides the status notice while a refund is in progress or its status is unknown', () => {
  const paidOrder = createOrder({ status: 207 })
  expect([getOrderNotice(paidOrder, 900), getDetailButtons(paidOrder, 900)]).toEqual([
    undefined,
    ['refunding'],
  ])
  expect(getOrderNotice(paidOrder, 901)).toBe('paid')
  expect(getOrderNotice(paidOrder, undefined)).toBeUndefined()
})

test('shows the first specification of an ordered product, unless it is "standard"', () => {
  expect(
    [['标准'], ['对装', '礼盒']].map((specifications) => getSpecificationTags({ specifications })),
  ).toEqual([[], ['对装']])
})

test('shows whether the buyer pays for the shipping of all products, of some or of none', () => {
  const shippingNotes = [[true, true], [true, false], [false]].map((freeShippingFlags) =>
    getShippingNote(freeShippingFlags.map((freeShipping) => ({ freeShipping }))),
  )
  expect(shippingNotes).toEqual([undefined, 'some', 'all'])
})
