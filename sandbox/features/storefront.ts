import type { OfferedCoupon } from '@/domain/coupon/offered'
import { Mall, SaleType } from '@/domain/product/records'
import type { CategoryRow } from '@/domain/storefront/category/categories'
import { artists, brands, categories, type Category, type Work } from '../catalogue'
import { paginate, reject, defineEndpoints, customReply, type Fields } from '../core/endpoints'
import { createState, now } from '../core/state'
import { bannersOf } from './banners'
import { channelById } from './channels'
import {
  allCategories,
  artUrl,
  authorOf,
  categoryBranch,
  categoryById,
  currentPrice,
  allProducts,
  products,
  findProduct,
  toProductSummary,
  isSold,
  yuan,
  type Product,
} from './products'
import { escaped } from './productDetails'
import { remember } from './search'

const given = (value: unknown) =>
  value !== undefined && value !== '' && value !== 'null' && value !== 'undefined'

/** "30~50cm", "500", "50cm以下", "2010以前" as bounds. */
function range(text: string): [number, number] {
  const numbers = text.match(/\d+/g)?.map(Number) ?? []
  if (/以下|以前/.test(text)) return [0, numbers[0]]
  if (/以上/.test(text)) return [numbers[0], Infinity]
  return [numbers[0] ?? 0, numbers[1] ?? numbers[0] ?? Infinity]
}

const within = (value: number, [low, high]: [number, number]) => value >= low && value <= high

const themes: [theme: string, hint: RegExp][] = [
  ['人物', /不倒翁|拥抱|对话/],
  ['卡通', /手办/],
  ['动物', /鹤|猫|锦鲤|兔|虎|蝉/],
  ['抽象', /抽象|色域|浪|群山/],
  ['静物', /瓶|杯|碗|盘|炉|筒|罐|水果|叶/],
]

const themeOf = ({ name }: Work) => themes.find(([, hint]) => hint.test(name))?.[0] ?? '其他'

const longestSide = ({ size }: Work) => Math.max(...(size.match(/\d+/g)?.map(Number) ?? [0]))

const words = ({ name, work }: Product, author = authorOf({ work }, '')?.name) =>
  [
    name,
    author,
    work.material,
    categoryById(work.category)?.name,
    brands.find(({ id }) => id === work.brand)?.name,
  ].join(' ')

/** One test for each field that a list can ask by; a field that is empty asks nothing. */
const filters: Record<string, (one: Product, value: string) => boolean> = {
  tradingPlatform: ({ mall }, value) => mall === Number(value),
  channelId: (one, value) => one.channels.includes(Number(value)),
  parentCategoryId: ({ work }, value) => value === '0' || categoryBranch(value).has(work.category),
  categoryId: ({ work }, value) =>
    value === '0' || value.split(',').some((id) => categoryBranch(id).has(work.category)),
  keyword: (one, value) =>
    value
      .split(/\s+/)
      .filter(Boolean)
      .every((word) => words(one).toLowerCase().includes(word.toLowerCase())),
  saleType: ({ saleType }, value) => saleType === Number(value),
  sold: (one, value) => isSold(one) === (value === 'true'),
  // coupons take money off, never points
  couponId: ({ saleType }) =>
    [SaleType.fixed, SaleType.auction, SaleType.digital].some((one) => one === saleType),
  brandId: ({ work }, value) => work.brand === Number(value),
  authorId: ({ work }, value) => work.artist === Number(value),
  // an artist recommends what a colleague of the same house has made
  referrerId: ({ work }, value) =>
    work.artist !== Number(value) && (work.artist ?? 0) % 5 === Number(value) % 5,
  min: (one, value) => yuan(currentPrice(one)) >= Number(value),
  max: (one, value) => yuan(currentPrice(one)) <= Number(value),
  subject: ({ work }, value) => themeOf(work) === value,
  size2: ({ work }, value) => within(longestSide(work), range(value)),
  age: ({ work }, value) => within(Number(work.year) || 0, range(value)),
}

const orders: Record<string, (one: Product, other: Product) => number> = {
  add_time: (one, other) => one.addTime - other.addTime,
  retail_price: (one, other) => currentPrice(one) - currentPrice(other),
  name: (one, other) => one.name.localeCompare(other.name, 'zh'),
}

function chosen(input: Fields): Product[] {
  const tests = Object.entries(filters).filter(([field]) => given(input[field]))
  const rows = products.value.filter(
    (one) =>
      (one.mall !== Mall.digital || given(input.tradingPlatform)) &&
      tests.every(([field, test]) => test(one, String(input[field]))),
  )
  const order = orders[String(input.sort)]
  if (!order) return rows
  return rows.sort(input.order === 'asc' ? order : (one, other) => order(other, one))
}

const categoryRow = (category: Category, origin: string, levels = 3): CategoryRow & { picUrl: string } => ({
  id: category.id,
  name: category.name,
  iconUrl: artUrl(origin, category.icon),
  picUrl: artUrl(origin, category.banner),
  childs: category.level < levels ? category.children.map((child) => categoryRow(child, origin, levels)) : [],
})

/** The trees of the two smaller malls are shown two levels deep. */
const levelsOf = (mall: Work['mall']) => (mall === 'main' || mall === 'ancient' ? 3 : 2)

const shownCategory = ({ category, mall }: Work) =>
  levelsOf(mall) === 3 ? category : categoryById(category)?.parent

const shared = [...categories.ancient, ...categories.main]
const trees: Record<Mall, Category[]> = {
  [Mall.main]: shared,
  [Mall.digital]: shared,
  [Mall.cultural]: categories.cultural,
  [Mall.modern]: categories.modern,
}
const treeOf = (platform: unknown) => trees[Number(platform) as Mall] ?? shared

