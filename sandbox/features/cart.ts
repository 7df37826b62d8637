import { LinePlatform, type BrandGroup, type CartLine, type CartReply } from '@/domain/cart/records'
import { Mall, SaleType } from '@/domain/product/records'
import { brands } from '../catalogue'
import { defineControls, reject, defineEndpoints, requireUser, type SignedInCall } from '../core/endpoints'
import { users } from '../core/users'
import { createState, nextId } from '../core/state'
import { artUrl, products, findVariant, yuan, type Product, type Stock } from './products'

interface Line {
  id: number
  productId: number
  /** 0 while it is sold out. */
  number: number
  checked: boolean
}

/** A line with what is sold on it. */
export interface FullLine extends Line {
  goods: Product
  product: Stock
  /** Fen, for one piece. */
  price: number
}

export const STOCK_SHORT = 711
const REFUSED = 700

const offered = (wanted: (one: Product) => boolean, count: number) =>
  products.value
    .filter((one) => one.saleType === SaleType.fixed && one.products[0].number > 0 && wanted(one))
    .slice(0, count)

/** The first user has been shopping in all malls. */
function seed(): Map<number, Line[]> {
  const wares = [
    ...offered(({ work }) => work.mall === 'cultural' && work.brand % 2 === 0, 2),
    ...offered(({ work }) => work.mall === 'cultural' && work.brand % 2 === 1, 1),
    ...offered(({ work }) => work.mall === 'ancient', 1),
    ...offered(({ work }) => work.mall === 'modern', 2),
  ]
  const soldOut = products.value.find(
    ({ mall, products }) => mall === Mall.cultural && products.every(({ number }) => !number),
  )
  const lines = [...wares, ...(soldOut ? [soldOut] : [])].map(
    ({ products: [product], mall }, place): Line => ({
      id: nextId(),
      productId: product.id,
      number: Math.min(product.number, place ? 1 : 2),
      checked: mall === Mall.cultural && product.number > 0,
    }),
  )
  return new Map([[users.value[0].id, lines]])
}

const carts = createState(seed)
/** Carts that hold one purchase, made by "buy now", by their ids. */
const fastCarts = createState(() => new Map<number, { userId: number; line: Line }>())

const linesOf = (userId: number): Line[] => {
  const lines = carts.value.get(userId) ?? []
  carts.value.set(userId, lines)
  return lines
}

function full(line: Line): FullLine[] {
  const found = findVariant(line.productId)
  return found ? [{ ...line, ...found, price: found.product.price }] : []
}

/** What a checkout is about: the checked lines of the cart for 0, else a cart of "buy now". */
export function purchaseOf(userId: number, cartId: number): FullLine[] {
  if (!cartId)
    return linesOf(userId)
      .filter(({ checked }) => checked)
      .flatMap(full)
  const fast = fastCarts.value.get(cartId)
  return fast?.userId === userId ? full(fast.line) : []
}

/** Takes what has been ordered out of the cart. */
export function clearPurchase(userId: number, cartId: number) {
  if (cartId) fastCarts.value.delete(cartId)
  else
    carts.value.set(
      userId,
      linesOf(userId).filter(({ checked }) => !checked),
    )
}

/** Postage by goods id where it is not the usual. */
const postage = createState(() => new Map<number, boolean>())

export const isShippedFree = ({ id, mall }: Product) => postage.value.get(id) ?? mall === Mall.cultural

const platforms: Record<Mall, number> = {
  [Mall.main]: LinePlatform.main,
  [Mall.digital]: LinePlatform.main,
  [Mall.cultural]: LinePlatform.cultural,
  [Mall.modern]: LinePlatform.modern,
}

/** Antiques are sold by the platform itself. */
export const sellerOf = ({ work }: Product) =>
  work.mall === 'ancient' ? undefined : brands.find(({ id }) => id === work.brand)

export const cartLine = ({ goods, product, ...line }: FullLine, origin: string): CartLine => ({
  ...line,
  goodsId: goods.id,
  goodsName: goods.name,
  picUrl: artUrl(origin, product.art || goods.work.art),
  specifications: product.specifications,
  price: yuan(product.price),
  freeShipping: isShippedFree(goods),
  platform: platforms[goods.mall],
  brandId: sellerOf(goods)?.id ?? 0,
})

