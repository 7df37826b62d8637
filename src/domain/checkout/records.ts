import type { AddressRow } from '@/domain/address/records'
import type { BrandGroup, CartLine } from '@/domain/cart/records'

export interface OrderGroup extends BrandGroup<OrderLine> {
  /** Total price of this brand's products. */
  bandGoodsTotalPrice: number
}

export type OrderLine = Omit<CartLine, 'productId' | 'checked' | 'brandId'>

/**
 * A preview of the order, with its price for the chosen coupons and address. Amounts are in yuan.
 */
export interface CheckoutReply {
  /** The amount to be paid online now. This is only the deposit if `isEarnestMoneyOrder` is set. */
  actualPrice: number
  orderTotalPrice: number
  goodsTotalPrice: number
  /** Discount by coupons. */
  couponPrice: number
  grouponPrice: number
  /** Shipping costs. */
  freightPrice: number
  /** Ids of the applied coupons; `[0]` if there are none. */
  couponId: number[]
  addressId: number
  /** `null` or with the id 0 if the user has no address. */
  checkedAddress: Pick<AddressRow, 'id' | 'name' | 'mobile' | 'isDefault'> | null
  /** Number of coupons that can be used for this order. */
  availableCouponLength: number
  grouponRulesId: number
  isEarnestMoneyOrder: boolean
  /** 1: one order per brand, in `brandCartgoods`; otherwise a single order, in `checkedGoodsList`. */
  isMultiOrderModel: number
  brandCartgoods?: OrderGroup[]
  checkedGoodsList?: OrderLine[]
}

export interface PlacedOrder {
  orderId: number
  orderSn: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    CartCheckout: CheckoutReply
    OrderSubmit: PlacedOrder
    /** Whether the product is excluded from the discount for invited users. */
    usableGoods: boolean
  }
}
