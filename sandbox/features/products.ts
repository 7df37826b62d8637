import { createHash } from 'node:crypto'
import { Mall, SaleType, type ProductSummary, type SpecificationGroup } from '@/domain/product/records'
import { artists, categories, calculateCopyPrice, artworks, type Category, type Artwork } from '../catalogue'
import { copiedArtworks } from '../catalogue/series'
import { defineControls } from '../core/endpoints'
import { users, type User } from '../core/users'
import { DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { findChannelById, findChannelIds, type ListingFields } from './channels'

/*
 * Fields with ids have the names of the API: `goodsId` identifies a product, `productId` one of its variants.
 */

/** The API uses yuan. The sandbox stores amounts in fen (cents), to avoid rounding errors. */
export const toYuan = (fen: number) => fen / 100
export const toFen = (yuan: number) => Math.round(yuan * 100)

export interface Bid {
  id: number
  userId: number
  userName: string
  /** In fen. */
  price: number
  time: number
}

/** The data about the bidding for a product that is sold at auction. Amounts are in fen. */
export interface Lot {
  startTime: number
  endTime: number
  startingPrice: number
  bidIncrement: number
  /** Deposit for this lot. 0 if the lot needs no deposit, or only the deposit for the whole auction. */
  deposit: number
  /** Highest bid first. */
  bids: Bid[]
  /**
   * False only while a winner has not paid for the lot. Before the end of the auction, the value is true.
   */
  isPaid: boolean
}

export interface GroupBuy {
  /** Price of one share, in points. */
  pointsPrice: number
  startTime: number
  endTime: number
  /** Number of shares into which the product is divided. Users may apply for more shares than there are. */
  shareCount: number
}

/** A combination of specification values, such as a size and a frame. */
export interface Variant {
  id: number
  specifications: string[]
  /** In fen or points, like the price of the product. */
  price: number
  stock: number
  /** Empty if the variant has no separate image. */
  imageKey: string
}

export interface Product extends ListingFields {
  id: number
  name: string
  /** Serial number on the blockchain; empty if the product is not registered there. */
  goodsSn: string
  /** How far buyers must have proved their identity, see `User.validateLevel`. */
  validateLevel: number
  /** In fen, or in points for products that are exchanged for points. */
  price: number
  /** List price before the discount. Null if there is no discount. */
  counterPrice: number | null
  specificationGroups: SpecificationGroup[]
  variants: Variant[]
  addTime: number
  /** Start of the sale. Null if the product is for sale without a start time. */
  onSellTime: number | null
  lot?: Lot
  groupBuy?: GroupBuy
  channelIds: number[]
}

const mallIdByCatalogueMall: Record<Artwork['mall'], Mall> = {
  main: Mall.main,
  ancient: Mall.main,
  cultural: Mall.cultural,
  modern: Mall.modern,
}

/** For each mall, the number n for which every nth artwork is sold at auction. */
const lotIntervalByMall: Record<Artwork['mall'], number> = { main: 5, ancient: 2, cultural: 5, modern: 4 }

function chooseSaleType({ mall, price }: Artwork, index: number): SaleType {
  if (index % lotIntervalByMall[mall] === 0) return SaleType.auction
  if (mall === 'main' && price < 3000) return SaleType.points
  if (mall === 'main' && price > 6000 && index % 3 === 0) return SaleType.groupBuy
  if (mall === 'cultural' && index % 7 === 3) return SaleType.points
  if (mall === 'modern' && index % 30 === 29) return SaleType.groupBuy
  return SaleType.fixed
}

/** Start and end of the lots, in milliseconds from now. The first two lots end or start while a user tries the app. */
const lotTimes: [start: number, end: number][] = [
  [-2 * HOUR, 5 * MINUTE],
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

const demoBidders = ['松下问', '蓝田暖玉', '半亩塘', '秋水', '石上泉']

function createLot(artwork: Artwork, lotIndex: number, baseTime: number): Lot {
  const [from, until] = lotTimes[lotIndex % lotTimes.length]
  const startingPrice = toFen(Math.max(1, Math.round(artwork.price * 0.06) * 10))
  const bidIncrement = toFen(
    artwork.price > 100000 ? 2000 : artwork.price > 10000 ? 500 : artwork.price > 1000 ? 50 : 10,
  )
  const bidCount = from < 0 ? (lotIndex * 5 + 3) % 8 : 0
  const bids = Array.from({ length: bidCount }, (_, index) => ({
    id: nextId(),
    userId: 900 + (index % demoBidders.length),
    userName: demoBidders[index % demoBidders.length],
    price: startingPrice + index * bidIncrement,
    time: baseTime + from + (index + 1) * MINUTE,
  }))
  return {
    startTime: baseTime + from,
    endTime: baseTime + until,
    startingPrice,
    bidIncrement,
    deposit: lotIndex % 3 === 1 ? 0 : toFen(Math.max(100, Math.round(artwork.price / 100000) * 1000)),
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

/**
 * For some hard-coded product ids, the app hides the price or shows "敬请期待" (coming soon). To show these cases, some
 * products get such an id: `main: { 7: 26881 }` is for the eighth artwork of the main mall.
 */
const specialIdsByMall: Partial<Record<Artwork['mall'], Record<number, number>>> = {
  main: { 7: 26881, 11: 21001 },
  ancient: { 7: 26882, 9: 21002 },
  modern: { 7: 26883 },
}

const createChainAddress = (id: number) => `0x${createHash('sha1').update(String(id)).digest('hex')}`

const createPlatformSerial = (id: number) => `VLM${String(id).padStart(9, '0')}`
/** The serial number of every third product is a blockchain address. The others have a number from the platform. */
const serialNumberCreators = [createChainAddress, createPlatformSerial, createPlatformSerial]

const withChannels = (product: Omit<Product, 'channelIds'>): Product => ({
  ...product,
  channelIds: findChannelIds(product),
})

function createProduct(artwork: Artwork, index: number, baseTime: number): Product {
  const id = specialIdsByMall[artwork.mall]?.[index] ?? artwork.id
  const saleType = chooseSaleType(artwork, index)
  const [from, until] = saleType === SaleType.fixed ? saleWindows[index % saleWindows.length] : [null, null]
  const hasSaleStarted = !from || from < 0
  const isSoldOut = saleType === SaleType.fixed && hasSaleStarted && index % 9 === 4
  // a product with the label "限时让价" (limited discount) needs a previous price
  const previousPrice = artwork.counterPrice ?? (until && Math.ceil(artwork.price / 8) * 10)
  // one yuan equals ten points
  const toPrice = (amount: number) => (saleType === SaleType.points ? amount * 10 : toFen(amount))
  return withChannels({
    id,
    artwork,
    name: artwork.name,
    saleType,
    mall: saleType === SaleType.points ? Mall.main : mallIdByCatalogueMall[artwork.mall],
    goodsSn: serialNumberCreators[index % serialNumberCreators.length](id),
    validateLevel: artwork.price > 100000 ? 1 : 0,
    price: toPrice(artwork.price),
    counterPrice: previousPrice && saleType === SaleType.fixed ? toFen(previousPrice) : null,
    specificationGroups: toSpecificationGroups(artwork, id),
    variants: artwork.variants.map(({ values, price: amount, stock }, index) => ({
      id: id * 100 + index + 1,
      specifications: values.length ? values : ['标准'],
      price: toPrice(amount),
      stock: isSoldOut ? 0 : stock,
      imageKey: index ? (artwork.detailImageKeys[index] ?? '') : '',
    })),
    addTime: baseTime - (index + 1) * 7 * HOUR,
    onSellTime: from && baseTime + from,
    offShelvesTime: until && baseTime + until,
    lot:
      saleType === SaleType.auction
        ? createLot(artwork, index / lotIntervalByMall[artwork.mall], baseTime)
        : undefined,
    groupBuy:
      saleType === SaleType.groupBuy
        ? {
            pointsPrice: Math.round(artwork.price / 10),
            startTime: baseTime - DAY,
            endTime: baseTime + 9 * DAY,
            shareCount: 60,
          }
        : undefined,
  })
}

function createCollectible(artwork: Artwork, index: number, baseTime: number): Product {
  const id = 9001 + index
  const price = toFen(calculateCopyPrice(artwork))
  return withChannels({
    ...createProduct(artwork, 1, baseTime),
    id,
    name: `${artwork.name} · 数字藏品`,
    saleType: SaleType.digital,
    mall: Mall.digital,
    goodsSn: createChainAddress(id),
    validateLevel: 0,
    price,
    counterPrice: null,
    variants: [{ id: id * 100 + 1, specifications: ['标准'], price, stock: 800, imageKey: '' }],
    onSellTime: null,
    offShelvesTime: null,
    addTime: baseTime - index * DAY,
  })
}

/** Start and end of the first four group buys, in milliseconds from now. All others run for ten days. */
const groupBuyTimes = [
  [-DAY, 9 * DAY],
  [-DAY, 5 * MINUTE],
  [-6 * DAY, -3 * HOUR],
  [20 * HOUR, 4 * DAY],
]

function scheduleGroupBuys(products: Product[], baseTime: number) {
  const groupBuys = products.flatMap(({ groupBuy }) => groupBuy ?? [])
  for (const [index, [from, until]] of groupBuyTimes.entries())
    Object.assign(groupBuys[index], { startTime: baseTime + from, endTime: baseTime + until })
}

/** Lets the first demo user win a lot, which is not paid yet, and be outbid on another lot. */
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
  // the demo user has paid no deposit for this lot, so it must not require one
  runningLot.deposit = 0
  addBid(runningLot, firstUser, now() - 20 * MINUTE)
  addBid(runningLot, secondUser, now() - 5 * MINUTE)
}

function createProducts(): Product[] {
  const baseTime = now()
  const nextIndexByMall: Record<Artwork['mall'], number> = { main: 0, ancient: 0, cultural: 0, modern: 0 }
  const products = artworks.map((artwork) =>
    createProduct(artwork, nextIndexByMall[artwork.mall]++, baseTime),
  )
  addDemoBids(products)
  scheduleGroupBuys(products, baseTime)
  const uniqueArtworks = artworks.filter(({ mall }) => mall !== 'cultural')
  const collectibles = new Set([
    ...uniqueArtworks.filter(({ imageKey }) => /^(ink|oil|porcelain)/.test(imageKey)).slice(0, 24),
    ...uniqueArtworks
      .filter(({ imageKey, mall }) => /^(calligraphy|jade|bronze)/.test(imageKey) && mall === 'ancient')
      .slice(0, 12),
    ...copiedArtworks,
  ])
  return [
    ...products,
    ...[...collectibles].map((artwork, index) => createCollectible(artwork, index, baseTime)),
  ]
}

/** Products listed in the malls. */
export const products = createState(createProducts)

/** Lots that are listed only on the page of their auction, not in the malls. */
export const auctionLots = createState((): Product[] => [])

export const listAllProducts = () => [...products.value, ...auctionLots.value]

export const findProduct = (id: unknown) => {
  const hasId = (product: Product) => product.id === Number(id)
  return products.value.find(hasId) ?? auctionLots.value.find(hasId)
}

export const findCollectible = (artwork: Artwork) =>
  products.value.find((product) => product.artwork === artwork && product.saleType === SaleType.digital)!

/**
 * Creates a lot that only the page of its auction lists. If the auction has started, the lot gets demo bids at regular
 * intervals.
 */
export function createAuctionLot(
  artwork: Artwork,
  index: number,
  { startTime, endTime, deposit }: Pick<Lot, 'startTime' | 'endTime' | 'deposit'>,
): Product {
  const lot = createLot(artwork, index, startTime)
  const bidCount = startTime < now() ? (index * 5 + 3) % 8 : 0
  const bidInterval = (Math.min(endTime, now()) - startTime) / (bidCount + 1)
  const bids = Array.from({ length: bidCount }, (_, bidIndex) => ({
    id: nextId(),
    userId: 900 + ((index + bidIndex) % demoBidders.length),
    userName: demoBidders[(index + bidIndex) % demoBidders.length],
    price: lot.startingPrice + bidIndex * lot.bidIncrement,
    time: Math.round(startTime + (bidIndex + 1) * bidInterval),
  }))
  return {
    ...createProduct(artwork, 0, startTime),
    id: artwork.id,
    goodsSn: serialNumberCreators[index % serialNumberCreators.length](artwork.id),
    validateLevel: 0,
    lot: { ...lot, startTime, endTime, deposit, bids: bids.reverse() },
    channelIds: [],
  }
}

export function findVariant(id: unknown): { product: Product; variant: Variant } | undefined {
  for (const product of listAllProducts()) {
    const variant = product.variants.find((variant) => variant.id === Number(id))
    if (variant) return { product, variant }
  }
  return undefined
}

/** Removes ordered products from the stock. Returns false if the stock is too low. */
export function takeStock(variantId: number, count: number): boolean {
  const variant = findVariant(variantId)?.variant
  if (!variant || variant.stock < count) return false
  variant.stock -= count
  return true
}

export function returnStock(variantId: number, count: number) {
  const variant = findVariant(variantId)?.variant
  if (variant) variant.stock += count
}

/** A lot is sold if it has ended with a bid. Other products are sold if they are out of stock. */
export const isSold = ({ lot, variants }: Product) =>
  lot ? lot.endTime <= now() && lot.bids.length > 0 : variants.every(({ stock }) => stock <= 0)

/** For a lot, this is the highest bid, or the starting price if there is no bid. */
export const getCurrentPrice = ({ lot, price }: Product) =>
  lot ? (lot.bids[0]?.price ?? lot.startingPrice) : price

/**
 * Amount in fen that a product costs in addition to the points. Only products for more than 10,000 points have one.
 */
export const getPointsSurcharge = ({ price }: Product) => (price > 10_000 ? toFen(99) : 0)

export const getArtUrl = (origin: string, key: string) => `${origin}/art/${key}.jpg`

const formatTimeOrNull = (time: number | null | undefined) => (time ? formatServerTime(time) : null)

export function toAuthor({ artwork }: Pick<Product, 'artwork'>, origin: string) {
  const artist = artists.find(({ id }) => id === artwork.artistId)
  if (!artist) return null
  const { id, name, isContractArtist, portrait } = artist
  return { id, name, pic: getArtUrl(origin, portrait), sign: isContractArtist, on: true }
}

export function toProductSummary(product: Product, origin: string): ProductSummary {
  const { lot, groupBuy } = product
  const isForPoints = product.saleType === SaleType.points
  return {
    id: product.id,
    name: product.name,
    picUrl: getArtUrl(origin, product.artwork.imageKey),
    goodsSn: product.goodsSn,
    brandId: isForPoints ? 0 : product.artwork.brandId,
    saleType: product.saleType,
    tradingPlatform: product.mall,
    sold: isSold(product),
    // some pages of the app also read prices in points and the current bid from `retailPrice`
    retailPrice: isForPoints ? product.price : (groupBuy?.pointsPrice ?? toYuan(getCurrentPrice(product))),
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

export const findCategoryById = (id: unknown) => allCategories.find((category) => category.id === Number(id))

/** Ids of the category and of everything below it. */
export const findCategoryTreeIds = (id: unknown) =>
  new Set((findCategoryById(id) ? withDescendants(findCategoryById(id)!) : []).map((category) => category.id))

defineControls({
  /**
   * Adds many products to a channel and its first subchannel, for benchmarks. `rows` is the number of products.
   */
  addProducts({ channelId, rows = 2000, saleType = SaleType.fixed }) {
    const channel = findChannelById(channelId)
    if (!channel) throw new Error(`unknown channel ${channelId}`)
    const baseTime = now()
    const newProducts = Array.from({ length: Number(rows) }, (_, index): Product => {
      const product = createProduct(artworks[index % artworks.length], 1, baseTime)
      const isLot = Number(saleType) === SaleType.auction
      return {
        ...product,
        id: nextId() + 1_000_000,
        name: `${product.name} ${index + 1}`,
        saleType: isLot ? SaleType.auction : SaleType.fixed,
        mall: channel.mall,
        lot: isLot ? createLot(product.artwork, 4, baseTime) : undefined,
        channelIds: [channel.id, ...channel.child.slice(0, 1).map(({ id }) => id)],
      }
    })
    products.value.push(...newProducts)
  },
})