/** Coupons that the homes offer; the coupon trade fills it. */
export const couponsOnOffer = createState((): OfferedCoupon[] => [])

defineEndpoints({
  'goods/list'({ input, user, origin }) {
    if (user && given(input.keyword)) remember(user.id, String(input.keyword))
    const found = chosen(input)
    const { rows, totalPages } = paginate(found, input)
    const shelves = new Set(found.map(({ work }) => shownCategory(work)))
    return {
      goodsList: rows.map((one) => toProductSummary(one, origin)),
      totalPages,
      filterCategoryList: allCategories
        .filter(({ id }) => shelves.has(id))
        .map((one) => categoryRow(one, origin)),
    }
  },
  'goods/related'({ input, origin }) {
    const one = findProduct(input.id)
    if (!one) return reject(402, '商品不存在')
    const close = (other: Product) =>
      Number(other.work.category === one.work.category) * 2 + Number(other.work.brand === one.work.brand)
    const others = products.value.filter(
      (other) =>
        other.mall === one.mall && other !== one && other.saleType !== SaleType.points && !isSold(other),
    )
    return {
      goodsList: others
        .sort((left, right) => close(right) - close(left))
        .slice(0, 6)
        .map((other) => toProductSummary(other, origin)),
    }
  },
  'goods/count': () => ({ goodsCount: products.value.length }),
  /** The strip of a category and its neighbours; of a category with children, the strip of these. */
  'goods/category'({ input: { id }, origin }) {
    const category = categoryById(id)
    const channel = channelById(id)
    if (!category && !channel) return reject(402, '分类不存在')
    if (channel) {
      const parent = channelById(channel.parent) ?? channel
      const row = ({ id, name }: { id: number; name: string }) => ({ id, name })
      const brothers = channel.child.length ? channel.child : channel.parent ? parent.child : [channel]
      return {
        brotherCategory: brothers.map(row),
        currentCategory: row(channel.child[0] ?? channel),
        parentCategory:
          channel === parent && !channel.child.length ? { id: 0, name: channel.name } : row(parent),
      }
    }
    const parent = (!category!.children.length && categoryById(category!.parent)) || category!
    return {
      brotherCategory: (parent.children.length ? parent.children : [parent]).map((one) =>
        categoryRow(one, origin),
      ),
      currentCategory: categoryRow(category!.children[0] ?? category!, origin),
      parentCategory: categoryRow(parent, origin),
    }
  },

  'catalog/index': ({ input, origin }) => ({
    categoryList: treeOf(input.platform).map((category) =>
      categoryRow(category, origin, levelsOf(category.mall)),
    ),
  }),
  'catalog/current'({ input, origin }) {
    const category = categoryById(input.id)
    if (!category) return reject(402, '分类不存在')
    return { currentCategory: categoryRow(category, origin) }
  },

  'brand/list'({ input, origin }) {
    const channel = channelById(input.channeId)
    const rows = brands.map(({ id, name, introduction, logo }) => ({
      id,
      name,
      simpleName: name.slice(0, 4),
      desc: introduction,
      picUrl: artUrl(origin, logo),
      usable: 0,
      goodsNumber: products.value.filter(
        ({ work, mall }) => work.brand === id && mall === Number(input.platform ?? channel?.mall ?? 0),
      ).length,
    }))
    return { brandList: channel ? paginate(rows, input).rows : [] }
  },

  /** Who has made works of the main mall, or recommends some. */
  'chain/authors/list'({ input: { type }, origin }) {
    const field = Number(type) === 2 ? 'referrerId' : 'authorId'
    const rows = artists.flatMap(({ id, name, introduction, portrait }) => {
      const own = products.value.filter((one) => one.mall === Mall.main && filters[field](one, String(id)))
      const category: Record<string, { id: number; name: string }[]> = {}
      for (const { work } of own) {
        const child = categoryById(categoryById(work.category)!.parent)!
        const group = (category[categoryById(child.parent)!.name] ??= [])
        if (!group.some((one) => one.id === child.id)) group.push({ id: child.id, name: child.name })
      }
      const person = {
        id,
        authorName: name,
        description: escaped(`<p>${introduction}</p>`),
        totalHeadPic: artUrl(origin, portrait).replace(/^\w+:\/\//, ''),
        category,
      }
      return own.length ? [person] : []
    })
    return customReply({
      code: 200,
      msg: '成功',
      data: { authorsVoList: rows.slice(0, Number(type) === 2 ? 8 : 100) },
    })
  },

  'ad/list'({ input, origin }) {
    const banners = bannersOf(String(input.position ?? ''), String(input.platform))
    return banners.map(({ name, art, link }, at) => ({
      id: at + 1,
      name,
      url: artUrl(origin, art),
      link,
      order: banners.length - at,
    }))
  },

  /** Coupons for everybody; unpaid wins and lost leads for the one whose token came along. */
  'home/index'({ user }) {
    const lots = allProducts().flatMap(({ id, lot }) => (lot && user ? [{ id, ...lot }] : []))
    const leads = ({ bids }: (typeof lots)[number]) => bids[0]?.userId === user?.id
    return {
      couponList: couponsOnOffer.value,
      auctionList: lots
        .filter((lot) => lot.endTime <= now() && leads(lot) && !lot.paid)
        .map(({ id }) => ({ id })),
      bidOutMap: lots
        .filter(
          (lot) => lot.endTime > now() && !leads(lot) && lot.bids.some(({ userId }) => userId === user?.id),
        )
        .map(({ id, bids }) => ({ goodsId: id, currentPrice: yuan(bids[0].price) })),
    }
  },
  'coupon/getUserCoupon': () => ({ couponList: couponsOnOffer.value }),
})
