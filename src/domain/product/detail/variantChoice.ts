import type { ProductVariant, SpecificationGroup } from '../records'

/** The only value of a specification group that offers no choice. Such groups are not shown. */
const STANDARD_VALUE = '标准'

/** The data of a product from which the buyer chooses a variant. */
interface Offer {
  info: { retailPrice: number; picUrl: string }
  specificationList: SpecificationGroup[]
  productList: ProductVariant[]
}

/** The specification values that the user has chosen, and the resulting variant with its price and stock. */
export interface VariantChoice {
  /** The id of the chosen value in each group; 0 if none is chosen. */
  valueIds: readonly number[]
  /** Whether a value is chosen in every group. */
  isComplete: boolean
  /** Missing while the choice is incomplete, or if no variant has this combination. */
  variant?: ProductVariant
  price: number
  pictureUrl: string
  stock: number
  isSoldOut: boolean
}

const getChosenTexts = (groups: SpecificationGroup[], valueIds: readonly number[]) =>
  groups.map(({ valueList }, index) => valueList.find(({ id }) => id === valueIds[index])?.value)

function createChoice(
  { info, specificationList, productList }: Offer,
  valueIds: readonly number[],
): VariantChoice {
  const texts = getChosenTexts(specificationList, valueIds)
  const isComplete = !texts.includes(undefined)
  // a product without specification groups normally has a single variant
  const variant = !isComplete
    ? undefined
    : texts.length
      ? productList.find(({ specifications }) => specifications.join() === texts.join())
      : (productList.find(({ number }) => number > 0) ?? productList[0])
  return {
    valueIds,
    isComplete,
    variant,
    price: variant?.price ?? info.retailPrice,
    pictureUrl: variant?.url && variant.url !== '0' ? variant.url : info.picUrl,
    stock: variant?.number ?? 0,
    isSoldOut: isComplete && !(variant && variant.number > 0),
  }
}

/**
 * Preselects the values of groups that offer no choice, as those are not shown. If there is only one group, the first
 * variant in stock is preselected as well.
 */
export function createInitialChoice(offer: Offer): VariantChoice {
  const { info, specificationList: groups, productList } = offer
  const variantInStock = groups.length === 1 ? productList.find(({ number }) => number > 0) : undefined
  const valueIds = groups.map(({ valueList }) => {
    const isGroupHidden = valueList.every(({ value }) => value === STANDARD_VALUE)
    return (
      valueList.find(({ value }) => isGroupHidden || value === variantInStock?.specifications[0])?.id ?? 0
    )
  })
  const choice = createChoice(offer, valueIds)
  return { ...choice, price: choice.price || info.retailPrice }
}

/** Chooses a value in its group, or clears the group if the value is already chosen. */
export function toggleValue(
  offer: Offer,
  { valueIds }: VariantChoice,
  groupIndex: number,
  valueId: number,
): VariantChoice {
  return createChoice(
    offer,
    valueIds.map((id, index) => (index !== groupIndex ? id : id === valueId ? 0 : valueId)),
  )
}

/** Updates the price and stock after a reload, and keeps the chosen values. */
export const refreshChoice = (offer: Offer, { valueIds }: VariantChoice): VariantChoice =>
  createChoice(offer, valueIds)

/** Returns why the choice can't be bought, or `undefined` if it can. */
export function validateChoice({ isComplete, variant }: VariantChoice): string | undefined {
  if (!isComplete) return '请选择完整规格'
  if (!variant || variant.number <= 0) return '没有库存'
  if (!(variant.price > 0)) return '请选择其他商品'
  return undefined
}

/** Returns the groups that offer a choice. `index` is the position of a group among all groups. */
export const findVisibleGroups = (groups: SpecificationGroup[]) =>
  groups
    .map(({ name, valueList }, index) => ({
      name,
      index,
      valueList: valueList.filter(({ value }) => value !== STANDARD_VALUE),
    }))
    .filter(({ valueList }) => valueList.length)
