import type { AvailableCoupon } from '@/domain/coupon/availableCoupons'
import { Mall, SaleType } from '@/domain/product/records'
import type { CategoryRow } from '@/domain/storefront/category/categories'
import { artists, brands, categories, type Category, type Artwork } from '../catalogue'
import { paginate, reject, defineEndpoints, createCustomReply, type JsonObject } from '../core/endpoints'
import { createState, now } from '../core/state'
import { getBanners } from './banners'
import { findChannelById } from './channels'
import { orders, OrderStatus } from './order'
import {
  allCategories,
  getArtUrl,
  toAuthor,
  findCategoryTreeIds,
  findCategoryById,
  getCurrentPrice,
  listAllProducts,
  products,
  findProduct,
  toProductSummary,
  isSold,
  toYuan,
  type Product,
} from './products'
import { escapeHtml } from './productDetails'
import { saveSearch } from './search'

const hasValue = (value: unknown) =>
  value !== undefined && value !== '' && value !== 'null' && value !== 'undefined'

/** Parses a range such as "30~50cm", "500", "50cm以下" (below) or "2010以前" (before). */
function parseRange(text: string): [number, number] {
  const numbers = text.match(/\d+/g)?.map(Number) ?? []
  if (/以下|以前/.test(text)) return [0, numbers[0]]
  if (/以上/.test(text)) return [numbers[0], Infinity]
  return [numbers[0] ?? 0, numbers[1] ?? numbers[0] ?? Infinity]
}

const isInRange = (value: number, [minimum, maximum]: [number, number]) =>
  value >= minimum && value <= maximum

const themePatterns: [theme: string, pattern: RegExp][] = [
  ['人物', /不倒翁|拥抱|对话/],
  ['卡通', /手办/],
  ['动物', /鹤|猫|锦鲤|兔|虎|蝉/],
  ['抽象', /抽象|色域|浪|群山/],
  ['静物', /瓶|杯|碗|盘|炉|筒|罐|水果|叶/],
]

/** Also searches the kind, because titles such as "山君" (a tiger) don't always name what the picture shows. */
const findTheme = ({ kind, name }: Artwork) =>
  themePatterns.find(([, pattern]) => pattern.test(`${kind} ${name}`))?.[0] ?? '其他'

const getLongestSide = ({ size }: Artwork) => Math.max(...(size.match(/\d+/g)?.map(Number) ?? [0]))

/** Names of a category and of the categories above it. */
function getCategoryNames(id: number | undefined): string[] {
  const category = findCategoryById(id)
  return category ? [category.name, ...getCategoryNames(category.parentId)] : []
}

const getSearchText = ({ name, artwork }: Product, artistName = toAuthor({ artwork }, '')?.name) =>
  [
    name,
    artistName,
    artwork.material,
    ...getCategoryNames(artwork.categoryId),
    brands.find(({ id }) => id === artwork.brandId)?.name,
  ].join(' ')

/** Whether each word of the search text occurs in a product's name, artist, material, categories or brand. */
export const matchesSearch = (product: Product, searchText: string) =>
  searchText
    .split(/\s+/)
    .filter(Boolean)
    .every((word) => getSearchText(product).toLowerCase().includes(word.toLowerCase()))

/**
 * The filters of product lists, by their name in the request. The functions decide whether a product matches the
 * requested value.
 */
const productFilters: Record<string, (product: Product, value: string) => boolean> = {
  tradingPlatform: ({ mall }, value) => mall === Number(value),
  channelId: (product, value) => product.channelIds.includes(Number(value)),
  parentCategoryId: ({ artwork }, value) =>
    value === '0' || findCategoryTreeIds(value).has(artwork.categoryId),
  categoryId: ({ artwork }, value) =>
    value === '0' || value.split(',').some((id) => findCategoryTreeIds(id).has(artwork.categoryId)),
  keyword: matchesSearch,
  saleType: ({ saleType }, value) => saleType === Number(value),
  sold: (product, value) => isSold(product) === (value === 'true'),
  // exclude products that cost points, because coupons only reduce prices in money
  couponId: ({ saleType }) =>
    [SaleType.fixed, SaleType.auction, SaleType.digital].some((type) => type === saleType),
  brandId: ({ artwork }, value) => artwork.brandId === Number(value),
  authorId: ({ artwork }, value) => artwork.artistId === Number(value),
  // simulates recommendations: each artist recommends artworks by some other artists
  referrerId: ({ artwork }, value) =>
    artwork.artistId !== Number(value) && (artwork.artistId ?? 0) % 5 === Number(value) % 5,
  min: (product, value) => toYuan(getCurrentPrice(product)) >= Number(value),
  max: (product, value) => toYuan(getCurrentPrice(product)) <= Number(value),
  subject: ({ artwork }, value) => findTheme(artwork) === value,
  // `size2` is a range for the longest side in cm, and `age` a range for the year of creation
  size2: ({ artwork }, value) => isInRange(getLongestSide(artwork), parseRange(value)),
  age: ({ artwork }, value) => isInRange(Number(artwork.year) || 0, parseRange(value)),
}

