import { Mall, SaleType } from '@/domain/product/records'
import {
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  type Call,
  type SignedInCall,
} from '../core/endpoints'
import { createState, nextId } from '../core/state'
import { couponRow, couponValue, spendCoupons, usableCoupons, type BoughtLine } from './coupon'
import {
  artUrl,
  categoryBranch,
  fen,
  products,
  findProduct,
  toProductSummary,
  takeStock,
  type Product,
} from './products'
import { filmsOf, storyOf } from './productDetails'
import { openOrder, OrderType, settle } from './order'

const REFUSED = 700

const isDigital = ({ saleType }: Product) => saleType === SaleType.digital

/** The physical piece that a digital collectible belongs to. */
const pieceOf = (one: Product) =>
  products.value.find((other) => other.work === one.work && !isDigital(other)) ?? one

function collectible({ input, origin }: Call) {
  const one = findProduct(input.goodsId)
  if (!one) return reject(402, '藏品已下架')
  const outside = (name: string) => `${origin}/outside/${name}?goods=${one.id}`
  return {
    ...toProductSummary(pieceOf(one), origin),
    // it hangs on a wall of the viewer's choice
    picUrl: artUrl(origin, `${one.work.art}-0`),
    goodsSn: one.goodsSn,
    detail: storyOf(one, origin),
    microVideo: filmsOf(one, origin),
    threeDSpaceLink: outside('space'),
    vrLink: one.id % 2 ? outside('space') : '',
    aRLink: one.id % 2 ? outside('ar') : '',
    aiMusic: null,
  }
}

const line = (one: Product): BoughtLine[] => [{ goods: one, price: one.price, number: 1 }]

/** How a buyer has signed a piece, and what the signature is read with, by order. */
export const signatures = createState(() => new Map<number, { digitalSource: string; password: string }>())

/** Invited guests pay three tenths; else the first coupon counts, and only that is used up. */
function order({ input, user }: SignedInCall) {
  const one = findProduct(input.goodsId)
  if (!one || !isDigital(one)) return reject(REFUSED, '藏品已下架')
  if (!input.source || !input.password) return reject(REFUSED, '请填写私人签名和密码')
  const isGuest = Number(input.couponUser) === 1
  if (isGuest && !user.couponUser) return reject(REFUSED, '您还不是特邀嘉宾')
  const couponIds = isGuest ? [] : (input.couponId as number[]).slice(0, 1)
  const discountPrice = isGuest
    ? one.price - Math.round(one.price * 0.3)
    : couponIds.reduce((total, id) => total + couponValue(user.id, id, line(one)), 0)
  if (couponIds.length && !discountPrice) return reject(REFUSED, '所选优惠券已不可用，请重新选择')
  const orderPrice = one.price - discountPrice
  if (fen(Number(input.goodsPrice)) !== orderPrice) return reject(REFUSED, '价格已变化，请重新选购')
  const [product] = one.products
  if (!takeStock(product.id, 1)) return reject(REFUSED, '藏品已售罄')

  spendCoupons(couponIds)
  const opened = openOrder({
    userId: user.id,
    orderType: OrderType.goods,
    tradingType: Mall.digital,
    brandName: '',
    goods: [
      {
        id: nextId(),
        goodsId: one.id,
        productId: product.id,
        name: one.name,
        art: one.work.art,
        specifications: product.specifications,
        price: one.price,
        number: 1,
        freeShipping: true,
        brandId: one.work.brand,
      },
    ],
    message: '',
    couponIds,
    goodsPrice: one.price,
    discountPrice,
    orderPrice,
    actualPrice: orderPrice,
    isEarnestMoneyOrder: false,
  })
  signatures.value.set(opened.id, {
    digitalSource: String(input.source),
    password: String(input.password),
  })
  if (!orderPrice) settle(opened)
  return { orderId: opened.id }
}

defineEndpoints({
  'goods/getDigitIndex'({ input: { searchData, categoryId, ...place }, origin }) {
    const branch = categoryId ? categoryBranch(categoryId) : undefined
    const found = products.value.filter(
      (one) =>
        isDigital(one) &&
        one.name.includes(String(searchData ?? '')) &&
        (branch?.has(one.work.category) ?? true),
    )
    const { rows, total, totalPages } = paginate(found, place)
    const data = rows.map(({ id, name, work }) => ({ goodsId: id, name, goodsPic: artUrl(origin, work.art) }))
    return searchData === undefined ? { data, total } : { data, totalPages }
  },
  'goods/vlDigitDetails': collectible,
  'coupon/nftCouponUsable'({ input, user }) {
    const one = findProduct(input.goodsId)
    return user && one ? usableCoupons(user.id, line(one)).map(couponRow) : []
  },
  'order/submitDigitalTrading': requireUser(order),
})
