import type { AddressRow } from '@/domain/address/records'
import type { BrandGroup, CartLine } from '@/domain/cart/records'

export interface OrderGroup extends BrandGroup<OrderLine> {
  bandGoodsTotalPrice: number
}

export type OrderLine = Omit<CartLine, 'productId' | 'checked' | 'brandId'>

/** An order as the server would take it now, priced with coupons and address. All prices are yuan. */
export interface CheckoutReply {
  /** To be paid online now: for an earnest-money order the deposit. */
  actualPrice: number
  orderTotalPrice: number
  goodsTotalPrice: number
  couponPrice: number
  grouponPrice: number
  freightPrice: number
  /** The coupons that were applied; 0 alone stands for none. */
  couponId: number[]
  addressId: number
  /** With the id 0, or nothing, when the user has none. */
  checkedAddress: Pick<AddressRow, 'id' | 'name' | 'mobile' | 'isDefault'> | null
  availableCouponLength: number
  grouponRulesId: number
  isEarnestMoneyOrder: boolean
  /** 1: one order for each brand, in `brandCartgoods`; anything else: a single one, in `checkedGoodsList`. */
  isMultiOrderModel: number
  brandCartgoods?: OrderGroup[]
  checkedGoodsList?: OrderLine[]
}

/** What an order is known by once the server has taken it. */
export interface PlacedOrder {
  orderId: number
  orderSn: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    CartCheckout: CheckoutReply
    OrderSubmit: PlacedOrder
    /** Whether the goods is excluded from the offer for invited guests. */
    usableGoods: boolean
  }
}
