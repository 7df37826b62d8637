import { Mall, SaleType } from '@/domain/product/records'
import {
  REJECTED,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  type EndpointRequest,
  type SignedInRequest,
} from '../core/endpoints'
import { createState, nextId } from '../core/state'
import {
  toCouponRow,
  calculateCouponDiscount,
  spendCoupons,
  findUsableCoupons,
  type PricedLine,
} from './coupon'
import {
  getArtUrl,
  findCategoryTreeIds,
  toFen,
  products,
  findProduct,
  toProductSummary,
  takeStock,
  type Product,
} from './products'
import { getVideoUrls, toDescriptionHtml } from './productDetails'
import { createOrder, OrderType, markPaid } from './order'
import { matchesSearch } from './storefront'

const isDigital = ({ saleType }: Product) => saleType === SaleType.digital

/** Finds the product that sells the original of a digital artwork. If there is none, returns the digital product. */
const findPhysicalProduct = (product: Product) =>
  products.value.find(
    (otherProduct) => otherProduct.artwork === product.artwork && !isDigital(otherProduct),
  ) ?? product

function toCollectibleDetails({ input, origin }: EndpointRequest) {
  const product = findProduct(input.goodsId)
  if (!product) return reject(402, '藏品已下架')
  const toExternalUrl = (name: string) => `${origin}/outside/${name}?goods=${product.id}`
  return {
    ...toProductSummary(findPhysicalProduct(product), origin),
    // use image 0, which has no background, because the app displays the artwork on a wall
    picUrl: getArtUrl(origin, `${product.artwork.imageKey}-0`),
    goodsSn: product.goodsSn,
    detail: toDescriptionHtml(product, origin),
    microVideo: getVideoUrls(product, origin),
    threeDSpaceLink: toExternalUrl('space'),
    vrLink: product.id % 2 ? toExternalUrl('space') : '',
    aRLink: product.id % 2 ? toExternalUrl('ar') : '',
    aiMusic: null,
  }
}

const toPricedLines = (product: Product): PricedLine[] => [{ product, price: product.price, number: 1 }]

/** Private signatures that buyers add to their collectibles, and the passwords for viewing them, by order id. */
export const signaturesByOrderId = createState(
  () => new Map<number, { digitalSource: string; password: string }>(),
)

/** Special guests pay 30 % of the price. Other users can use one coupon. */
function submitOrder({ input, user }: SignedInRequest) {
  const product = findProduct(input.goodsId)
  if (!product || !isDigital(product)) return reject(REJECTED, '藏品已下架')
  if (!input.source || !input.password) return reject(REJECTED, '请填写私人签名和密码')
  const usesSpecialGuestPrice = Number(input.couponUser) === 1
  if (usesSpecialGuestPrice && !user.couponUser) return reject(REJECTED, '您还不是特邀嘉宾')
  const couponIds = usesSpecialGuestPrice ? [] : (input.couponId as number[]).slice(0, 1)
  const discount = usesSpecialGuestPrice
    ? product.price - Math.round(product.price * 0.3)
    : couponIds.reduce((total, id) => total + calculateCouponDiscount(user.id, id, toPricedLines(product)), 0)
  if (couponIds.length && !discount) return reject(REJECTED, '所选优惠券已不可用，请重新选择')
  const orderPrice = product.price - discount
  if (toFen(Number(input.goodsPrice)) !== orderPrice) return reject(REJECTED, '价格已变化，请重新选购')
  const [variant] = product.variants
  if (!takeStock(variant.id, 1)) return reject(REJECTED, '藏品已售罄')

  spendCoupons(couponIds)
  const order = createOrder({
    userId: user.id,
    orderType: OrderType.fixedPrice,
    tradingType: Mall.digital,
    brandName: '',
    lines: [
      {
        id: nextId(),
        goodsId: product.id,
        productId: variant.id,
        name: product.name,
        imageKey: product.artwork.imageKey,
        specifications: variant.specifications,
        price: product.price,
        number: 1,
        freeShipping: true,
        brandId: product.artwork.brandId,
      },
    ],
    message: '',
    couponIds,
    goodsPrice: product.price,
    discount,
    orderPrice,
    actualPrice: orderPrice,
    isEarnestMoneyOrder: false,
  })
  signaturesByOrderId.value.set(order.id, {
    digitalSource: String(input.source),
    password: String(input.password),
  })
  if (!orderPrice) markPaid(order)
  return { orderId: order.id }
}

defineEndpoints({
  'goods/getDigitIndex'({ input: { searchData, categoryId, ...pageInput }, origin }) {
    const categoryIds = categoryId ? findCategoryTreeIds(categoryId) : undefined
    const matchingProducts = products.value.filter(
      (product) =>
        isDigital(product) &&
        matchesSearch(product, String(searchData ?? '')) &&
        (categoryIds?.has(product.artwork.categoryId) ?? true),
    )
    const { rows, total, totalPages } = paginate(matchingProducts, pageInput)
    const collectibleRows = rows.map(({ id, name, artwork }) => ({
      goodsId: id,
      name,
      goodsPic: getArtUrl(origin, artwork.imageKey),
    }))
    return searchData === undefined ? { data: collectibleRows, total } : { data: collectibleRows, totalPages }
  },
  'goods/vlDigitDetails': toCollectibleDetails,
  'coupon/nftCouponUsable'({ input, user }) {
    const product = findProduct(input.goodsId)
    return user && product ? findUsableCoupons(user.id, toPricedLines(product)).map(toCouponRow) : []
  },
  'order/submitDigitalTrading': requireUser(submitOrder),
})
