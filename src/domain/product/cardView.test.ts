import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { mallTexts } from '@/lang/mallTexts'
import { toCardView, type CardOptions } from './cardView'
import { applyLatestBids, rememberBids } from './latestBids'
import { allKinds, getProductRoute, type CardKind } from './productRoute'
import { Mall, SaleType, type ProductSummary } from './records'
import { formatPlainTimeLeft, toSaleLabel, type SaleLabelOptions } from './saleLabel'

const createProduct = (changes: Partial<ProductSummary> = {}): ProductSummary => ({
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
  ...changes,
})
const createLot = (changes: Partial<ProductSummary> = {}) =>
  createProduct({
    saleType: SaleType.auction,
    startingPrice: 900,
    bidPrice: 1500,
    bidCount: 2,
    deposit: 0,
    ...changes,
  })

const texts = mallTexts.zh

test.each<[string, ProductSummary, Partial<CardOptions>, object | undefined]>([
  [
    'a fixed price and the "traceable" tag',
    createProduct(),
    {},
    { tags: ['链上溯源'], price: { amount: '12,800' } },
  ],
  [
    'a "traceable" tag for a product without a mall',
    createProduct({ tradingPlatform: undefined }),
    {},
    { tags: ['链上溯源'] },
  ],
  [
    'the former price next to the current one if `showsFormerPrice` is set',
    createProduct(),
    { showsFormerPrice: true },
    { formerPrice: '15,000' },
  ],
  [
    'no former price if the product has none',
    createProduct({ counterPrice: null }),
    { showsFormerPrice: true },
    { formerPrice: undefined },
  ],
  [
    'no former price if it is lower than the price',
    createProduct({ counterPrice: 12000 }),
    { showsFormerPrice: true },
    { formerPrice: undefined },
  ],
  [
    'the highest bid and the number of bids of a lot',
    createLot(),
    {},
    { tags: ['链上溯源', '无保证金'], price: { amount: '1,500' }, bidCountText: '出价2次' },
  ],
  [
    'the starting price of a lot without bids',
    createLot({ bidCount: 0, goodsSn: '', deposit: 1 }),
    {},
    { tags: [], price: { amount: '900' }, bidCountText: undefined },
  ],
  [
    'the fixed price of a lot instead of its highest bid if `lotPrice` is "retail"',
    createLot(),
    { lotPrice: 'retail' },
    { price: { amount: '12,800' } },
  ],
  [
    'the points for each share of a group buy',
    createProduct({ saleType: SaleType.groupBuy, pointsPrice: 30 }),
    {},
    { price: { sign: '', amount: '30', unit: '积分/张' } },
  ],
  [
    'the points for each share of a group buy, even in a list that treats group buys as lots',
    createProduct({ saleType: SaleType.groupBuy, pointsPrice: 30 }),
    { kindBySaleType: { ...allKinds, [SaleType.groupBuy]: 'lot' } },
    { price: { sign: '', amount: '30', unit: '积分/张' } },
  ],
  [
    'a price in points',
    createProduct({ saleType: SaleType.points }),
    {},
    { tags: [], price: { sign: '', amount: '12,800', unit: '积分' } },
  ],
  [
    'a price in points from the field that the list is configured to use',
    createProduct({ saleType: SaleType.points }),
    { pointsFields: { points: 'counterPrice' } },
    { price: { amount: '15,000' } },
  ],
  [
    '"coming soon" for a product whose price is not announced yet',
    createProduct({ id: 21001 }),
    { showsFormerPrice: true },
    { price: { amount: '敬请期待' }, formerPrice: undefined },
  ],
  [
    'the price instead of "coming soon" if the list always shows prices',
    createProduct({ id: 21001 }),
    { alwaysPricedKinds: ['fixed'] },
    { price: { amount: '12,800' } },
  ],
  [
    'no price for a product whose price is hidden',
    createProduct({ id: 26881 }),
    { hiddenPriceKinds: ['fixed'] },
    { price: undefined },
  ],
  [
    'the fixed price of a product with an unknown sale type',
    { ...createProduct(), saleType: 8 as SaleType },
    {},
    { kind: 'fixed' },
  ],
  [
    'nothing for a lot if the list excludes lots',
    createLot(),
    { kindBySaleType: { ...allKinds, 1: undefined } },
    undefined,
  ],
])('product card: shows %s', (_, product, options, expectedCard) => {
  const view = toCardView(product, { texts, ...options })
  if (expectedCard) expect(view).toMatchObject(expectedCard)
  else expect(view).toBeUndefined()
})

test('product card: shows the bid that the user has seen on the page of the lot', () => {
  const lot = createLot()
  rememberBids(lot.id, { bidPrice: 1600, bidCount: 3 })
  for (const lotPrice of [undefined, 'retail'] as const)
    expect(toCardView(applyLatestBids(lot), { texts, lotPrice })?.price).toEqual({ amount: '1,600' })
  // the same artwork is offered again, at a fixed price
  expect(toCardView(applyLatestBids(createProduct()), { texts })?.price).toEqual({ amount: '12,800' })
})

const now = new Date(2026, 4, 20, 18).getTime()
/** Returns the time this many seconds from now, in the format of the server. */
const serverTimeIn = (seconds: number) => dayjs(now + seconds * 1000).format('YYYY-MM-DD HH:mm:ss')
const HOUR_SECONDS = 3600

