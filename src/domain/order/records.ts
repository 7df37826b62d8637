import type { CouponRow } from '@/domain/coupon/records'
import type { Mall } from '@/domain/product/records'
import type { RefundStatus } from './refundStatus'

/** The order statuses that the app handles. For all other statuses, the app only shows the server's text. */
export const OrderStatus = {
  unpaid: 101,
  /**
   * The platform has confirmed the deposit, and the remaining amount is due. Orders without a deposit can also have
   * this status: they are then fully paid.
   */
  balanceDue: 201,
  depositPaid: 206,
  paid: 207,
  shipped: 301,
  received: 401,
} as const

export const OrderType = { fixedPrice: 0, auction: 1, points: 3 } as const
export type OrderType = (typeof OrderType)[keyof typeof OrderType]

/** Whether each action is allowed. `confirm`: confirm the receipt; `rebuy`: buy the same products again. */
export type HandleOption = Record<'pay' | 'cancel' | 'confirm' | 'comment' | 'rebuy', boolean>

/**
 * The fields that both the order list and the order's own endpoint return. Amounts are in yuan, times in server time.
 */
export interface OrderBase {
  id: number
  /** Order number that is displayed to the user. */
  orderSn: string
  addTime: string
  status: number
  orderStatusText: string
  orderType: OrderType
  /** The mall in which the order was placed. */
  tradingType: Mall
  handleOption: HandleOption
  /** `null` if the platform itself is the seller. */
  brandName: string | null
  /** Name of the recipient. */
  consignee: string
  /** Phone number of the recipient. */
  mobile: string
  address: string | null
  addressId?: number
  /** The pickup address, if the buyer has chosen to collect the order in person. */
  selfTake: string | null
  /** The pickup address that the buyer can choose; `null` if the order can't be collected. */
  supportSelfTake: string | null
  /** The deadline for collecting the order. */
  selfTakeTime: string | null
  /** `null` until the buyer has chosen a delivery method. The app does not use the other values. */
  selfTakeId: number | null
  /** Whether the platform keeps the purchase in custody for the buyer. */
  continueSave: boolean
  /** Price of all products before discounts, in yuan or points. */
  goodsPrice: number
  /** Price after discounts. */
  orderPrice: number
  /** What the buyer pays online: only the deposit if `isEarnestMoneyOrder` is true, otherwise everything. */
  actualPrice: number
  /** Discount by coupons. */
  discountPrice: number
  /** Number of points that were paid. */
  pointsPrice?: number
  /**
   * Coupons that can be used for this won lot. The coupon that is applied to the order has the `status` 1.
   */
  auctionUsable?: CouponRow[]
}

export interface OrderLine {
  id: number
  orderId: number
  /** Id of the product. */
  goodsId: number
  goodsName: string
  picUrl: string
  specifications: string[]
  /** In yuan, or in points if the order is paid with points. */
  price: number
  /** Quantity. */
  number: number
  freeShipping: boolean
}

/** An order line as returned by the order's own endpoint. */
export interface DetailLine extends OrderLine {
  /** Id of the buyer's comment; 0 if there is none. */
  comment: number
}

/** A payment that has been received for the order. */
export interface MoneyRecord {
  /** Amount in yuan. */
  money: number
}

/**
 * An order with the field `isEarnestMoneyOrder`. The server sends this field only in the order list, so `loadOrder`
 * adds it to an order that was loaded by its id.
 */
export interface Order extends OrderBase {
  /**
   * Whether the order requires a deposit. The deposit is paid online, the remaining amount by bank transfer. `undefined` if
   * this is not known, because the order list could not be loaded.
   */
  isEarnestMoneyOrder: boolean | undefined
}

export interface FullOrder<Line = OrderLine> extends Order {
  goodsList: Line[]
  moneyRecord: MoneyRecord[]
}

export interface OrderSummary extends FullOrder {
  /** Whether the buyer collects the order in person. */
  isSelfTake: boolean
  /**
   * Id of the refund request. The server includes the fields about refunds only if a tab of after-sale
   * service is requested.
   */
  refundId?: number
  refundStatus?: RefundStatus
  /** Whether the buyer returns the products, see `RefundType`. */
  refundType?: number
}

/** An order in the order list, to which `loadOrders` has added the status of its refund request. */
export interface ListedOrder extends Omit<OrderSummary, 'refundStatus'> {
  /** `null` if there is no refund request, and `undefined` until this is known. */
  refundStatus: RefundStatus | null | undefined
}

export interface OrderPage {
  data: OrderSummary[]
  totalPages: number
}

export interface OrderDetail {
  orderInfo: OrderBase
  orderGoods: DetailLine[]
  moneyRecord: MoneyRecord[]
}

/**
 * `collect`: the buyer collects the order in person. `custody`: the platform keeps the product for the buyer.
 */
export const DeliveryMethod = { mail: 0, collect: 1, custody: 2 } as const
export type DeliveryMethod = (typeof DeliveryMethod)[keyof typeof DeliveryMethod]

declare module '@/utils/apiTable' {
  interface Replies {
    OrderList: OrderPage
    OrderDetail: OrderDetail
  }
}
