import { SaleType } from '@/domain/product/records'
import { PointsKind } from '@/domain/points/records'
import { reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { createState, nextId, now } from '../core/state'
import { addressOf } from './address'
import { isShippedFree, sellerOf } from './cart'
import { fen, findProduct, takeStock, yuan, type Product } from './products'
import { detailParts } from './productDetails'
import { openOrder, orderEnds, OrderStatus, OrderType, settle, type Order } from './order'
import { movePoints, pointsOf } from './pointsLedger'

const REFUSED = 740

/** Dear pieces cost some money besides. */
const moneyFor = ({ price }: Product) => (price > 10_000 ? fen(99) : 0)

interface Offer {
  one: Product
  number: number
  points: number
  /** Fen. */
  money: number
}

function offerOf(input: Fields): Offer | undefined {
  const one = findProduct(input.goodsId)
  const number = Number(input.number)
  if (one?.saleType !== SaleType.points || !Number.isInteger(number) || number < 1) return undefined
  return { one, number, points: one.price * number, money: moneyFor(one) * number }
}

const gone = () => reject(REFUSED, '该商品已不能兑换')

detailParts.push((one) => {
  if (one.saleType !== SaleType.points) return undefined
  return { pointsExchange: { number: one.products[0].number, pointsPrice: one.price } }
})

/** An exchange that comes to nothing gives its points back. */
export const returnPoints = ({ userId, goodsPrice }: Order) =>
  void movePoints(userId, PointsKind.returned, goodsPrice)

orderEnds.push((order) => {
  if (order.orderType === OrderType.points && order.status === OrderStatus.cancelled) returnPoints(order)
})

/** The last exchange of each user, as it was asked for. */
const last = createState(() => new Map<number, { wish: string; time: number; orderId: number }>())

defineEndpoints({
  'points/money'({ input }) {
    const offer = offerOf(input)
    return offer ? { points: offer.points, money: yuan(offer.money) } : gone()
  },
  'points/exchange': requireUser(({ input, user }) => {
    // a phone sends a call again by itself when its line breaks; a page never does within five seconds
    const wish = JSON.stringify(input)
    const before = last.value.get(user.id)
    if (before?.wish === wish && now() - before.time < 5000) return before.orderId
    const offer = offerOf(input)
    const product = offer?.one.products.find(({ id }) => id === Number(input.productId))
    if (!offer || !product) return gone()
    const { one, number, points, money } = offer
    if (Number(input.points) !== one.price || fen(Number(input.money)) !== money)
      return reject(REFUSED, '兑换所需积分有变化，请重新确认')
    const address = addressOf(user.id, input.addressId)
    if (!address || address.id !== Number(input.addressId))
      return reject(REFUSED, '收货地址已被删除，请重新选择')
    if (pointsOf(user.id).activePoints < points) return reject(REFUSED, '可用积分不足')
    if (!takeStock(product.id, number)) return reject(REFUSED, '商品库存不足')
    movePoints(user.id, PointsKind.exchanged, points)
    const order = openOrder({
      userId: user.id,
      orderType: OrderType.points,
      tradingType: one.mall,
      brandName: sellerOf(one)?.name ?? '',
      goods: [
        {
          id: nextId(),
          goodsId: one.id,
          productId: product.id,
          name: one.name,
          art: product.art || one.work.art,
          specifications: product.specifications,
          price: one.price,
          number,
          freeShipping: isShippedFree(one),
          brandId: sellerOf(one)?.id ?? 0,
        },
      ],
      address,
      message: String(input.message ?? ''),
      couponIds: [],
      goodsPrice: points,
      discountPrice: 0,
      orderPrice: money,
      actualPrice: money,
      isEarnestMoneyOrder: false,
    })
    last.value.set(user.id, { wish, time: now(), orderId: order.id })
    if (!money) settle(order)
    return order.id
  }),
})
