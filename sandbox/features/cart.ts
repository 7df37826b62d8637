import { CartMallId, type BrandGroup, type CartLine, type CartReply } from '@/domain/cart/records'
import { Mall, SaleType } from '@/domain/product/records'
import { brands } from '../catalogue'
import {
  REJECTED,
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type SignedInRequest,
} from '../core/endpoints'
import { users } from '../core/users'
import { createState, nextId } from '../core/state'
import { getArtUrl, products, findVariant, toYuan, type Product, type Variant } from './products'

/** A line in the cart. As in the API, `productId` is the id of a variant, not of a product. */
interface Line {
  id: number
  productId: number
  /** Quantity; 0 if the product is sold out. */
  number: number
  /** Whether the line is selected for checkout. */
  checked: boolean
}

export interface PurchaseLine extends Line {
  product: Product
  variant: Variant
  /** Unit price in fen. */
  price: number
}

/** Error code if a product is sold out or has too little stock. */
export const OUT_OF_STOCK = 711

const findProductsForSale = (isWanted: (product: Product) => boolean, count: number) =>
  products.value
    .filter(
      (product) => product.saleType === SaleType.fixed && product.variants[0].stock > 0 && isWanted(product),
    )
    .slice(0, count)

/** The first demo user has products of all malls in the cart. */
function createDemoCarts(): Map<number, Line[]> {
  const cartProducts = [
    ...findProductsForSale(({ artwork }) => artwork.mall === 'cultural' && artwork.brandId % 2 === 0, 2),
    ...findProductsForSale(({ artwork }) => artwork.mall === 'cultural' && artwork.brandId % 2 === 1, 1),
    ...findProductsForSale(({ artwork }) => artwork.mall === 'ancient', 1),
    ...findProductsForSale(({ artwork }) => artwork.mall === 'modern', 2),
  ]
  const soldOutProduct = products.value.find(
    ({ mall, variants }) => mall === Mall.cultural && variants.every(({ stock }) => !stock),
  )
  const lines = [...cartProducts, ...(soldOutProduct ? [soldOutProduct] : [])].map(
    ({ variants: [variant], mall }, index): Line => ({
      id: nextId(),
      productId: variant.id,
      number: Math.min(variant.stock, index ? 1 : 2),
      checked: mall === Mall.cultural && variant.stock > 0,
    }),
  )
  return new Map([[users.value[0].id, lines]])
}

const carts = createState(createDemoCarts)
/** Temporary carts with a single product, by cart id. The "Buy now" button creates them. */
const buyNowCarts = createState(() => new Map<number, { userId: number; line: Line }>())

const getCartLines = (userId: number): Line[] => {
  const lines = carts.value.get(userId) ?? []
  carts.value.set(userId, lines)
  return lines
}

function toPurchaseLine(line: Line): PurchaseLine[] {
  const productAndVariant = findVariant(line.productId)
  return productAndVariant ? [{ ...line, ...productAndVariant, price: productAndVariant.variant.price }] : []
}

/** Returns the line of a "buy now" cart or, if `cartId` is 0, the lines that the user has selected in the main cart. */
export function findLinesToBuy(userId: number, cartId: number): PurchaseLine[] {
  if (!cartId)
    return getCartLines(userId)
      .filter(({ checked }) => checked)
      .flatMap(toPurchaseLine)
  const buyNowCart = buyNowCarts.value.get(cartId)
  return buyNowCart?.userId === userId ? toPurchaseLine(buyNowCart.line) : []
}

export function removeOrderedLines(userId: number, cartId: number) {
  if (cartId) buyNowCarts.value.delete(cartId)
  else
    carts.value.set(
      userId,
      getCartLines(userId).filter(({ checked }) => !checked),
    )
}

/** Whether shipping is free, by product id. For other products, the default of their mall applies. */
const freeShippingByProductId = createState(() => new Map<number, boolean>())

export const hasFreeShipping = ({ id, mall }: Product) =>
  freeShippingByProductId.value.get(id) ?? mall === Mall.cultural

const cartMallIdByMall: Record<Mall, number> = {
  [Mall.main]: CartMallId.main,
  [Mall.digital]: CartMallId.main,
  [Mall.cultural]: CartMallId.cultural,
  [Mall.modern]: CartMallId.modern,
}

export const getSeller = ({ artwork }: Product) => brands.find(({ id }) => id === artwork.brandId)!

export const toCartLine = ({ product, variant, ...line }: PurchaseLine, origin: string): CartLine => ({
  ...line,
  goodsId: product.id,
  goodsName: product.name,
  picUrl: getArtUrl(origin, variant.imageKey || product.artwork.imageKey),
  specifications: variant.specifications,
  price: toYuan(variant.price),
  freeShipping: hasFreeShipping(product),
  platform: cartMallIdByMall[product.mall],
  brandId: product.artwork.brandId,
})

