import { createHash } from 'node:crypto'
import { Mall, SaleType, type ProductSummary, type SpecificationGroup } from '@/domain/product/records'
import { artists, categories, copyPrice, artworks, type Category, type Artwork } from '../catalogue'
import { copiedArtworks } from '../catalogue/series'
import { defineControls } from '../core/endpoints'
import { users, type User } from '../core/users'
import { DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { channelById, channelIdsOf, type ListingFields } from './channels'

/**
 * The sandbox stores all amounts in fen (cents), to avoid rounding errors; the API uses yuan.
 *
 * Ids have the names of the API: `goodsId` identifies a product, `productId` one of its variants.
 */
export const toYuan = (fen: number) => fen / 100
export const toFen = (yuan: number) => Math.round(yuan * 100)

export interface Bid {
  id: number
  userId: number
  userName: string
  price: number
  time: number
}

/** Auction data of a product that is sold as a lot. Updated by `lots.ts`. */
export interface Lot {
  startTime: number
  endTime: number
  startingPrice: number
  bidIncrement: number
  /** Deposit for this lot; 0 if it requires none. Its auction may require one, too. */
  deposit: number
  /** Highest bid first. */
  bids: Bid[]
  /** False while the winner has not paid yet. True before the end of the auction. */
  isPaid: boolean
}

export interface GroupBuy {
  /** Price of one share, in points. */
  pointsPrice: number
  startTime: number
  endTime: number
  /** Total number of shares. */
  shareCount: number
}

/** A combination of specification values, such as a size and a frame. */
export interface Variant {
  id: number
  specifications: string[]
  price: number
  stock: number
  /** Empty if the variant has no separate image. */
  artKey: string
}

export interface Product extends ListingFields {
  id: number
  name: string
  /** Serial number. */
  goodsSn: string
  /** Identity verification that buyers need; see `User.validateLevel`. */
  validateLevel: number
  /** In fen, or in points for products that are exchanged for points. */
  price: number
  /** List price before the discount. */
  counterPrice: number | null
  specificationGroups: SpecificationGroup[]
  variants: Variant[]
  addTime: number
  /** Start of the sale. */
  onSellTime: number | null
  lot?: Lot
  groupBuy?: GroupBuy
  channelIds: number[]
}

const mallNumbers: Record<Artwork['mall'], Mall> = {
  main: Mall.main,
  ancient: Mall.main,
  cultural: Mall.cultural,
  modern: Mall.modern,
}

/** Every n-th artwork of a mall is sold at auction. */
const lotInterval: Record<Artwork['mall'], number> = { main: 5, ancient: 2, cultural: 5, modern: 4 }

function saleTypeOf({ mall, price }: Artwork, index: number): SaleType {
  if (index % lotInterval[mall] === 0) return SaleType.auction
  if (mall === 'main' && price < 3000) return SaleType.points
  if (mall === 'main' && price > 6000 && index % 3 === 0) return SaleType.groupBuy
  if (mall === 'cultural' && index % 7 === 3) return SaleType.points
  if (mall === 'modern' && index % 30 === 29) return SaleType.groupBuy
  return SaleType.fixed
}

/** Start and end of the lots, in milliseconds from now. Users can watch the first ones start or end. */
const lotTimes: [start: number, end: number][] = [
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

/** Period in which a product is sold, in milliseconds from now. Most products have no limits. */
const saleWindows: [from: number | null, until: number | null][] = [
  [null, null],
  [-DAY, 7 * HOUR],
  [null, null],
  [-2 * DAY, 4 * DAY],
  [null, null],
  [null, null],
  [6 * HOUR, 5 * DAY],
]

const bidders = ['松下问', '蓝田暖玉', '半亩塘', '秋水', '石上泉']

function createLot(artwork: Artwork, number: number, start: number): Lot {
  const [from, until] = lotTimes[number % lotTimes.length]
  const startingPrice = toFen(Math.max(1, Math.round(artwork.price * 0.06) * 10))
  const bidIncrement = toFen(
    artwork.price > 100000 ? 2000 : artwork.price > 10000 ? 500 : artwork.price > 1000 ? 50 : 10,
  )
  const count = from < 0 ? (number * 5 + 3) % 8 : 0
  const bids = Array.from({ length: count }, (_, index) => ({
    id: nextId(),
    userId: 900 + (index % bidders.length),
    userName: bidders[index % bidders.length],
    price: startingPrice + index * bidIncrement,
    time: start + from + (index + 1) * MINUTE,
  }))
  return {
    startTime: start + from,
    endTime: start + until,
    startingPrice,
    bidIncrement,
    deposit: number % 3 === 1 ? 0 : toFen(Math.max(100, Math.round(artwork.price / 100000) * 1000)),
    bids: bids.reverse(),
    isPaid: true,
  }
}

function toSpecificationGroups({ specifications }: Artwork, goodsId: number): SpecificationGroup[] {
  let id = goodsId * 100
  const groups = specifications.length ? specifications : [{ name: '规格', values: ['标准'] }]
  return groups.map(({ name, values }) => ({
    name,
    valueList: values.map((value) => ({ id: ++id, specification: name, value })),
  }))
}

/** Product ids with special treatment in the app: no price section, or "敬请期待" instead of the price. */
const specialIds: Partial<Record<Artwork['mall'], Record<number, number>>> = {
  main: { 7: 26881, 11: 21001 },
  ancient: { 7: 26882, 9: 21002 },
  modern: { 7: 26883 },
}

const chainAddress = (id: number) => `0x${createHash('sha1').update(String(id)).digest('hex')}`

/** Some products have a blockchain address as their serial number, others a number of the platform. */
const platformSerial = (id: number) => `VLM${String(id).padStart(9, '0')}`
const serialFormats = [chainAddress, platformSerial, platformSerial]

const withChannels = (product: Omit<Product, 'channelIds'>): Product => ({
  ...product,
  channelIds: channelIdsOf(product),
})

function createProduct(artwork: Artwork, index: number, start: number): Product {
  const id = specialIds[artwork.mall]?.[index] ?? artwork.id
  const saleType = saleTypeOf(artwork, index)
  const [from, until] = saleType === SaleType.fixed ? saleWindows[index % saleWindows.length] : [null, null]
  const isSoldOut = saleType === SaleType.fixed && index % 9 === 4
  // a product with the label "限时让价" (limited discount) needs a previous price
  const previousPrice = artwork.counterPrice ?? (until && Math.ceil(artwork.price / 8) * 10)
  // one yuan equals ten points
  const toPrice = (amount: number) => (saleType === SaleType.points ? amount * 10 : toFen(amount))
  return withChannels({
    id,
    artwork,
    name: artwork.name,
    saleType,
    mall: saleType === SaleType.points ? Mall.main : mallNumbers[artwork.mall],
    goodsSn: serialFormats[index % serialFormats.length](id),
    validateLevel: artwork.price > 100000 ? 1 : 0,
    price: toPrice(artwork.price),
    counterPrice: previousPrice && saleType === SaleType.fixed ? toFen(previousPrice) : null,
    specificationGroups: toSpecificationGroups(artwork, id),
    variants: artwork.variants.map(({ values, price: amount, stock }, index) => ({
      id: id * 100 + index + 1,
      specifications: values.length ? values : ['标准'],
      price: toPrice(amount),
      stock: isSoldOut ? 0 : stock,
      artKey: index ? (artwork.views[index] ?? '') : '',
    })),
    addTime: start - (index + 1) * 7 * HOUR,
    onSellTime: from && start + from,
    offShelvesTime: until && start + until,
    lot:
      saleType === SaleType.auction
        ? createLot(artwork, index / lotInterval[artwork.mall], start)
        : undefined,
    groupBuy:
      saleType === SaleType.groupBuy
        ? {
            pointsPrice: Math.round(artwork.price / 10),
            startTime: start - DAY,
            endTime: start + 9 * DAY,
            shareCount: 60,
          }
        : undefined,
  })
}

function createCollectible(artwork: Artwork, index: number, start: number): Product {
  const id = 9001 + index
  const price = toFen(copyPrice(artwork))
  return withChannels({
    ...createProduct(artwork, 1, start),
    id,
    name: `${artwork.name} · 数字藏品`,
    saleType: SaleType.digital,
    mall: Mall.digital,
    goodsSn: chainAddress(id),
    validateLevel: 0,
    price,
    counterPrice: null,
    variants: [{ id: id * 100 + 1, specifications: ['标准'], price, stock: 800, artKey: '' }],
    onSellTime: null,
    offShelvesTime: null,
    addTime: start - index * DAY,
  })
}

/** Start and end of the first group buys, in milliseconds from now. All others run for days. */
const groupBuyTimes = [
  [-DAY, 9 * DAY],
  [-DAY, 5 * MINUTE],
  [-6 * DAY, -3 * HOUR],
  [20 * HOUR, 4 * DAY],
]

function scheduleGroupBuys(products: Product[], start: number) {
  const groupBuys = products.flatMap(({ groupBuy }) => groupBuy ?? [])
  for (const [index, [from, until]] of groupBuyTimes.entries())
    Object.assign(groupBuys[index], { startTime: start + from, endTime: start + until })
}

/** The first demo user has won a lot without paying for it yet, and was outbid on another one. */
function addDemoBids(products: Product[]) {
  const lots = products.flatMap(({ artwork, lot }) => (artwork.mall === 'main' && lot ? [lot] : []))
  const [firstUser, secondUser] = users.value
  const addBid = (lot: Lot, { id: userId, nickname: userName }: User, time: number) =>
    lot.bids.unshift({
      id: nextId(),
      userId,
      userName,
      price: lot.bids.length ? lot.bids[0].price + lot.bidIncrement : lot.startingPrice,
      time,
    })
  const wonLot = lots.find(({ endTime }) => endTime < now())!
  addBid(wonLot, firstUser, wonLot.endTime - MINUTE)
  wonLot.isPaid = false
  const runningLot = lots.find(({ startTime, endTime }) => startTime < now() && endTime > now() + HOUR)!
  // requires no deposit, because the demo user has bid without paying one
  runningLot.deposit = 0
  addBid(runningLot, firstUser, now() - 20 * MINUTE)
  addBid(runningLot, secondUser, now() - 5 * MINUTE)
}

function createProducts(): Product[] {
  const start = now()
  const indexByMall: Record<Artwork['mall'], number> = { main: 0, ancient: 0, cultural: 0, modern: 0 }
  const products = artworks.map((artwork) => createProduct(artwork, indexByMall[artwork.mall]++, start))
  addDemoBids(products)
  scheduleGroupBuys(products, start)
  const uniqueArtworks = artworks.filter(({ mall }) => mall !== 'cultural')
  const collectibles = new Set([
    ...uniqueArtworks.filter(({ artKey }) => /^(ink|oil|porcelain)/.test(artKey)).slice(0, 24),
    ...uniqueArtworks
      .filter(({ artKey, mall }) => /^(calligraphy|jade|bronze)/.test(artKey) && mall === 'ancient')
      .slice(0, 12),
    ...copiedArtworks,
  ])
  return [...products, ...[...collectibles].map((artwork, index) => createCollectible(artwork, index, start))]
}

/** Products listed in the malls. */
export const products = createState(createProducts)

/** Lots that are only listed in their auction. */
export const auctionLots = createState((): Product[] => [])

export const allProducts = () => [...products.value, ...auctionLots.value]

export const findProduct = (id: unknown) => {
  const hasId = (product: Product) => product.id === Number(id)
  return products.value.find(hasId) ?? auctionLots.value.find(hasId)
}

/** The digital collectible of an artwork. */
export const findCollectible = (artwork: Artwork) =>
  products.value.find((product) => product.artwork === artwork && product.saleType === SaleType.digital)!

/** Creates a lot that is only listed in its auction. Its demo bids are spread over the time since the start. */
export function createAuctionLot(
  artwork: Artwork,
  index: number,
  { startTime, endTime, deposit }: Pick<Lot, 'startTime' | 'endTime' | 'deposit'>,
): Product {
  const lot = createLot(artwork, index, startTime)
  const count = startTime < now() ? (index * 5 + 3) % 8 : 0
  const interval = (Math.min(endTime, now()) - startTime) / (count + 1)
  const bids = Array.from({ length: count }, (_, bidIndex) => ({
    id: nextId(),
    userId: 900 + ((index + bidIndex) % bidders.length),
    userName: bidders[(index + bidIndex) % bidders.length],
    price: lot.startingPrice + bidIndex * lot.bidIncrement,
    time: Math.round(startTime + (bidIndex + 1) * interval),
  }))
  return {
    ...createProduct(artwork, 0, startTime),
    id: artwork.id,
    goodsSn: serialFormats[index % serialFormats.length](artwork.id),
    validateLevel: 0,
    lot: { ...lot, startTime, endTime, deposit, bids: bids.reverse() },
    channelIds: [],
  }
}

export function findVariant(id: unknown): { product: Product; variant: Variant } | undefined {
  for (const product of allProducts()) {
    const variant = product.variants.find((variant) => variant.id === Number(id))
    if (variant) return { product, variant }
  }
  return undefined
}

/** Reduces the stock. Returns false if it is too low. */
export function takeStock(productId: number, count: number): boolean {
  const variant = findVariant(productId)?.variant
  if (!variant || variant.stock < count) return false
  variant.stock -= count
  return true
}

export function returnStock(productId: number, count: number) {
  const variant = findVariant(productId)?.variant
  if (variant) variant.stock += count
}

/** A lot is sold if it has ended with a bid, another product if it is out of stock. */
export const isSold = ({ lot, variants }: Product) =>
  lot ? lot.endTime <= now() && lot.bids.length > 0 : variants.every(({ stock }) => stock <= 0)

/** The current price; for a lot, the highest bid. */
export const currentPrice = ({ lot, price }: Product) =>
  lot ? (lot.bids[0]?.price ?? lot.startingPrice) : price

export const artUrl = (origin: string, key: string) => `${origin}/art/${key}.jpg`

const formatTimeOrNull = (time: number | null | undefined) => (time ? formatServerTime(time) : null)

export function toAuthor({ artwork }: Pick<Product, 'artwork'>, origin: string) {
  const artist = artists.find(({ id }) => id === artwork.artistId)
  if (!artist) return null
  const { id, name, isContractArtist, portrait } = artist
  return { id, name, pic: artUrl(origin, portrait), sign: isContractArtist, on: true }
}

/** Converts a product to the format used in all lists. */
export function toProductSummary(product: Product, origin: string): ProductSummary {
  const { lot, groupBuy } = product
  const isForPoints = product.saleType === SaleType.points
  return {
    id: product.id,
    name: product.name,
    picUrl: artUrl(origin, product.artwork.artKey),
    goodsSn: product.goodsSn,
    brandId: isForPoints ? 0 : product.artwork.brandId,
    saleType: product.saleType,
    tradingPlatform: product.mall,
    sold: isSold(product),
    // depending on the page, the app reads prices in points and the price of lots from this field, too
    retailPrice: isForPoints ? product.price : (groupBuy?.pointsPrice ?? toYuan(currentPrice(product))),
    counterPrice: isForPoints ? product.price : product.counterPrice && toYuan(product.counterPrice),
    author: toAuthor(product, origin),
    ...(lot && {
      startingPrice: toYuan(lot.startingPrice),
      bidPrice: toYuan(lot.bids[0]?.price ?? 0),
      bidCount: lot.bids.length,
      deposit: toYuan(lot.deposit),
      startTime: formatServerTime(lot.startTime),
      endTime: formatServerTime(lot.endTime),
    }),
    onSellTime: formatTimeOrNull(product.onSellTime),
    offShelvesTime: formatTimeOrNull(product.offShelvesTime),
    ...(groupBuy && {
      pointsPrice: groupBuy.pointsPrice,
      sTime: formatServerTime(groupBuy.startTime),
      eTime: formatServerTime(groupBuy.endTime),
    }),
  }
}

const withDescendants = (category: Category): Category[] => [
  category,
  ...category.children.flatMap(withDescendants),
]

export const allCategories = Object.values(categories).flat().flatMap(withDescendants)

export const categoryById = (id: unknown) => allCategories.find((category) => category.id === Number(id))

/** Ids of a category and all categories below it. */
export const categoryIdsFrom = (id: unknown) =>
  new Set((categoryById(id) ? withDescendants(categoryById(id)!) : []).map((category) => category.id))

defineControls({
  /** Adds many products to a channel and its first subchannel, for benchmarks. Parameters: `{ channelId, rows, saleType }`. */
  addProducts({ channelId, rows = 2000, saleType = SaleType.fixed }) {
    const channel = channelById(channelId)
    if (!channel) throw new Error(`unknown channel ${channelId}`)
    const start = now()
    const newProducts = Array.from({ length: Number(rows) }, (_, index): Product => {
      const product = createProduct(artworks[index % artworks.length], 1, start)
      const isLot = Number(saleType) === SaleType.auction
      return {
        ...product,
        id: nextId() + 1_000_000,
        name: `${product.name} ${index + 1}`,
        saleType: isLot ? SaleType.auction : SaleType.fixed,
        mall: channel.mall,
        lot: isLot ? createLot(product.artwork, 4, start) : undefined,
        channelIds: [channel.id, ...channel.child.slice(0, 1).map(({ id }) => id)],
      }
    })
    products.value.push(...newProducts)
  },
})
