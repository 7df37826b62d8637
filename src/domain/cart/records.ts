import { Mall } from '../product/records'

/**
 * Ids of the malls in the `platform` field of cart lines. These ids differ from those in `Mall`.
 * Lines with an unknown id belong to the modern mall.
 */
export const CartMallId = { main: 1, cultural: 2, modern: 3 } as const
type CartMallId = (typeof CartMallId)[keyof typeof CartMallId]

const mallByCartMallId: Record<CartMallId, Mall> = {
  [CartMallId.main]: Mall.main,
  [CartMallId.cultural]: Mall.cultural,
  [CartMallId.modern]: Mall.modern,
}
export const getMallOfLine = ({ platform }: Pick<CartLine, 'platform'>): Mall =>
  mallByCartMallId[platform as CartMallId] ?? Mall.modern

export interface CartLine {
  id: number
  /** Id of the product variant. Requests use it to identify lines. */
  productId: number
  /** Id of the product. */
  goodsId: number
  goodsName: string
  picUrl: string
  /** The options that the buyer has chosen, such as ["large", "with frame"]. */
  specifications: string[]
  /** In yuan, per item. */
  price: number
  /** Quantity; 0 if the variant is sold out. */
  number: number
  checked: boolean
  freeShipping: boolean
  /** The mall that sells the product, see `CartMallId`. */
  platform: number
  brandId: number
}

export interface BrandGroup<Line = CartLine> {
  brandId: number
  /** Empty if the platform itself is the seller. */
  brandName?: string | null
  cartList: Line[]
}

/**
 * A line of a cart that is not grouped by brand. Some fields are named differently from those of `CartLine`.
 */
export interface FlatLine extends Omit<CartLine, 'freeShipping'> {
  /** Same as `freeShipping` of `CartLine`. */
  freeshipping: boolean
  /** Same as `specifications` of `CartLine`, but joined to a single text. */
  goodsSpecificationValues: string
}

/** Amounts are in yuan. */
export interface CartTotal {
  /** Quantity of all lines. */
  goodsCount: number
  goodsAmount: number
  checkedGoodsCount: number
  checkedGoodsAmount: number
}

export interface CartReply {
  /** If this is 1, the lines are in `brandCartgoods`. Otherwise they are in `cartList`. */
  isMultiOrderModel: number
  brandCartgoods?: BrandGroup[]
  cartList?: FlatLine[]
  cartTotal: CartTotal
}

declare module '@/utils/apiTable' {
  interface Replies {
    CartList: CartReply
    /** The cart after lines were checked or unchecked. */
    CartChecked: CartReply
    /** Total quantity in the cart. */
    CartGoodsCount: number
    /** Adds a product to the cart. Returns the total quantity in the cart. */
    CartAdd: number
    /** Adds a product for "buy now". Returns the id of its cart line, with which the checkout opens. */
    CartFastAdd: number
  }
}
