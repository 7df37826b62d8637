import type { RefundStatus } from '@/domain/afterSale/records'
import type { CouponRow } from '@/domain/coupon/records'
import type { Mall } from '@/domain/product/records'

/** The states that the app tells apart; of all others it shows the server's wording only. */
export const OrderStatus = {
  unpaid: 101,
  /** The deposit of an earnest-money order has been confirmed, its balance is due. */
  balanceDue: 201,
  depositPaid: 206,
  paid: 207,
  shipped: 301,
  received: 401,
} as const

export const OrderType = { goods: 0, auction: 1, points: 3 } as const
export type OrderType = (typeof OrderType)[keyof typeof OrderType]

/** What the server lets the buyer do now. */
export type HandleOption = Record<'pay' | 'cancel' | 'confirm' | 'comment' | 'rebuy', boolean>

/** One order, as the list and the order itself have it. Amounts are yuan, times are local texts. */
export interface OrderHead {
  id: number
  orderSn: string
  addTime: string
  status: number
  orderStatusText: string
  orderType: OrderType
  tradingType: Mall
  handleOption: HandleOption
  /** Nothing: the platform itself sells. */
  brandName: string | null
  consignee: string
  mobile: string
  address: string | null
  addressId?: number
  /** Where the buyer collects the goods in person … */
  selfTake: string | null
  /** … where they could be collected, if at all … */
  supportSelfTake: string | null
  /** … and until when they wait there. */
  selfTakeTime: string | null
  /** Nothing until the buyer has chosen how to get the goods. */
  selfTakeId: number | null
  /** The goods stay in the platform's custody. */
  continueSave: boolean
  goodsPrice: number
  orderPrice: number
  /** Paid or to be paid online: the deposit of an earnest-money order. */
  actualPrice: number
  discountPrice: number
  pointsPrice?: number
  /** Coupons for a won lot; `status` 1 marks the one that is applied. */
  auctionUsable?: CouponRow[]
}

export interface OrderLine {
  id: number
  orderId: number
  goodsId: number
  goodsName: string
  picUrl: string
  specifications: string[]
  /** Points on a points order. */
  price: number
  number: number
  freeShipping: boolean
}

/** … as the order itself has it. */
export interface DetailLine extends OrderLine {
  /** 0 until the buyer has commented on it. */
  comment: number
}

export interface MoneyRecord {
  money: number
}

/** An order with how it is paid, which only its row in the list tells. */
export interface Order extends OrderHead {
  /** A deposit online, the balance by transfer. */
  isEarnestMoneyOrder: boolean
}

/** … and with what was bought and paid. */
export interface FullOrder<Line = OrderLine> extends Order {
  goodsList: Line[]
  moneyRecord: MoneyRecord[]
}

export interface OrderRow extends FullOrder {
  isSelfTake: boolean
  /** The application for after-sale service: told in the lists of applications, and looked up for all others. */
  refundId?: number
  refundStatus?: RefundStatus
  refundType?: number
}

export interface OrderPage {
  data: OrderRow[]
  totalPages: number
}

export interface OrderDetail {
  orderInfo: OrderHead
  orderGoods: DetailLine[]
  moneyRecord: MoneyRecord[]
}

export const TakeMethod = { mail: 0, collect: 1, custody: 2 } as const
export type TakeMethod = (typeof TakeMethod)[keyof typeof TakeMethod]

export interface SeriesOrder {
  seriesPic: string
  seriesName: string
  number: number
  payTime: string
  orderSn: string
  price: number
  seriesId: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    OrderList: OrderPage
    OrderDetail: OrderDetail
    seriesOrder: SeriesOrder[]
  }
}
