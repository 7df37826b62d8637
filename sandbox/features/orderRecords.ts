import type { AddressRow } from '@/domain/address/records'
import type { RefundRecord } from '@/domain/afterSale/records'
import type { Mall } from '@/domain/product/records'
import { OrderStatus as told, OrderType, TakeMethod } from '@/domain/order/records'

export { OrderType, TakeMethod }

export const OrderStatus = { ...told, cancelled: 102 } as const
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus]

export interface OrderGoods {
  id: number
  goodsId: number
  productId: number
  name: string
  /** art key */
  art: string
  specifications: string[]
  price: number
  number: number
  freeShipping: boolean
  brandId: number
  comment?: { star: number; content: string; picUrls: string[] }
}

/** Amounts are fen, on a points order points; times are milliseconds. */
export interface Order {
  id: number
  orderSn: string
  userId: number
  /** What a checkout with several sellers is paid under: one id for all its orders. */
  checkoutId?: number
  status: OrderStatus
  orderType: OrderType
  tradingType: Mall
  /** Empty: the platform itself sells. */
  brandName: string
  goods: OrderGoods[]
  /** As it was when the order was made. */
  address?: AddressRow
  message: string
  couponIds: number[]
  goodsPrice: number
  discountPrice: number
  orderPrice: number
  /** To be paid online: the deposit of an earnest-money order. */
  actualPrice: number
  isEarnestMoneyOrder: boolean
  /** Payments received. */
  money: number[]
  addTime: number
  /** The order is cancelled when it has not been paid by then. */
  deadline: number
  /** How the buyer wants the goods; by mail without a choice. */
  takeMethod?: TakeMethod
  payTime?: number
  shipTime?: number
  receiveTime?: number
  cancelReason?: string
  /** The after-sale application, as the buyer reads it. */
  refund?: RefundRecord
}

export type NewOrder = Omit<Order, 'id' | 'orderSn' | 'status' | 'money' | 'addTime' | 'deadline'>
