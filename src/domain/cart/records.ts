import { Mall } from '../product/records'

/** Where a line was put into the cart; a numbering of the cart's own, any other value is modern art. */
export const LinePlatform = { main: 1, cultural: 2, modern: 3 } as const
type LinePlatform = (typeof LinePlatform)[keyof typeof LinePlatform]

const malls: Record<LinePlatform, Mall> = {
  [LinePlatform.main]: Mall.main,
  [LinePlatform.cultural]: Mall.cultural,
  [LinePlatform.modern]: Mall.modern,
}
export const mallOfLine = ({ platform }: Pick<CartLine, 'platform'>): Mall =>
  malls[platform as LinePlatform] ?? Mall.modern

export interface CartLine {
  id: number
  /** One combination of a goods' specification values; requests name lines by it. */
  productId: number
  goodsId: number
  goodsName: string
  picUrl: string
  specifications: string[]
  /** Yuan, for one piece. */
  price: number
  /** 0: sold out. */
  number: number
  checked: boolean
  freeShipping: boolean
  platform: number
  brandId: number
}

export interface BrandGroup<Line = CartLine> {
  brandId: number
  /** Empty: the platform itself sells. */
  brandName?: string | null
  cartList: Line[]
}

/** A line of the ungrouped list, which names two fields in a way of its own. */
export interface FlatLine extends Omit<CartLine, 'freeShipping'> {
  freeshipping: boolean
  goodsSpecificationValues: string
}

export interface CartTotal {
  goodsCount: number
  goodsAmount: number
  checkedGoodsCount: number
  checkedGoodsAmount: number
}

export interface CartReply {
  /** 1: the lines come in `brandCartgoods`; anything else: in `cartList`. */
  isMultiOrderModel: number
  brandCartgoods?: BrandGroup[]
  cartList?: FlatLine[]
  cartTotal: CartTotal
}

declare module '@/utils/apiTable' {
  interface Replies {
    CartList: CartReply
    CartChecked: CartReply
    /** How many pieces the cart holds; for a purchase at once, the id of its line. */
    CartGoodsCount: number
    CartAdd: number
    CartFastAdd: number
  }
}
