import { Mall, SaleType } from '@/domain/goods/records'
import { OrderStatus, OrderType, TakeMethod } from '@/domain/order/records'
import { users } from '../core/users'
import { DAY, HOUR, MINUTE, nextId } from '../core/world'
import { addressOf } from './address'
import { isShippedFree, sellerOf } from './cart'
import { goodsById } from './goods'
import type { NewOrder, Order, OrderGoods } from './order'

const CANCELLED = 102

interface PastOrder {
  goods: [id: number, number?: number, product?: number][]
  /** How long ago it was made. */
  age: number
  status?: Order['status']
  takeMethod?: TakeMethod
  /** Fen, or points. */
  discount?: number
  deposit?: number
}

/** One for each state, newest first. Of dear pieces a deposit is paid first. */
const past: PastOrder[] = [
  { goods: [[10036], [10144, 2]], age: 6 * MINUTE },
  { goods: [[9003]], age: 9 * MINUTE },
  { goods: [[9021]], age: 14 * MINUTE },
  { goods: [[10048]], age: 3 * HOUR, status: OrderStatus.paid, takeMethod: TakeMethod.collect },
  { goods: [[10093, 2, 1]], age: 5 * HOUR, status: OrderStatus.paid, discount: 5000 },
  { goods: [[10016]], age: 20 * HOUR, status: OrderStatus.depositPaid, deposit: 3_000_000 },
  {
    goods: [[10155]],
    age: 31 * HOUR,
    status: OrderStatus.balanceDue,
    takeMethod: TakeMethod.mail,
    deposit: 656_000,
  },
  { goods: [[10002]], age: 2 * DAY, status: OrderStatus.shipped, takeMethod: TakeMethod.mail },
  { goods: [[10060]], age: 3 * DAY, status: OrderStatus.shipped, takeMethod: TakeMethod.collect },
  { goods: [[10097, 1, 1], [10150]], age: 9 * DAY, status: OrderStatus.received },
  { goods: [[10009]], age: 12 * DAY, status: OrderStatus.received },
  { goods: [[10051]], age: 20 * DAY, status: OrderStatus.received, takeMethod: TakeMethod.custody },
  { goods: [[9001]], age: 22 * DAY, status: OrderStatus.paid },
  { goods: [[9012]], age: 26 * DAY, status: OrderStatus.paid },
  { goods: [[10147, 1, 1]], age: 30 * DAY, status: CANCELLED },
]

function bought(id: number, number = 1, place = 0): OrderGoods {
  const one = goodsById(id)!
  const product = one.products[place]
  return {
    id: nextId(),
    goodsId: id,
    productId: product.id,
    name: one.name,
    art: product.art || one.work.art,
    specifications: product.specifications,
    price: product.price,
    number,
    freeShipping: isShippedFree(one),
    brandId: sellerOf(one)?.id ?? 0,
  }
}

function made({ goods, age, status, takeMethod, discount = 0, deposit }: PastOrder) {
  const lines = goods.map((line) => bought(...line))
  const one = goodsById(lines[0].goodsId)!
  const isForPoints = one.saleType === SaleType.points
  const goodsPrice = lines.reduce((sum, { price, number }) => sum + price * number, 0)
  const orderPrice = isForPoints ? 0 : goodsPrice - discount
  const order: NewOrder = {
    userId: users.value[0].id,
    orderType: isForPoints ? OrderType.points : OrderType.goods,
    tradingType: one.mall,
    brandName: one.mall === Mall.digital ? '' : (sellerOf(one)?.name ?? ''),
    goods: lines,
    address: addressOf(users.value[0].id, 11),
    message: '',
    couponIds: [],
    takeMethod,
    goodsPrice,
    discountPrice: discount,
    orderPrice,
    actualPrice: deposit ?? orderPrice,
    isEarnestMoneyOrder: deposit !== undefined,
  }
  return { ...order, age, status }
}

export const pastOrders = () => past.map(made)