const productComparators: Record<string, (a: Product, b: Product) => number> = {
  add_time: (a, b) => a.addTime - b.addTime,
  retail_price: (a, b) => getCurrentPrice(a) - getCurrentPrice(b),
  name: (a, b) => a.name.localeCompare(b.name, 'zh'),
}

function findProducts(input: JsonObject): Product[] {
  const activeFilters = Object.entries(productFilters).filter(([field]) => hasValue(input[field]))
  const matchingProducts = products.value.filter(
    (product) =>
      (product.mall !== Mall.digital || hasValue(input.tradingPlatform)) &&
      activeFilters.every(([field, matches]) => matches(product, String(input[field]))),
  )
  const comparator = productComparators[String(input.sort)]
  if (!comparator) return matchingProducts
  return matchingProducts.sort(input.order === 'asc' ? comparator : (a, b) => comparator(b, a))
}

const toCategoryRow = (
  category: Category,
  origin: string,
  maxLevel = 3,
): CategoryRow & { picUrl: string } => ({
  id: category.id,
  name: category.name,
  iconUrl: getArtUrl(origin, category.icon),
  picUrl: getArtUrl(origin, category.banner),
  childs:
    category.level < maxLevel ? category.children.map((child) => toCategoryRow(child, origin, maxLevel)) : [],
})

const getVisibleLevelCount = (mall: Artwork['mall']) => (mall === 'main' || mall === 'ancient' ? 3 : 2)

const getVisibleCategoryId = ({ categoryId, mall }: Artwork) =>
  getVisibleLevelCount(mall) === 3 ? categoryId : findCategoryById(categoryId)?.parentId

const mainMallTree = [...categories.ancient, ...categories.main]
const categoryTreeByMall: Record<Mall, Category[]> = {
  [Mall.main]: mainMallTree,
  [Mall.digital]: mainMallTree,
  [Mall.cultural]: categories.cultural,
  [Mall.modern]: categories.modern,
}
const getCategoryTree = (platform: unknown) => categoryTreeByMall[Number(platform) as Mall] ?? mainMallTree

/** Free coupons that the home pages offer at the moment. */
export const couponsOnOffer = createState((): AvailableCoupon[] => [])