test.each<[string, ProductSummary, Partial<SaleLabelOptions>, string | undefined, boolean?]>([
  [
    'the end date if more than a day is left',
    createLot({ startTime: serverTimeIn(-HOUR_SECONDS), endTime: serverTimeIn(25 * HOUR_SECONDS) }),
    {},
    '拍卖中|5月21日 19:00:00结束',
  ],
  [
    'a countdown if less than a day is left',
    createLot({
      startTime: serverTimeIn(-HOUR_SECONDS),
      endTime: serverTimeIn(23 * HOUR_SECONDS + 58 * 60 + 20),
    }),
    {},
    '拍卖中|距结束 00日23:58:20',
  ],
  [
    'hours and minutes instead of a full countdown if the page uses this format',
    createLot({ startTime: serverTimeIn(-HOUR_SECONDS), endTime: serverTimeIn(HOUR_SECONDS + 61) }),
    { formatTimeLeft: ({ totalHours, minutes }) => ['', `${totalHours}时${minutes}分`] },
    '拍卖中|距结束 01时01分',
  ],
  [
    'a countdown without leading zeros if the page uses this format',
    createLot({
      startTime: serverTimeIn(-HOUR_SECONDS),
      endTime: serverTimeIn(51 * HOUR_SECONDS + 4 * 60 + 5),
    }),
    { showsCountdown: () => true, formatTimeLeft: formatPlainTimeLeft('天 ') },
    '拍卖中|距结束 2天 3:4:5',
  ],
  [
    'the start time with a two-digit hour if the page uses this format',
    createLot({ startTime: serverTimeIn(15 * HOUR_SECONDS + 307), endTime: serverTimeIn(99 * HOUR_SECONDS) }),
    { padsHour: true },
    '预展中|05月21日09:05:07 开始',
    true,
  ],
  [
    '"preview" for a lot that ended without bids if `stateWithoutBids` is "preview"',
    createLot({ bidCount: 0, startTime: serverTimeIn(-HOUR_SECONDS), endTime: serverTimeIn(0) }),
    { stateWithoutBids: 'preview' },
    '预展中',
    true,
  ],
  [
    'the start time of an upcoming sale',
    createProduct({
      onSellTime: serverTimeIn(15 * HOUR_SECONDS + 307),
      offShelvesTime: serverTimeIn(99 * HOUR_SECONDS),
    }),
    {},
    '预展中|05月21日9:05:07 开始',
    true,
  ],
  [
    '"on sale" for a running sale without an end time',
    createProduct({ onSellTime: serverTimeIn(-HOUR_SECONDS) }),
    {},
    '抢购中',
  ],
  [
    'no label if the sale has no start time',
    createProduct({ offShelvesTime: serverTimeIn(HOUR_SECONDS) }),
    {},
    undefined,
  ],
  [
    '"ended" for an ended lot without bids',
    createLot({ startTime: serverTimeIn(-HOUR_SECONDS), endTime: serverTimeIn(-1) }),
    {},
    '已结束',
    true,
  ],
  [
    '"ended" for a sold product',
    createProduct({ onSellTime: serverTimeIn(-HOUR_SECONDS), sold: true }),
    {},
    '已结束',
  ],
  [
    '"on sale" for a sold product if `keepsLabelWhenSold` is set',
    createProduct({ onSellTime: serverTimeIn(-HOUR_SECONDS), sold: true }),
    { keepsLabelWhenSold: true },
    '抢购中',
  ],
])('sale label of a product: shows %s', (_, product, options, text, isInactive = false) => {
  const label = toSaleLabel(product, now, { texts, ...options })
  expect(label && { ...label, text: label.text + (label.countdown ?? '') }).toEqual(
    text && expect.objectContaining({ text, isInactive }),
  )
})

test.each<[title: string, kind: CardKind, mall: Mall, pathAndQueryNames: string]>([
  [
    'a lot of the main mall on the lot page of that mall',
    'lot',
    Mall.main,
    '/pages/auction/auction id extra',
  ],
  [
    'a product of the main mall on the product page of that mall',
    'fixed',
    Mall.main,
    '/pages/goods/goods id extra',
  ],
  [
    'a lot of the cultural mall on the lot page of that mall',
    'lot',
    Mall.cultural,
    '/culCreation/pages/aucsDetail/aucsDetail id extra',
  ],
  [
    'a product of the cultural mall on the product page of that mall',
    'fixed',
    Mall.cultural,
    '/culCreation/pages/goodsDetail/goodsDetail id extra',
  ],
  [
    'a lot of the modern mall on the lot page of that mall',
    'lot',
    Mall.modern,
    '/modernArt/pages/auction/auction id extra',
  ],
  [
    'a product of the modern mall on the product page of that mall',
    'fixed',
    Mall.modern,
    '/modernArt/pages/goods/goods id extra',
  ],
  [
    'a group buy on the page that all malls share',
    'groupBuy',
    Mall.modern,
    '/pages/buyTogether/buyTogetherDetails/buyTogetherDetails id',
  ],
  [
    'a points product on the page that all malls share',
    'points',
    Mall.cultural,
    '/pointsRedemption/pages/points/points id',
  ],
])('opens %s', (_, kind, mall, pathAndQueryNames) => {
  const [path, query] = getProductRoute(createProduct(), kind, mall, { extra: true })
  expect([path, ...Object.keys(query)].join(' ')).toBe(pathAndQueryNames)
})
