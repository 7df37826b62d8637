import { Mall } from '../product/records'

/** The mall where a line was added. These ids differ from those in `Mall`, and unknown ids count as the modern mall. */
export const LinePlatform = { main: 1, cultural: 2, modern: 3 } as const
type LinePlatform = (typeof LinePlatform)[keyof typeof LinePlatform]

const malls: Record<LinePlatform, Mall> = {
  [LinePlatform.main]: Mall.main,
  [LinePlatform.cultural]: Mall.cultural,
  [LinePlatform.modern]: Mall.modern,
}
export const getMallOfLine = ({ platform }: Pick<CartLine, 'platform'>): Mall =>
  malls[platform as LinePlatform] ?? Mall.modern

export interface CartLine {
  id: number
  /** Id of the product variant. Requests use it to identify lines. */
  productId: number
  goodsId: number
  goodsName: string
  picUrl: string
  specifications: string[]
  /** In yuan, per item. */
  price: number
  /** Quantity; 0 if the variant is sold out. */
  number: number
  checked: boolean
  freeShipping: boolean
  platform: number
  brandId: number
}

export interface BrandGroup<Line = CartLine> {
  brandId: number
  /** Empty if the platform itself is the seller. */
  brandName?: string | null
  cartList: Line[]
}

/** A line of the ungrouped list, in which two fields have different names. */
export interface FlatLine extends Omit<CartLine, 'freeShipping'> {
  freeshipping: boolean
  /** Names of the chosen variant, such as its size and color. */
  goodsSpecificationValues: string
}

export interface CartTotal {
  goodsCount: number
  goodsAmount: number
  checkedGoodsCount: number
  checkedGoodsAmount: number
}

export interface CartReply {
  /** 1: the lines are in `brandCartgoods`; otherwise in `cartList`. */
  isMultiOrderModel: number
  brandCartgoods?: BrandGroup[]
  cartList?: FlatLine[]
  cartTotal: CartTotal
}

declare module '@/utils/apiTable' {
  interface Replies {
    CartList: CartReply
    CartChecked: CartReply
    /** Total quantity in the cart. */
    CartGoodsCount: number
    CartAdd: number
    /** Id of the cart line for "buy now". */
    CartFastAdd: number
  }
}
