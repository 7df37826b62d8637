import type { AddressRow } from '@/domain/address/records'
import type { BrandGroup, CartLine } from '@/domain/cart/records'

export interface OrderGroup extends BrandGroup<OrderLine> {
  bandGoodsTotalPrice: number
}

export type OrderLine = Omit<CartLine, 'productId' | 'checked' | 'brandId'>

/**
 * A preview of the order, with its price for the chosen coupons and address. Amounts are in yuan.
 */
export interface CheckoutReply {
  /** What the buyer has to pay online: the deposit if `isEarnestMoneyOrder` is true, otherwise everything. */
  actualPrice: number
  /** Price after all discounts. */
  orderTotalPrice: number
  /** Price of all products before discounts. */
  goodsTotalPrice: number
  /** Discount by coupons. */
  couponPrice: number
  /** Discount for ordering as a group. */
  grouponPrice: number
  freightPrice: number
  /** Ids of the applied coupons; `[0]` if there are none. */
  couponId: number[]
  addressId: number
  /** `null` or with the id 0 if the user has no address. */
  checkedAddress: Pick<AddressRow, 'id' | 'name' | 'mobile' | 'isDefault'> | null
  /** Number of coupons that can be used for this order. */
  availableCouponLength: number
  /** Id of the group discount; 0 if there is none. */
  grouponRulesId: number
  /** Whether only a deposit is paid online, and the remaining amount by bank transfer. */
  isEarnestMoneyOrder: boolean
  /** If this is 1, each brand in `brandCartgoods` gets its own order. Otherwise `checkedGoodsList` is a single order. */
  isMultiOrderModel: number
  brandCartgoods?: OrderGroup[]
  checkedGoodsList?: OrderLine[]
}

export interface PlacedOrder {
  orderId: number
  /** Order number that is displayed to the user. */
  orderSn: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    CartCheckout: CheckoutReply
    OrderSubmit: PlacedOrder
  }
}
