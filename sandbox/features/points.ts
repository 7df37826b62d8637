import { SaleType } from '@/domain/product/records'
import { PointsEntryType } from '@/domain/points/records'
import { reject, defineEndpoints, requireUser, type JsonObject } from '../core/endpoints'
import { createState, nextId, now } from '../core/state'
import { findAddress } from './address'
import { hasFreeShipping, getSeller } from './cart'
import { toFen, findProduct, getPointsSurcharge, takeStock, toYuan, type Product } from './products'
import { detailExtensions } from './productDetails'
import { createOrder, paidOrCancelledListeners, OrderStatus, OrderType, markPaid, type Order } from './order'
import { recordPoints, calculatePointsBalance } from './pointsLedger'

/** The `errno` if a user can't exchange points for a product. */
const REJECTED = 740

/** A product that the user buys with points, with its price. */
interface PricedExchange {
  product: Product
  quantity: number
  points: number
  /** In fen. */
  money: number
}

function calculateExchangePrice(input: JsonObject): PricedExchange | undefined {
  const product = findProduct(input.goodsId)
  const quantity = Number(input.number)
  if (product?.saleType !== SaleType.points || !Number.isInteger(quantity) || quantity < 1) return undefined
  return {
    product,
    quantity,
    points: product.price * quantity,
    money: getPointsSurcharge(product) * quantity,
  }
}

const rejectUnavailable = () => reject(REJECTED, '该商品已不能兑换')

detailExtensions.push((product) => {
  if (product.saleType !== SaleType.points) return undefined
  return { pointsExchange: { number: product.variants[0].stock, pointsPrice: product.price } }
})

/** Gives the buyer back the points for a cancelled or refunded order. */
export const returnPoints = ({ userId, goodsPrice }: Order) =>
  void recordPoints(userId, PointsEntryType.returned, goodsPrice)

paidOrCancelledListeners.push((order) => {
  if (order.orderType === OrderType.points && order.status === OrderStatus.cancelled) returnPoints(order)
})

/** Used to detect repeated requests. */
const lastExchangeByUserId = createState(
  () => new Map<number, { requestKey: string; time: number; orderId: number }>(),
)

defineEndpoints({
  'points/money'({ input }) {
    const pricedExchange = calculateExchangePrice(input)
    return pricedExchange
      ? { points: pricedExchange.points, money: toYuan(pricedExchange.money) }
      : rejectUnavailable()
  },
  'points/exchange': requireUser(({ input, user }) => {
    // phones may repeat a request if the connection fails, so an identical request within 5 seconds creates no new order
    const requestKey = JSON.stringify(input)
    const lastExchange = lastExchangeByUserId.value.get(user.id)
    if (lastExchange?.requestKey === requestKey && now() - lastExchange.time < 5000)
      return lastExchange.orderId
    const pricedExchange = calculateExchangePrice(input)
    const variant = pricedExchange?.product.variants.find(({ id }) => id === Number(input.productId))
    if (!pricedExchange || !variant) return rejectUnavailable()
    const { product, quantity, points, money } = pricedExchange
    if (Number(input.points) !== product.price || toFen(Number(input.money)) !== money)
      return reject(REJECTED, '兑换所需积分有变化，请重新确认')
    const address = findAddress(user.id, input.addressId)
    if (!address || address.id !== Number(input.addressId))
      return reject(REJECTED, '收货地址已被删除，请重新选择')
    if (calculatePointsBalance(user.id).activePoints < points) return reject(REJECTED, '可用积分不足')
    if (!takeStock(variant.id, quantity)) return reject(REJECTED, '商品库存不足')
    recordPoints(user.id, PointsEntryType.exchanged, points)
    const order = createOrder({
      userId: user.id,
      orderType: OrderType.points,
      tradingType: product.mall,
      brandName: getSeller(product).name,
      lines: [
        {
          id: nextId(),
          goodsId: product.id,
          productId: variant.id,
          name: product.name,
          imageKey: variant.imageKey || product.artwork.imageKey,
          specifications: variant.specifications,
          price: product.price,
          number: quantity,
          freeShipping: hasFreeShipping(product),
          brandId: product.artwork.brandId,
        },
      ],
      address,
      message: String(input.message ?? ''),
      couponIds: [],
      goodsPrice: points,
      discount: 0,
      orderPrice: money,
      actualPrice: money,
      isEarnestMoneyOrder: false,
    })
    lastExchangeByUserId.value.set(user.id, { requestKey, time: now(), orderId: order.id })
    if (!money) markPaid(order)
    return order.id
  }),
})
