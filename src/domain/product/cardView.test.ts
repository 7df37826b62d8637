import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { ancienInfo } from '@/lang/ancienInfo'
import { toCardView, type CardOptions } from './cardView'
import { everyKind, fixedOrLot, productRoute, type CardKind } from './productRoute'
import { Mall, SaleType, type ProductSummary } from './records'
import { plainLeft, saleLabel, type SaleLabelOptions } from './saleLabel'

const row = (change: Partial<ProductSummary> = {}): ProductSummary => ({
  id: 5,
  name: '梅瓶',
  picUrl: '',
  goodsSn: '0x1',
  brandId: 1,
  saleType: SaleType.fixed,
  tradingPlatform: Mall.main,
  sold: false,
  retailPrice: 12800,
  counterPrice: 15000,
  ...change,
})
const lot = (change: Partial<ProductSummary> = {}) =>
  row({ saleType: SaleType.auction, startingPrice: 900, bidPrice: 1500, bidCount: 2, deposit: 0, ...change })

const texts = ancienInfo.zh

test.each<[string, ProductSummary, Partial<CardOptions>, object | undefined]>([
  ['a fixed price', row(), {}, { tags: ['链上溯源'], price: { amount: '12,800' } }],
  ['a piece of which no mall is told', row({ tradingPlatform: undefined }), {}, { tags: ['链上溯源'] }],
  ['the price before', row(), { former: true }, { former: '15,000' }],
  ['no price before', row({ counterPrice: 0 }), { former: true }, { former: undefined }],
  [
    'a lot with bids',
    lot(),
    {},
    { tags: ['链上溯源', '无保证金'], price: { amount: '1,500' }, bids: '出价2次' },
  ],
  [
    'a lot without',
    lot({ bidCount: 0, goodsSn: '', deposit: 1 }),
    {},
    { tags: [], price: { amount: '900' }, bids: undefined },
  ],
  ['a lot at its fixed price', lot(), { lotPrice: 'retail' }, { price: { amount: '12,800' } }],
  [
    'a group buy',
    row({ saleType: SaleType.groupBuy, pointsPrice: 30 }),
    {},
    { price: { sign: '', amount: '30', unit: '积分/张' } },
  ],
  [
    'a group buy among lots',
    row({ saleType: SaleType.groupBuy, pointsPrice: 30 }),
    { kinds: fixedOrLot },
    { price: { sign: '', amount: '30', unit: '积分/张' } },
  ],
  [
    'points',
    row({ saleType: SaleType.points }),
    {},
    { tags: [], price: { sign: '', amount: '12,800', unit: '积分' } },
  ],
  [
    'points in another field',
    row({ saleType: SaleType.points }),
    { pointsIn: { points: 'counterPrice' } },
    { price: { amount: '15,000' } },
  ],
  ['a price to come', row({ id: 21001 }), {}, { price: { amount: '敬请期待' } }],
  ['a price told all the same', row({ id: 21001 }), { told: ['fixed'] }, { price: { amount: '12,800' } }],
  ['a hidden price', row({ id: 26881 }), { hides: ['fixed'] }, { price: undefined }],
  ['a kind to come', { ...row(), saleType: 8 as SaleType }, {}, { kind: 'fixed' }],
  ['a kind that the list does not show', lot(), { kinds: { ...everyKind, 1: undefined } }, undefined],
])('a card shows %s', (_, goods, form, face) => {
  const shown = toCardView(goods, { texts, ...form })
  if (face) expect(shown).toMatchObject(face)
  else expect(shown).toBeUndefined()
})

const now = new Date(2026, 4, 20, 18).getTime()
const at = (seconds: number) => dayjs(now + seconds * 1000).format('YYYY-MM-DD HH:mm:ss')
const HOUR = 3600

test.each<[string, ProductSummary, Partial<SaleLabelOptions>, string | undefined, boolean?]>([
  [
    'more than a day left',
    lot({ startTime: at(-HOUR), endTime: at(25 * HOUR) }),
    {},
    '拍卖中|5月21日 19:00:00结束',
  ],
  [
    'less than a day left',
    lot({ startTime: at(-HOUR), endTime: at(23 * HOUR + 58 * 60 + 20) }),
    {},
    '拍卖中|距结束 00日23:58:20',
  ],
  [
    'what is left in the words of the page',
    lot({ startTime: at(-HOUR), endTime: at(HOUR + 61) }),
    { left: ({ hh, mm }) => ['', `${hh}时${mm}分`] },
    '拍卖中|距结束 01时01分',
  ],
  [
    'what is left in plain numbers, days included',
    lot({ startTime: at(-HOUR), endTime: at(51 * HOUR + 4 * 60 + 5) }),
    { countsDown: () => true, left: plainLeft('天 ') },
    '拍卖中|距结束 2天 3:4:5',
  ],
  [
    'a start with a whole hour',
    lot({ startTime: at(15 * HOUR + 307), endTime: at(99 * HOUR) }),
    { fullHour: true },
    '预展中|05月21日09:05:07 开始',
    true,
  ],
  [
    'a lot that nobody wanted, where it is back on view',
    lot({ bidCount: 0, startTime: at(-HOUR), endTime: at(0) }),
    { unwanted: 'preview' },
    '预展中',
    true,
  ],
  [
    'the sale to come',
    row({ onSellTime: at(15 * HOUR + 307), offShelvesTime: at(99 * HOUR) }),
    {},
    '预展中|05月21日9:05:07 开始',
    true,
  ],
  ['a sale without an end', row({ onSellTime: at(-HOUR) }), {}, '抢购中'],
  ['a sale without a start', row({ offShelvesTime: at(HOUR) }), {}, undefined],
  ['a lot that nobody wanted', lot({ startTime: at(-HOUR), endTime: at(-1) }), {}, '已结束', true],
  ['sold goods', row({ onSellTime: at(-HOUR), sold: true }), {}, '已结束'],
  [
    'sold goods where bids count',
    row({ onSellTime: at(-HOUR), sold: true }),
    { endsWithBids: true },
    '抢购中',
  ],
])('the line of a card tells of %s', (_, goods, form, text, waiting = false) => {
  const label = saleLabel(goods, now, { texts, ...form })
  expect(label && { ...label, text: label.text + (label.left ?? '') }).toEqual(
    text && expect.objectContaining({ text, waiting }),
  )
})

test.each<[CardKind, Mall, string]>([
  ['lot', Mall.main, '/pages/auction/auction id want'],
  ['fixed', Mall.main, '/pages/goods/goods id want'],
  ['lot', Mall.cultural, '/culCreation/pages/aucsDetail/aucsDetail id want'],
  ['fixed', Mall.cultural, '/culCreation/pages/goodsDetail/goodsDetail id want'],
  ['lot', Mall.modern, '/modernArt/pages/auction/auction id want'],
  ['fixed', Mall.modern, '/modernArt/pages/goods/goods id want'],
  ['groupBuy', Mall.modern, '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails id'],
  ['points', Mall.cultural, '/pointsRedemption/pages/points/points id'],
])('a card of kind %s in mall %i opens its page', (kind, mall, link) => {
  const [path, query] = productRoute(row(), kind, mall, { want: true })
  expect([path, ...Object.keys(query)].join(' ')).toBe(link)
})
