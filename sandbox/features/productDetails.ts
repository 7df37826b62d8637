import { readdirSync } from 'node:fs'
import { questionsAbout, type ProductDetails, type Question } from '@/domain/product/detail/record'
import { Mall, SaleType } from '@/domain/product/records'
import { brands } from '../catalogue'
import {
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type Call,
  type Fields,
} from '../core/endpoints'
import { createState, HOUR, now } from '../core/state'
import { artUrl, authorOf, products, findProduct, toProductSummary, yuan, type Product } from './products'

export interface Collected {
  valueId: number
  addTime: number
}

/** The first user has found something nearly every day. */
const foundBefore = (): Collected[] =>
  products.value
    .filter(({ saleType }, place) => saleType !== SaleType.digital && place % 12 === 8)
    .slice(0, 13)
    .map(({ id }, place) => ({ valueId: id, addTime: now() - (place + 2) * 9 * HOUR }))

/** What each user has collected, newest first, by user id. */
export const collected = createState(() => new Map([[1, foundBefore()]]))

/** Other trades add their part of the record here: auctions, points goods, footprints. */
export const detailParts: ((one: Product, call: Call) => Fields | void)[] = []

const questions: Question[] = [
  {
    id: 1,
    question: '作品如何包装和运输？',
    answer: '由专人点交，以无酸纸、气柱与木箱分层包装，全程保价。大件作品会在发货前与您确认收货时间。',
    goodsType: [1, 5],
  },
  {
    id: 2,
    question: '收到作品后发现损坏怎么办？',
    answer: '请保留外箱并在 48 小时内联系在线客服，上传开箱照片或视频，我们会安排检测与赔付。',
    goodsType: [1, 5],
  },
  {
    id: 3,
    question: '可以开具发票吗？',
    answer: '可以。订单完成后联系在线客服，提供抬头与税号即可。',
    goodsType: [5],
  },
  {
    id: 4,
    question: '古代艺术品是否附带检测报告？',
    answer: '每件均附检测报告与专家意见书，可在本页的鉴定报告中查看。',
    goodsType: [1],
  },
]

export const escaped = (html: string) =>
  html.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')

export const storyOf = ({ work }: Product, origin: string) =>
  work.description.replace(/\{art:([^}]+)\}/g, (_, key) => artUrl(origin, key))

/** The themed malls and the one for points store their descriptions escaped. */
function descriptionOf(one: Product, origin: string) {
  const { mall, saleType } = one
  const html = storyOf(one, origin)
  return mall === Mall.main && saleType !== SaleType.points ? html : escaped(html)
}

const films = new Set(readdirSync(new URL('../media/pieces', import.meta.url)))

/** The piece itself, turning once: a few have such a film. */
export const filmsOf = ({ work }: Product, origin: string) =>
  films.has(`${work.art}.mp4`) ? [`${origin}/media/pieces/${work.art}.mp4`] : []

function detailOf(one: Product, { origin, user }: Call): ProductDetails {
  const { work } = one
  const brand = brands.find(({ id }) => id === work.brand)
  const pictures = [work.art, ...work.views].map((key) => artUrl(origin, key))
  return {
    info: {
      ...toProductSummary(one, origin),
      brief: [work.material, work.size].filter(Boolean).join(' · '),
      gallery: [...pictures, ...filmsOf(one, origin)],
      detail: descriptionOf(one, origin),
      validateLevel: one.validateLevel,
      threeDSpaceLink: one.id % 2 ? `${origin}/outside/space?goods=${one.id}&view=room` : '',
      aRLink: one.id % 2 ? `${origin}/outside/ar?goods=${one.id}` : '',
      channels: one.channels,
    },
    attribute: work.attributes.map(({ name, value }) => ({ attribute: name, value })),
    issue: one.mall === Mall.modern ? questionsAbout(5, questions) : questions,
    brand: brand ? { id: brand.id, name: brand.name, picUrl: artUrl(origin, brand.logo), usable: 0 } : null,
    author: authorOf(one, origin),
    specificationList: one.groups,
    productList: one.products.map(({ id, specifications, price, number, art }) => ({
      id,
      specifications,
      price: yuan(price),
      number,
      url: art && artUrl(origin, art),
    })),
    userHasCollect: collected.value.get(user?.id ?? 0)?.some(({ valueId }) => valueId === one.id) ? 1 : 0,
  }
}

defineEndpoints({
  'goods/detail'(call) {
    const one = findProduct(call.input.id)
    if (!one) return reject(402, '商品已下架')
    return Object.assign(detailOf(one, call), ...detailParts.map((part) => part(one, call)))
  },

  'collect/addordelete': requireUser(({ input, user }) => {
    // whatever kind it is collected as, there is one list
    const valueId = Number(input.valueId)
    const mine = collected.value.get(user.id) ?? []
    const others = mine.filter((one) => one.valueId !== valueId)
    const isAdded = others.length === mine.length
    collected.value.set(user.id, isAdded ? [{ valueId, addTime: now() }, ...mine] : others)
    return { type: isAdded ? 'add' : 'delete' }
  }),

  'tracking/addPage': () => undefined,
})

defineControls({
  /** Puts a goods into another state: {id, sellsIn, leavesIn} in ms from now, {level, price, stock, serial}. */
  goods({ id, sellsIn, leavesIn, level, price, stock, serial }) {
    const one = findProduct(id)
    if (!one) throw new Error(`no goods ${id}`)
    if (sellsIn !== undefined) one.onSellTime = now() + Number(sellsIn)
    if (leavesIn !== undefined) one.offShelvesTime = now() + Number(leavesIn)
    if (level !== undefined) one.validateLevel = Number(level)
    if (serial !== undefined) one.goodsSn = String(serial)
    for (const product of one.products) {
      if (price !== undefined) product.price = Number(price)
      if (stock !== undefined) product.number = Number(stock)
    }
  },
})
