import type { ProductVariant, SpecificationGroup } from '../records'

const STANDARD = '标准'

interface Offer {
  info: { retailPrice: number; picUrl: string }
  specificationList: SpecificationGroup[]
  productList: ProductVariant[]
}

/** What the user has chosen of a goods, and what follows from it. */
export interface Choice {
  /** For each group the id of its chosen value, or 0. */
  values: readonly number[]
  /** A value of each group is chosen. */
  complete: boolean
  /** What would be bought: nothing while the choice is incomplete, or when it is not made. */
  product?: ProductVariant
  price: number
  picture: string
  stock: number
  soldOut: boolean
}

const textsOf = (groups: SpecificationGroup[], values: readonly number[]) =>
  groups.map(({ valueList }, at) => valueList.find(({ id }) => id === values[at])?.value)

function choiceOf({ info, specificationList, productList }: Offer, values: readonly number[]): Choice {
  const texts = textsOf(specificationList, values)
  const complete = !texts.includes(undefined)
  // a goods without groups is sold as it is
  const product = !complete
    ? undefined
    : texts.length
      ? productList.find(({ specifications }) => specifications.join() === texts.join())
      : (productList.find(({ number }) => number > 0) ?? productList[0])
  return {
    values,
    complete,
    product,
    price: product?.price ?? info.retailPrice,
    picture: product?.url && product.url !== '0' ? product.url : info.picUrl,
    stock: product?.number ?? 0,
    soldOut: complete && !(product && product.number > 0),
  }
}

/**
 * Chosen beforehand is what the user cannot see, the value of a group that leaves no choice, and where there is
 * no more than one group, the first product in stock.
 */
export function firstChoice(offer: Offer): Choice {
  const { info, specificationList: groups, productList } = offer
  const inStock = groups.length === 1 ? productList.find(({ number }) => number > 0) : undefined
  const values = groups.map(({ valueList }) => {
    const isHidden = valueList.every(({ value }) => value === STANDARD)
    return valueList.find(({ value }) => isHidden || value === inStock?.specifications[0])?.id ?? 0
  })
  const choice = choiceOf(offer, values)
  return { ...choice, price: choice.price || info.retailPrice }
}

/** A tap on a value chooses it in its group; on the chosen one, takes the choice back. */
export function selectValue(offer: Offer, { values }: Choice, group: number, id: number): Choice {
  return choiceOf(
    offer,
    values.map((old, at) => (at !== group ? old : old === id ? 0 : id)),
  )
}

/** The same choice among what is offered now. */
export const renewed = (offer: Offer, { values }: Choice): Choice => choiceOf(offer, values)

/** Why the choice cannot be bought, if so. */
export function obstacle({ complete, product }: Choice): string | undefined {
  if (!complete) return '请选择完整规格'
  if (!product || product.number <= 0) return '没有库存'
  if (!(product.price > 0)) return '请选择其他商品'
  return undefined
}

/** The groups that leave something to choose, each with its place among all. */
export const groupsToShow = (groups: SpecificationGroup[]) =>
  groups
    .map(({ name, valueList }, place) => ({
      name,
      place,
      valueList: valueList.filter(({ value }) => value !== STANDARD),
    }))
    .filter(({ valueList }) => valueList.length)
