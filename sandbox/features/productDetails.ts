import { readdirSync } from 'node:fs'
import { filterQuestions, type ProductDetails, type Question } from '@/domain/product/detail/details'
import { Mall, SaleType } from '@/domain/product/records'
import { brands } from '../catalogue'
import {
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type EndpointRequest,
  type JsonObject,
} from '../core/endpoints'
import { createState, HOUR, now } from '../core/state'
import {
  getArtUrl,
  toAuthor,
  products,
  findProduct,
  toProductSummary,
  toYuan,
  type Product,
} from './products'

export interface Favorite {
  /** Id of the product. */
  valueId: number
  addTime: number
}

const createDemoFavorites = (): Favorite[] =>
  products.value
    .filter(({ saleType }, index) => saleType !== SaleType.digital && index % 12 === 8)
    .slice(0, 13)
    .map(({ id }, index) => ({ valueId: id, addTime: now() - (index + 2) * 9 * HOUR }))

/** Favorite products by user id, newest first. */
export const favoritesByUserId = createState(() => new Map([[1, createDemoFavorites()]]))

/** Functions with which other features add fields to the product details, such as those about the auction. */
export const detailExtensions: ((product: Product, request: EndpointRequest) => JsonObject | void)[] = []

const frequentQuestions: Question[] = [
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

export const escapeHtml = (html: string) =>
  html.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')

export const toDescriptionHtml = ({ artwork }: Product, origin: string) =>
  artwork.description.replace(/\{art:([^}]+)\}/g, (_, key) => getArtUrl(origin, key))

/**
 * The real server escapes the HTML of most descriptions. Only products that the main mall sells for money have
 * unescaped descriptions.
 */
function encodeDescription(product: Product, origin: string) {
  const { mall, saleType } = product
  const html = toDescriptionHtml(product, origin)
  return mall === Mall.main && saleType !== SaleType.points ? html : escapeHtml(html)
}

const videoFiles = new Set(readdirSync(new URL('../media/pieces', import.meta.url)))

/** Some products have a video that shows them from all sides. For others, the list is empty. */
export const getVideoUrls = ({ artwork }: Product, origin: string) =>
  videoFiles.has(`${artwork.imageKey}.mp4`) ? [`${origin}/media/pieces/${artwork.imageKey}.mp4`] : []

function toProductDetails(product: Product, { origin, user }: EndpointRequest): ProductDetails {
  const { artwork } = product
  const brand = brands.find(({ id }) => id === artwork.brandId)
  const pictures = [artwork.imageKey, ...artwork.detailImageKeys].map((key) => getArtUrl(origin, key))
  return {
    info: {
      ...toProductSummary(product, origin),
      brief: [artwork.material, artwork.size].filter(Boolean).join(' · '),
      gallery: [...pictures, ...getVideoUrls(product, origin)],
      detail: encodeDescription(product, origin),
      validateLevel: product.validateLevel,
      threeDSpaceLink: product.id % 2 ? `${origin}/outside/space?goods=${product.id}&view=room` : '',
      aRLink: product.id % 2 ? `${origin}/outside/ar?goods=${product.id}` : '',
      channels: product.channelIds,
    },
    attribute: artwork.attributes.map(({ name, value }) => {
      // buyers of a print with a fixed price choose its size, so show all sizes
      const choice =
        product.saleType === SaleType.fixed
          ? product.specificationGroups.find((group) => group.name === name)
          : undefined
      return { attribute: name, value: choice?.valueList.map(({ value }) => value).join('、') ?? value }
    }),
    issue: product.mall === Mall.modern ? filterQuestions(5, frequentQuestions) : frequentQuestions,
    brand: brand
      ? { id: brand.id, name: brand.name, picUrl: getArtUrl(origin, brand.logo), usable: 0 }
      : null,
    author: toAuthor(product, origin),
    specificationList: product.specificationGroups,
    productList: product.variants.map(({ id, specifications, price, stock, imageKey }) => ({
      id,
      specifications,
      price: toYuan(price),
      number: stock,
      url: imageKey && getArtUrl(origin, imageKey),
    })),
    userHasCollect: favoritesByUserId.value.get(user?.id ?? 0)?.some(({ valueId }) => valueId === product.id)
      ? 1
      : 0,
  }
}

defineEndpoints({
  'goods/detail'(request) {
    const product = findProduct(request.input.id)
    if (!product) return reject(402, '商品已下架')
    return Object.assign(
      toProductDetails(product, request),
      ...detailExtensions.map((extendDetails) => extendDetails(product, request)),
    )
  },

  'collect/addordelete': requireUser(({ input, user }) => {
    // ignore the product type that the app sends, because all favorites are in one list
    const valueId = Number(input.valueId)
    const ownFavorites = favoritesByUserId.value.get(user.id) ?? []
    const otherFavorites = ownFavorites.filter((favorite) => favorite.valueId !== valueId)
    const isAdded = otherFavorites.length === ownFavorites.length
    favoritesByUserId.value.set(
      user.id,
      isAdded ? [{ valueId, addTime: now() }, ...ownFavorites] : otherFavorites,
    )
    return { type: isAdded ? 'add' : 'delete' }
  }),

  'tracking/addPage': () => undefined,
})

defineControls({
  /**
   * Changes a product. Parameters: `{ id, saleStartsIn, saleEndsIn, level, price, stock, serial }`. The start and end of
   * the sale are in milliseconds from now. `level` is the identity verification that buyers need. The price is in fen.
   */
  updateProduct({ id, saleStartsIn, saleEndsIn, level, price, stock, serial }) {
    const product = findProduct(id)
    if (!product) throw new Error(`unknown product ${id}`)
    if (saleStartsIn !== undefined) product.onSellTime = now() + Number(saleStartsIn)
    if (saleEndsIn !== undefined) product.offShelvesTime = now() + Number(saleEndsIn)
    if (level !== undefined) product.validateLevel = Number(level)
    if (serial !== undefined) product.goodsSn = String(serial)
    for (const variant of product.variants) {
      if (price !== undefined) variant.price = Number(price)
      if (stock !== undefined) variant.stock = Number(stock)
    }
  },
})