/** Groups lines by seller, in the order in which the sellers first appear. */
export function groupBySeller(
  lines: readonly PurchaseLine[],
): [seller: BrandGroup['brandName'], brandId: number, PurchaseLine[]][] {
  const groups = new Map<number, PurchaseLine[]>()
  for (const line of lines) {
    const { brandId } = line.product.artwork
    groups.set(brandId, [...(groups.get(brandId) ?? []), line])
  }
  return [...groups].map(([brandId, lines]) => [getSeller(lines[0].product).name, brandId, lines])
}

/** Whether the cart is returned as one list instead of groups by seller. The app supports both formats. */
const isCartUngrouped = createState(() => false)

/** Reduces the quantities that exceed the stock, and returns the content of the cart. */
function createCartReply({ user, origin }: SignedInRequest): CartReply {
  const ownLines = getCartLines(user.id)
  for (const line of ownLines)
    line.number = Math.min(line.number || 1, findVariant(line.productId)?.variant.stock ?? 0)
  const lines = ownLines.flatMap(toPurchaseLine)
  const countProducts = (lines: PurchaseLine[]) => lines.reduce((sum, { number }) => sum + number, 0)
  const sumPrices = (lines: PurchaseLine[]) =>
    toYuan(lines.reduce((sum, { number, variant }) => sum + number * variant.price, 0))
  const checkedLines = lines.filter((line) => line.checked)
  const cartTotal = {
    goodsCount: countProducts(lines),
    goodsAmount: sumPrices(lines),
    checkedGoodsCount: countProducts(checkedLines),
    checkedGoodsAmount: sumPrices(checkedLines),
  }
  if (isCartUngrouped.value) {
    const cartList = lines.map((line) => {
      const { freeShipping, ...row } = toCartLine(line, origin)
      return { ...row, freeshipping: freeShipping, goodsSpecificationValues: row.specifications.join(' ') }
    })
    return { isMultiOrderModel: 0, cartList, cartTotal }
  }
  return {
    isMultiOrderModel: 1,
    brandCartgoods: groupBySeller(lines).map(([brandName, brandId, group]) => ({
      brandId,
      brandName,
      cartList: group.map((line) => toCartLine(line, origin)),
    })),
    cartTotal,
  }
}

const countItems = (userId: number) => getCartLines(userId).reduce((sum, { number }) => sum + number, 0)

function validateQuantity(variantId: unknown, quantity: number) {
  const productAndVariant = findVariant(variantId)
  const variant =
    productAndVariant?.product.saleType === SaleType.fixed ? productAndVariant.variant : undefined
  // the cart holds only products with a fixed price: no lots, group buys or products for points
  if (!variant || !Number.isInteger(quantity) || quantity < 1) return reject(REJECTED, '商品不存在或已下架')
  return variant.stock < quantity ? reject(OUT_OF_STOCK, '库存不足') : undefined
}

defineEndpoints({
  'cart/index': requireUser(createCartReply),
  'cart/goodscount': requireUser(({ user }) => countItems(user.id)),
  'cart/add': requireUser(({ input, user }) => {
    const variantId = Number(input.productId)
    const lines = getCartLines(user.id)
    const line = lines.find((line) => line.productId === variantId)
    const quantity = (line?.number ?? 0) + Number(input.number)
    const rejection = validateQuantity(variantId, quantity)
    if (rejection) return rejection
    if (line) Object.assign(line, { number: quantity, checked: true })
    else lines.unshift({ id: nextId(), productId: variantId, number: quantity, checked: true })
    return countItems(user.id)
  }),
  'cart/fastadd': requireUser(({ input, user }) => {
    const [variantId, quantity] = [Number(input.productId), Number(input.number)]
    const rejection = validateQuantity(variantId, quantity)
    if (rejection) return rejection
    const cartId = nextId()
    const line = { id: cartId, productId: variantId, number: quantity, checked: true }
    buyNowCarts.value.set(cartId, { userId: user.id, line })
    return cartId
  }),
  'cart/update': requireUser(({ input, user }) => {
    const line = getCartLines(user.id).find(({ id }) => id === input.id)
    const quantity = Number(input.number)
    if (!line) return reject(REJECTED, '商品已不在购物车中')
    const rejection = validateQuantity(line.productId, quantity)
    if (rejection) return rejection
    line.number = quantity
  }),
  'cart/checked': requireUser((request) => {
    const { productIds, isChecked } = request.input as { productIds: number[]; isChecked: 0 | 1 | null }
    for (const line of getCartLines(request.user.id)) {
      if (productIds.includes(line.productId))
        line.checked = isChecked === null ? !line.checked : isChecked === 1
    }
    return createCartReply(request)
  }),
  'cart/delete': requireUser(({ input, user }) => {
    const productIds = input.productIds as number[]
    const lines = getCartLines(user.id)
    if (!lines.some(({ productId }) => productIds.includes(productId)))
      return reject(REJECTED, '商品已不在购物车中')
    carts.value.set(
      user.id,
      lines.filter(({ productId }) => !productIds.includes(productId)),
    )
  }),
})

defineControls({
  /** Makes the server return the cart as one list instead of groups by seller. */
  sendFlatCart: () => void (isCartUngrouped.value = true),
  setFreeShipping: ({ goodsId, free }) =>
    void freeShippingByProductId.value.set(Number(goodsId), Boolean(free)),
})