/** Lines by seller, sellers in the order of their first lines. */
export function bySeller(
  lines: readonly FullLine[],
): [seller: BrandGroup['brandName'], id: number, FullLine[]][] {
  const groups = new Map<number, FullLine[]>()
  for (const line of lines) {
    const id = sellerOf(line.goods)?.id ?? 0
    groups.set(id, [...(groups.get(id) ?? []), line])
  }
  return [...groups].map(([id, lines]) => [sellerOf(lines[0].goods)?.name ?? '', id, lines])
}

const isFlat = createState(() => false)

/** The whole cart, with no line above what there is left. */
function reply({ user, origin }: SignedInCall): CartReply {
  const mine = linesOf(user.id)
  for (const line of mine)
    line.number = Math.min(line.number || 1, findVariant(line.productId)?.product.number ?? 0)
  const lines = mine.flatMap(full)
  const count = (some: FullLine[]) => some.reduce((sum, { number }) => sum + number, 0)
  const amount = (some: FullLine[]) =>
    yuan(some.reduce((sum, { number, product }) => sum + number * product.price, 0))
  const checked = lines.filter((line) => line.checked)
  const cartTotal = {
    goodsCount: count(lines),
    goodsAmount: amount(lines),
    checkedGoodsCount: count(checked),
    checkedGoodsAmount: amount(checked),
  }
  if (isFlat.value) {
    const cartList = lines.map((line) => {
      const { freeShipping, ...row } = cartLine(line, origin)
      return { ...row, freeshipping: freeShipping, goodsSpecificationValues: row.specifications.join(' ') }
    })
    return { isMultiOrderModel: 0, cartList, cartTotal }
  }
  return {
    isMultiOrderModel: 1,
    brandCartgoods: bySeller(lines).map(([brandName, brandId, group]) => ({
      brandId,
      brandName,
      cartList: group.map((line) => cartLine(line, origin)),
    })),
    cartTotal,
  }
}

const pieces = (userId: number) => linesOf(userId).reduce((sum, { number }) => sum + number, 0)

/** What is wrong with a wish for so many pieces. */
function objection(productId: unknown, number: number) {
  const found = findVariant(productId)
  const product = found?.goods.saleType === SaleType.fixed ? found.product : undefined
  // points, shares and bids are no money
  if (!product || !Number.isInteger(number) || number < 1) return reject(REFUSED, '商品不存在或已下架')
  return product.number < number ? reject(STOCK_SHORT, '库存不足') : undefined
}

defineEndpoints({
  'cart/index': requireUser(reply),
  'cart/goodscount': requireUser(({ user }) => pieces(user.id)),
  'cart/add': requireUser(({ input, user }) => {
    const productId = Number(input.productId)
    const lines = linesOf(user.id)
    const line = lines.find((one) => one.productId === productId)
    const number = (line?.number ?? 0) + Number(input.number)
    const refusal = objection(productId, number)
    if (refusal) return refusal
    if (line) Object.assign(line, { number, checked: true })
    else lines.unshift({ id: nextId(), productId, number, checked: true })
    return pieces(user.id)
  }),
  'cart/fastadd': requireUser(({ input, user }) => {
    const [productId, number] = [Number(input.productId), Number(input.number)]
    const refusal = objection(productId, number)
    if (refusal) return refusal
    const id = nextId()
    fastCarts.value.set(id, { userId: user.id, line: { id, productId, number, checked: true } })
    return id
  }),
  'cart/update': requireUser(({ input, user }) => {
    const line = linesOf(user.id).find(({ id }) => id === input.id)
    const number = Number(input.number)
    if (!line) return reject(REFUSED, '商品已不在购物车中')
    const refusal = objection(line.productId, number)
    if (refusal) return refusal
    line.number = number
  }),
  'cart/checked': requireUser((call) => {
    const { productIds, isChecked } = call.input as { productIds: number[]; isChecked: 0 | 1 | null }
    for (const line of linesOf(call.user.id)) {
      if (productIds.includes(line.productId))
        line.checked = isChecked === null ? !line.checked : isChecked === 1
    }
    return reply(call)
  }),
  'cart/delete': requireUser(({ input, user }) => {
    const productIds = input.productIds as number[]
    const lines = linesOf(user.id)
    if (!lines.some(({ productId }) => productIds.includes(productId)))
      return reject(REFUSED, '商品已不在购物车中')
    carts.value.set(
      user.id,
      lines.filter(({ productId }) => !productIds.includes(productId)),
    )
  }),
})

defineControls({
  /** Sends the cart as one list in place of groups. */
  flattenCart: () => void (isFlat.value = true),
  /** Changes who pays the postage of a goods: {goodsId, free}. */
  postage: ({ goodsId, free }) => void postage.value.set(Number(goodsId), Boolean(free)),
})
