import { expect, test } from 'vitest'
import {
  amountDue,
  cardButtons,
  detailButtons,
  isSettled,
  orderNotice,
  postageNote,
  showsDeadline,
  specificationTags,
  timeLeft,
} from './face'
import { OrderType, type HandleOption, type OrderRow } from './records'

const order = ({ can = [], ...more }: Partial<OrderRow> & { can?: (keyof HandleOption)[] }) =>
  ({
    status: 101,
    orderStatusText: '',
    orderType: OrderType.goods,
    handleOption: Object.fromEntries(can.map((name) => [name, true])),
    selfTake: null,
    supportSelfTake: null,
    orderPrice: 950,
    actualPrice: 950,
    discountPrice: 0,
    selfTakeTime: null,
    ...more,
  }) as OrderRow

test.each([
  ['unpaid', {}, false],
  ['unpaid, without a sum', { actualPrice: NaN }, false],
  ['free', { actualPrice: 0 }, true],
  ['cancelled', { status: 102, orderStatusText: '已取消' }, false],
  ['without a state', { status: 0 }, false],
  ['paid', { status: 207 }, true],
])('is an order settled: %s', (_, made, settled) => expect(isSettled(order(made))).toBe(settled))

test.each<[string, Parameters<typeof order>[0], string[]]>([
  ['unpaid', { can: ['pay', 'cancel'] }, ['cancel', 'pay']],
  ['cancelled, whatever it allows', { can: ['pay', 'cancel'], orderStatusText: '已取消' }, []],
  ['balance due', { status: 201, isEarnestMoneyOrder: true }, ['pickup']],
  ['deposit paid', { status: 206 }, []],
  ['to ship', { status: 207, orderStatusText: '待发货' }, ['pickup', 'remind', 'refund']],
  ['shipped', { status: 301, can: ['confirm'] }, ['detail', 'logistics', 'refund', 'receive']],
  ['to collect', { status: 301, can: ['confirm'], isSelfTake: true }, ['detail', 'refund', 'receive']],
  ['received', { status: 401, can: ['comment', 'rebuy'] }, ['refund', 'comment']],
  ['in after-sale', { status: 207, refundStatus: 101 }, ['refunding']],
])('the card of an order: %s', (_, made, buttons) => {
  expect(cardButtons(order(made))).toEqual(buttons)
})

const made = new Date(2026, 4, 1, 20).getTime()

test.each([
  ['goods', 101, OrderType.goods, 1_800_000, true],
  ['a won lot', 101, OrderType.auction, 172_800_000, true],
  ['a balance', 201, OrderType.auction, 259_200_000, false],
  ['a balance after the deposit', 206, OrderType.goods, 259_200_000, true],
  ['an order without a state', 0, OrderType.goods, 1_800_000, true, 'pay'],
  ['nothing', 207, OrderType.goods, undefined, false],
] as const)('payment is waited for: %s', (_, status, orderType, allowed, isShown, can?: 'pay') => {
  const one = order({ status, orderType, addTime: '2026-05-01 20:00:00', can: can && [can] })
  expect(timeLeft(one, made)).toBe(allowed)
  expect(timeLeft(one, made + 300_000_000)).toBe(allowed && 0)
  expect(showsDeadline(one)).toBe(isShown)
})

const place = '澄怀路88号'

test.each<[string, Parameters<typeof order>[0], string | undefined, string[]]>([
  ['a won lot', { can: ['pay'], orderType: 1 }, 'won', ['cancel', 'pay']],
  ['goods', { can: ['pay'] }, 'unpaid', ['cancel', 'pay']],
  ['points', { can: ['pay'], orderType: 3 }, undefined, ['cancel', 'pay']],
  ['cancelled', { status: 102, orderStatusText: '已取消' }, undefined, []],
  ['paid by a deposit', { status: 206 }, 'balance', []],
  ['a balance due', { status: 201, isEarnestMoneyOrder: true }, 'balance', ['pickup']],
  ['paid', { status: 207 }, 'paid', ['pickup']],
  ['paid, to be collected', { status: 207, selfTake: place }, 'collect', ['pickup']],
  ['shipped', { status: 301, can: ['confirm'] }, 'transit', ['logistics', 'receive']],
  [
    'ready to be collected',
    { status: 301, can: ['confirm'], selfTake: place, selfTakeTime: '2026-05-08 20:00:00' },
    'collectUntil',
    ['receive'],
  ],
  ['received', { status: 401, can: ['comment'] }, 'received', ['comment']],
  ['in custody', { status: 401, continueSave: true }, 'custody', []],
])('the detail of an order: %s', (_, made, notice, buttons) => {
  expect(orderNotice(order(made))).toBe(notice)
  expect(detailButtons(order(made))).toEqual(buttons)
})

test('the amount due is what was paid, else what is to be paid', () => {
  const price = { actualPrice: 950, goodsPrice: 1000 }
  expect(amountDue(price, [{ money: 0.1 }, { money: 0.2 }], true)).toBe(0.3)
  expect([amountDue(price, [], false), amountDue(price, [], true)]).toEqual([950, 1000])
})

test('an order waits for its merchant no more than the application for its money lets it', () => {
  const paid = order({ status: 207 })
  expect([orderNotice(paid, 900), detailButtons(paid, 900)]).toEqual([undefined, ['refunding']])
  expect(orderNotice(paid, 901)).toBe('paid')
})

test('goods say what they are and who pays their postage', () => {
  expect([['标准'], ['对装', '礼盒']].map((specifications) => specificationTags({ specifications }))).toEqual(
    [[], ['对装']],
  )
  const notes = [[true, true], [true, false], [false]].map((free) =>
    postageNote(free.map((freeShipping) => ({ freeShipping }))),
  )
  expect(notes).toEqual([undefined, 'some', 'all'])
})