defineEndpoints({
  'goods/list'({ input, user, origin }) {
    if (user && hasValue(input.keyword)) saveSearch(user.id, String(input.keyword))
    const matchingProducts = findProducts(input)
    const { rows, totalPages } = paginate(matchingProducts, input)
    const categoryIds = new Set(matchingProducts.map(({ artwork }) => getVisibleCategoryId(artwork)))
    return {
      goodsList: rows.map((product) => toProductSummary(product, origin)),
      totalPages,
      filterCategoryList: allCategories
        .filter(({ id }) => categoryIds.has(id))
        .map((category) => toCategoryRow(category, origin)),
    }
  },
  'goods/related'({ input, origin }) {
    const product = findProduct(input.id)
    if (!product) return reject(402, '商品不存在')
    const calculateSimilarity = (otherProduct: Product) =>
      Number(otherProduct.artwork.categoryId === product.artwork.categoryId) * 2 +
      Number(otherProduct.artwork.brandId === product.artwork.brandId)
    const otherProducts = products.value.filter(
      (otherProduct) =>
        otherProduct.mall === product.mall &&
        otherProduct !== product &&
        otherProduct.saleType !== SaleType.points &&
        !isSold(otherProduct),
    )
    return {
      goodsList: otherProducts
        .sort((a, b) => calculateSimilarity(b) - calculateSimilarity(a))
        .slice(0, 6)
        .map((otherProduct) => toProductSummary(otherProduct, origin)),
    }
  },
  'goods/count': () => ({ goodsCount: products.value.length }),
  /**
   * Returns the tabs of a category page: the subcategories or, if there are none, the other categories with the same
   * parent.
   */
  'goods/category'({ input: { id }, origin }) {
    const category = findCategoryById(id)
    const channel = findChannelById(id)
    if (!category && !channel) return reject(402, '分类不存在')
    if (channel) {
      const parent = findChannelById(channel.parent) ?? channel
      const toIdAndName = ({ id, name }: { id: number; name: string }) => ({ id, name })
      const siblings = channel.child.length ? channel.child : channel.parent ? parent.child : [channel]
      return {
        brotherCategory: siblings.map(toIdAndName),
        currentCategory: toIdAndName(channel.child[0] ?? channel),
        parentCategory:
          channel === parent && !channel.child.length ? { id: 0, name: channel.name } : toIdAndName(parent),
      }
    }
    const parent = (!category!.children.length && findCategoryById(category!.parentId)) || category!
    return {
      brotherCategory: (parent.children.length ? parent.children : [parent]).map((category) =>
        toCategoryRow(category, origin),
      ),
      currentCategory: toCategoryRow(category!.children[0] ?? category!, origin),
      parentCategory: toCategoryRow(parent, origin),
    }
  },

  'catalog/index': ({ input, origin }) => ({
    categoryList: getCategoryTree(input.platform).map((category) =>
      toCategoryRow(category, origin, getVisibleLevelCount(category.mall)),
    ),
  }),
  'catalog/current'({ input, origin }) {
    const category = findCategoryById(input.id)
    if (!category) return reject(402, '分类不存在')
    return { currentCategory: toCategoryRow(category, origin) }
  },

  'brand/list'({ input, origin }) {
    const channel = findChannelById(input.channeId)
    const rows = brands.map(({ id, name, introduction, logo }) => ({
      id,
      name,
      simpleName: name.slice(0, 4),
      desc: introduction,
      picUrl: getArtUrl(origin, logo),
      usable: 0,
      goodsNumber: products.value.filter(
        ({ artwork, mall }) =>
          artwork.brandId === id && mall === Number(input.platform ?? channel?.mall ?? 0),
      ).length,
    }))
    return { brandList: channel ? paginate(rows, input).rows : [] }
  },

  /**
   * Returns the artists whose products the main mall sells. With type 2, returns the artists who recommend products.
   */
  'chain/authors/list'({ input: { type }, origin }) {
    const filterName = Number(type) === 2 ? 'referrerId' : 'authorId'
    const rows = artists.flatMap(({ id, name, introduction, portrait }) => {
      const artistProducts = products.value.filter(
        (product) => product.mall === Mall.main && productFilters[filterName](product, String(id)),
      )
      const subcategoriesByParentName: Record<string, { id: number; name: string }[]> = {}
      for (const { artwork } of artistProducts) {
        const subcategory = findCategoryById(findCategoryById(artwork.categoryId)!.parentId)!
        const subcategories = (subcategoriesByParentName[findCategoryById(subcategory.parentId)!.name] ??= [])
        if (!subcategories.some(({ id }) => id === subcategory.id))
          subcategories.push({ id: subcategory.id, name: subcategory.name })
      }
      const artistRow = {
        id,
        authorName: name,
        description: escapeHtml(`<p>${introduction}</p>`),
        totalHeadPic: getArtUrl(origin, portrait).replace(/^\w+:\/\//, ''),
        category: subcategoriesByParentName,
      }
      return artistProducts.length ? [artistRow] : []
    })
    return createCustomReply({
      code: 200,
      msg: '成功',
      data: { authorsVoList: rows.slice(0, Number(type) === 2 ? 8 : 100) },
    })
  },

  'ad/list'({ input, origin }) {
    const banners = getBanners(String(input.position ?? ''), String(input.platform))
    return banners.map(({ name, imageKey, pagePath }, index) => ({
      id: index + 1,
      name,
      url: getArtUrl(origin, imageKey),
      link: pagePath,
      order: banners.length - index,
    }))
  },

  /** Returns the available coupons, the user's won but unpaid lots, and the lots on which the user was outbid. */
  'home/index'({ user }) {
    const lots = listAllProducts().flatMap(({ id, lot }) => (lot && user ? [{ id, ...lot }] : []))
    const isLeading = ({ bids }: (typeof lots)[number]) => bids[0]?.userId === user?.id
    // the latest order counts, because a lot can be offered again after its winner has cancelled the order
    const isOrderCancelled = (lotId: number) =>
      orders.value.find(({ lines }) => lines[0].goodsId === lotId)?.status === OrderStatus.cancelled
    return {
      couponList: couponsOnOffer.value,
      auctionList: lots
        .filter((lot) => lot.endTime <= now() && isLeading(lot) && !lot.isPaid && !isOrderCancelled(lot.id))
        .map(({ id }) => ({ id })),
      bidOutMap: lots
        .filter(
          (lot) =>
            lot.endTime > now() && !isLeading(lot) && lot.bids.some(({ userId }) => userId === user?.id),
        )
        .map(({ id, bids }) => ({ goodsId: id, currentPrice: toYuan(bids[0].price) })),
    }
  },
  'coupon/getUserCoupon': () => ({ couponList: couponsOnOffer.value }),
})
