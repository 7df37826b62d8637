import { createHash } from 'node:crypto'
import { Mall, SaleType, type ProductSummary, type SpecificationGroup } from '@/domain/product/records'
import { artists, categories, copyPrice, works, type Category, type Work } from '../catalogue'
import { copiedWorks } from '../catalogue/series'
import { defineControls } from '../core/endpoints'
import { users, type User } from '../core/users'
import { DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { channelById, channelsOf, type Listed } from './channels'

/** All prices of the state are whole fen; the wire has yuan. */
export const yuan = (fen: number) => fen / 100
export const fen = (yuan: number) => Math.round(yuan * 100)

export interface Bid {
  id: number
  userId: number
  userName: string
  price: number
  time: number
}

/** The auction of a goods with `saleType` 1. The auction trade writes bids and payments into it. */
export interface Lot {
  startTime: number
  endTime: number
  startingPrice: number
  increaseRate: number
  /** 0: no deposit of its own. */
  deposit: number
  /** Newest, that is highest, first. */
  bids: Bid[]
  /** The winner's order is paid. */
  paid: boolean
}

export interface GroupBuy {
  /** Points for one share. */
  pointsPrice: number
  startTime: number
  endTime: number
  /** How many there are for all who apply. */
  sheets: number
}

/** One combination of specification values. */
export interface Stock {
  id: number
  specifications: string[]
  price: number
  number: number
  /** art key, or empty */
  art: string
}

export interface Product extends Listed {
  id: number
  name: string
  goodsSn: string
  validateLevel: number
  /** Points in place of fen for points goods. */
  price: number
  counterPrice: number | null
  groups: SpecificationGroup[]
  products: Stock[]
  addTime: number
  onSellTime: number | null
  lot?: Lot
  groupBuy?: GroupBuy
  channels: number[]
}

const mallOf: Record<Work['mall'], Mall> = {
  main: Mall.main,
  ancient: Mall.main,
  cultural: Mall.cultural,
  modern: Mall.modern,
}

/** Every how many pieces of a mall one is auctioned. */
const lotEvery: Record<Work['mall'], number> = { main: 5, ancient: 2, cultural: 5, modern: 4 }

function saleTypeOf({ mall, price }: Work, place: number): SaleType {
  if (place % lotEvery[mall] === 0) return SaleType.auction
  if (mall === 'main' && price < 3000) return SaleType.points
  if (mall === 'main' && price > 6000 && place % 3 === 0) return SaleType.groupBuy
  if (mall === 'cultural' && place % 7 === 3) return SaleType.points
  if (mall === 'modern' && place % 30 === 29) return SaleType.groupBuy
  return SaleType.fixed
}

/** Start and end of a mall's lots, from now. The first ones are for trying out a start and an end. */
const sessions: [start: number, end: number][] = [
  [-2 * HOUR, 2 * MINUTE],
  [MINUTE, 40 * MINUTE],
  [-DAY, 25 * HOUR],
  [-DAY, 2 * DAY],
  [-3 * HOUR, 5 * HOUR],
  [-2 * DAY, -3 * HOUR],
  [-5 * HOUR, 9 * HOUR],
  [20 * HOUR, 3 * DAY],
  [-DAY, 6 * DAY],
  [-HOUR, 23 * HOUR],
]

/** On sale from, until; most goods have neither. */
const windows: [from: number | null, until: number | null][] = [
  [null, null],
  [-DAY, 7 * HOUR],
  [null, null],
  [-2 * DAY, 4 * DAY],
  [null, null],
  [null, null],
  [6 * HOUR, 5 * DAY],
]

const bidders = ['松下问', '蓝田暖玉', '半亩塘', '秋水', '石上泉']

function openLot(work: Work, number: number, start: number): Lot {
  const [from, until] = sessions[number % sessions.length]
  const startingPrice = fen(Math.max(1, Math.round(work.price * 0.06) * 10))
  const increaseRate = fen(
    work.price > 100000 ? 2000 : work.price > 10000 ? 500 : work.price > 1000 ? 50 : 10,
  )
  const count = from < 0 ? (number * 5 + 3) % 8 : 0
  const bids = Array.from({ length: count }, (_, at) => ({
    id: nextId(),
    userId: 900 + (at % bidders.length),
    userName: bidders[at % bidders.length],
    price: startingPrice + at * increaseRate,
    time: start + from + (at + 1) * MINUTE,
  }))
  return {
    startTime: start + from,
    endTime: start + until,
    startingPrice,
    increaseRate,
    deposit: number % 3 === 1 ? 0 : fen(Math.max(100, Math.round(work.price / 100000) * 1000)),
    bids: bids.reverse(),
    paid: true,
  }
}

function specificationsOf({ specifications }: Work, goodsId: number): SpecificationGroup[] {
  let id = goodsId * 100
  const groups = specifications.length ? specifications : [{ name: '规格', values: ['标准'] }]
  return groups.map(({ name, values }) => ({
    name,
    valueList: values.map((value) => ({ id: ++id, specification: name, value })),
  }))
}

/** Ids that the app treats in a way of its own: no price block, "敬请期待" in place of the price. */
const odd: Partial<Record<Work['mall'], Record<number, number>>> = {
  main: { 7: 26881, 11: 21001 },
  ancient: { 7: 26882, 9: 21002 },
  modern: { 7: 26883 },
}

const chainAddress = (id: number) => `0x${createHash('sha1').update(String(id)).digest('hex')}`

/** The long serial is an address on the chain, the short one a number of the platform. */
const number = (id: number) => `VLM${String(id).padStart(9, '0')}`
const serials = [chainAddress, number, number]

const inChannels = (goods: Omit<Product, 'channels'>): Product => ({ ...goods, channels: channelsOf(goods) })

function put(work: Work, place: number, start: number): Product {
  const id = odd[work.mall]?.[place] ?? work.id
  const saleType = saleTypeOf(work, place)
  const [from, until] = saleType === SaleType.fixed ? windows[place % windows.length] : [null, null]
  const isSold = saleType === SaleType.fixed && place % 9 === 4
  // who says "限时让价" tells from which price
  const before = work.counterPrice ?? (until && Math.ceil(work.price / 8) * 10)
  // ten points are a yuan
  const price = (amount: number) => (saleType === SaleType.points ? amount * 10 : fen(amount))
  return inChannels({
    id,
    work,
    name: work.name,
    saleType,
    mall: saleType === SaleType.points ? Mall.main : mallOf[work.mall],
    goodsSn: serials[place % serials.length](id),
    validateLevel: work.price > 100000 ? 1 : 0,
    price: price(work.price),
    counterPrice: before && saleType === SaleType.fixed ? fen(before) : null,
    groups: specificationsOf(work, id),
    products: work.products.map(({ values, price: amount, stock }, at) => ({
      id: id * 100 + at + 1,
      specifications: values.length ? values : ['标准'],
      price: price(amount),
      number: isSold ? 0 : stock,
      art: at ? (work.views[at] ?? '') : '',
    })),
    addTime: start - (place + 1) * 7 * HOUR,
    onSellTime: from && start + from,
    offShelvesTime: until && start + until,
    lot: saleType === SaleType.auction ? openLot(work, place / lotEvery[work.mall], start) : undefined,
    groupBuy:
      saleType === SaleType.groupBuy
        ? {
            pointsPrice: Math.round(work.price / 10),
            startTime: start - DAY,
            endTime: start + 9 * DAY,
            sheets: 60,
          }
        : undefined,
  })
}

function digital(work: Work, place: number, start: number): Product {
  const id = 9001 + place
  const price = fen(copyPrice(work))
  return inChannels({
    ...put(work, 1, start),
    id,
    name: `${work.name} · 数字藏品`,
    saleType: SaleType.digital,
    mall: Mall.digital,
    goodsSn: chainAddress(id),
    validateLevel: 0,
    price,
    counterPrice: null,
    products: [{ id: id * 100 + 1, specifications: ['标准'], price, number: 800, art: '' }],
    onSellTime: null,
    offShelvesTime: null,
    addTime: start - place * DAY,
  })
}

/** Start and end of the first group buys, from now; all others run for days. */
const groupBuyTimes = [
  [-DAY, 9 * DAY],
  [-DAY, 5 * MINUTE],
  [-6 * DAY, -3 * HOUR],
  [20 * HOUR, 4 * DAY],
]

function timeGroupBuys(shop: Product[], start: number) {
  const first = shop.flatMap(({ groupBuy }) => groupBuy ?? [])
  for (const [place, [from, until]] of groupBuyTimes.entries())
    Object.assign(first[place], { startTime: start + from, endTime: start + until })
}

/** The first demo user has won one lot and not paid it, and is outbid on another. */
function letBid(shop: Product[]) {
  const lots = shop.flatMap(({ work, lot }) => (work.mall === 'main' && lot ? [lot] : []))
  const [visitor, rival] = users.value
  const bid = (lot: Lot, { id: userId, nickname: userName }: User, time: number) =>
    lot.bids.unshift({
      id: nextId(),
      userId,
      userName,
      price: lot.bids.length ? lot.bids[0].price + lot.increaseRate : lot.startingPrice,
      time,
    })
  const won = lots.find(({ endTime }) => endTime < now())!
  bid(won, visitor, won.endTime - MINUTE)
  won.paid = false
  const running = lots.find(({ startTime, endTime }) => startTime < now() && endTime > now() + HOUR)!
  // who has bid is not asked for a deposit any more
  running.deposit = 0
  bid(running, visitor, now() - 20 * MINUTE)
  bid(running, rival, now() - 5 * MINUTE)
}

function seed(): Product[] {
  const start = now()
  const places: Record<Work['mall'], number> = { main: 0, ancient: 0, cultural: 0, modern: 0 }
  const shop = works.map((work) => put(work, places[work.mall]++, start))
  letBid(shop)
  timeGroupBuys(shop, start)
  const single = works.filter(({ mall }) => mall !== 'cultural')
  const collectibles = new Set([
    ...single.filter(({ art }) => /^(ink|oil|porcelain)/.test(art)).slice(0, 24),
    ...single
      .filter(({ art, mall }) => /^(calligraphy|jade|bronze)/.test(art) && mall === 'ancient')
      .slice(0, 12),
    ...copiedWorks,
  ])
  return [...shop, ...[...collectibles].map((work, place) => digital(work, place, start))]
}

/** What the shops show. */
export const products = createState(seed)

/** Lots that are only sold in their scenes. */
export const sceneLots = createState((): Product[] => [])

export const allProducts = () => [...products.value, ...sceneLots.value]

export const findProduct = (id: unknown) => {
  const isIt = (one: Product) => one.id === Number(id)
  return products.value.find(isIt) ?? sceneLots.value.find(isIt)
}

/** The digital collectible of a work. */
export const collectibleOf = (work: Work) =>
  products.value.find((one) => one.work === work && one.saleType === SaleType.digital)!

/** A lot of a scene: it hangs in no shop, and its bids follow each other since the start. */
export function sceneLot(
  work: Work,
  place: number,
  { startTime, endTime, deposit }: Pick<Lot, 'startTime' | 'endTime' | 'deposit'>,
): Product {
  const lot = openLot(work, place, startTime)
  const count = startTime < now() ? (place * 5 + 3) % 8 : 0
  const step = (Math.min(endTime, now()) - startTime) / (count + 1)
  const bids = Array.from({ length: count }, (_, at) => ({
    id: nextId(),
    userId: 900 + ((place + at) % bidders.length),
    userName: bidders[(place + at) % bidders.length],
    price: lot.startingPrice + at * lot.increaseRate,
    time: Math.round(startTime + (at + 1) * step),
  }))
  return {
    ...put(work, 0, startTime),
    id: work.id,
    goodsSn: serials[place % serials.length](work.id),
    validateLevel: 0,
    lot: { ...lot, startTime, endTime, deposit, bids: bids.reverse() },
    channels: [],
  }
}

export function findVariant(id: unknown): { goods: Product; product: Stock } | undefined {
  for (const one of allProducts()) {
    const product = one.products.find((product) => product.id === Number(id))
    if (product) return { goods: one, product }
  }
  return undefined
}

/** False, and nothing taken, when there is not enough. */
export function takeStock(productId: number, count: number): boolean {
  const product = findVariant(productId)?.product
  if (!product || product.number < count) return false
  product.number -= count
  return true
}

export function giveBack(productId: number, count: number) {
  const product = findVariant(productId)?.product
  if (product) product.number += count
}

/** A lot is sold when it has ended with a bid, the rest when nothing is left. */
export const isSold = ({ lot, products }: Product) =>
  lot ? lot.endTime <= now() && lot.bids.length > 0 : products.every(({ number }) => number <= 0)

/** What the goods costs now: for a lot the highest bid. */
export const currentPrice = ({ lot, price }: Product) =>
  lot ? (lot.bids[0]?.price ?? lot.startingPrice) : price

export const artUrl = (origin: string, key: string) => `${origin}/art/${key}.jpg`

const textOrNull = (time: number | null | undefined) => (time ? formatServerTime(time) : null)

export function authorOf({ work }: Pick<Product, 'work'>, origin: string) {
  const artist = artists.find(({ id }) => id === work.artist)
  if (!artist) return null
  const { id, name, signed, portrait } = artist
  return { id, name, pic: artUrl(origin, portrait), sign: signed, on: true }
}

/** The row of a goods in every list. */
export function toProductSummary(one: Product, origin: string): ProductSummary {
  const { lot, groupBuy } = one
  const isPoints = one.saleType === SaleType.points
  return {
    id: one.id,
    name: one.name,
    picUrl: artUrl(origin, one.work.art),
    goodsSn: one.goodsSn,
    brandId: isPoints ? 0 : one.work.brand,
    saleType: one.saleType,
    tradingPlatform: one.mall,
    sold: isSold(one),
    // points in both: some cards read it in place of `pointsPrice`; some show lots by it
    retailPrice: isPoints ? one.price : (groupBuy?.pointsPrice ?? yuan(currentPrice(one))),
    counterPrice: isPoints ? one.price : one.counterPrice && yuan(one.counterPrice),
    author: authorOf(one, origin),
    ...(lot && {
      startingPrice: yuan(lot.startingPrice),
      bidPrice: yuan(lot.bids[0]?.price ?? 0),
      bidCount: lot.bids.length,
      deposit: yuan(lot.deposit),
      startTime: formatServerTime(lot.startTime),
      endTime: formatServerTime(lot.endTime),
    }),
    onSellTime: textOrNull(one.onSellTime),
    offShelvesTime: textOrNull(one.offShelvesTime),
    ...(groupBuy && {
      pointsPrice: groupBuy.pointsPrice,
      sTime: formatServerTime(groupBuy.startTime),
      eTime: formatServerTime(groupBuy.endTime),
    }),
  }
}

const below = (category: Category): Category[] => [category, ...category.children.flatMap(below)]

export const allCategories = Object.values(categories).flat().flatMap(below)

export const categoryById = (id: unknown) => allCategories.find((one) => one.id === Number(id))

/** Ids of a category and all that hangs from it. */
export const categoryBranch = (id: unknown) =>
  new Set((categoryById(id) ? below(categoryById(id)!) : []).map((one) => one.id))

defineControls({
  /** Fills a channel, and the first one below it, with many goods, for measuring: {channelId, rows, saleType}. */
  bulk({ channelId, rows = 2000, saleType = SaleType.fixed }) {
    const channel = channelById(channelId)
    if (!channel) throw new Error(`no channel ${channelId}`)
    const start = now()
    const more = Array.from({ length: Number(rows) }, (_, place): Product => {
      const one = put(works[place % works.length], 1, start)
      const isLot = Number(saleType) === SaleType.auction
      return {
        ...one,
        id: nextId() + 1_000_000,
        name: `${one.name} ${place + 1}`,
        saleType: isLot ? SaleType.auction : SaleType.fixed,
        mall: channel.mall,
        lot: isLot ? openLot(one.work, 4, start) : undefined,
        channels: [channel.id, ...channel.child.slice(0, 1).map(({ id }) => id)],
      }
    })
    products.value.push(...more)
  },
})
