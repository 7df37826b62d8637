import type { AddressRow } from '@/domain/address/records'
import type { RefundRecord } from '@/domain/afterSale/records'
import type { Mall } from '@/domain/product/records'
import { OrderStatus as declaredStatuses, OrderType, DeliveryMethod } from '@/domain/order/records'

export { OrderType, DeliveryMethod }

export const OrderStatus = { ...declaredStatuses, cancelled: 102 } as const
export type OrderStatus = (typeof OrderStatus)[keyof typeof OrderStatus]

export interface OrderLine {
  id: number
  /** Id of the product. */
  goodsId: number
  /** Id of the variant. */
  productId: number
  name: string
  imageKey: string
  /** The chosen variant, for example a size and a frame. */
  specifications: string[]
  /** Unit price. */
  price: number
  /** Quantity. */
  number: number
  freeShipping: boolean
  brandId: number
  /** The buyer's review of the product. */
  comment?: { star: number; content: string; picUrls: string[] }
}

/** Amounts are in fen, or in points if the order was paid with points. */
export interface Order {
  id: number
  /** Order number that the buyer sees. */
  orderSn: string
  userId: number
  /** A checkout with several sellers creates one order for each. These orders share this id and are paid together. */
  checkoutId?: number
  status: OrderStatus
  orderType: OrderType
  /** The mall in which the order was placed. */
  tradingType: Mall
  /** Empty if the platform itself is the seller. */
  brandName: string
  lines: OrderLine[]
  /** The address at the time of the order. */
  address?: AddressRow
  /** The buyer's note to the seller. */
  message: string
  couponIds: number[]
  /** Price of all products, before discounts. */
  goodsPrice: number
  discount: number
  /** Price after discounts. */
  orderPrice: number
  /** Amount to be paid online: the full price or the deposit. */
  actualPrice: number
  /** Whether only a deposit is paid online, because the order is expensive. */
  isEarnestMoneyOrder: boolean
  receivedAmounts: number[]
  /** When the order was placed. */
  addTime: number
  /** Time at which the order is cancelled if it is still unpaid. */
  deadline: number
  /** Missing until the buyer chooses a delivery method. Without a choice, the order is shipped by mail. */
  takeMethod?: DeliveryMethod
  payTime?: number
  shipTime?: number
  receiveTime?: number
  cancelReason?: string
  /** The buyer's refund application. */
  refund?: RefundRecord
}

export type NewOrder = Omit<Order, 'id' | 'orderSn' | 'status' | 'receivedAmounts' | 'addTime' | 'deadline'>
