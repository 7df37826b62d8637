import { describe, expect, test } from 'vitest'
import type { ProductVariant, SpecificationGroup } from '../records'
import { toggleValue, createInitialChoice, findVisibleGroups, validateChoice } from './variantChoice'

const createGroup = (name: string, firstValueId: number, ...values: string[]): SpecificationGroup => ({
  name,
  valueList: values.map((value, index) => ({ id: firstValueId + index, specification: name, value })),
})
const createVariant = (specifications: string[], price: number, stock: number, url = ''): ProductVariant => ({
  id: 100 * price + stock,
  specifications,
  price,
  number: stock,
  url,
})
const createOffer = (specificationList: SpecificationGroup[], productList: ProductVariant[]) => ({
  info: { retailPrice: 50, picUrl: 'goods.jpg' },
  specificationList,
  productList,
})

const sizeGroup = createGroup('尺寸', 1, '小', '大')
const frameGroup = createGroup('装裱', 11, '画芯', '木框')

describe('initial choice of a variant', () => {
  test.each([
    [
      'preselects the first variant in stock',
      createOffer([sizeGroup], [createVariant(['小'], 60, 0), createVariant(['大'], 70, 3, 'big.jpg')]),
      { valueIds: [2], isComplete: true, price: 70, stock: 3, pictureUrl: 'big.jpg', isSoldOut: false },
    ],
    [
      'preselects nothing if everything is out of stock',
      createOffer([sizeGroup], [createVariant(['小'], 60, 0)]),
      { valueIds: [0], isComplete: false, price: 50, pictureUrl: 'goods.jpg', isSoldOut: false },
    ],
    [
      'shows the price of the product if the variant has none',
      createOffer([sizeGroup], [createVariant(['小'], 0, 2, '0')]),
      { valueIds: [1], price: 50, pictureUrl: 'goods.jpg' },
    ],
    [
      'preselects nothing if there are several specification groups',
      createOffer([sizeGroup, frameGroup], [createVariant(['小', '画芯'], 60, 1)]),
      { valueIds: [0, 0], isComplete: false, price: 50 },
    ],
    [
      'preselects "standard" in a specification group without other values',
      createOffer([sizeGroup, createGroup('规格', 21, '标准')], [createVariant(['小', '标准'], 60, 1)]),
      { valueIds: [0, 21], isComplete: false },
    ],
    [
      'preselects "standard" if it is the only variant, even if out of stock',
      createOffer([createGroup('规格', 21, '标准')], [createVariant(['标准'], 60, 0)]),
      { valueIds: [21], isComplete: true, isSoldOut: true },
    ],
    [
      'chooses the only variant of a product without specifications',
      createOffer([], [createVariant([], 60, 1)]),
      { isComplete: true, price: 60 },
    ],
  ])('%s', (_, productOffer, choice) => expect(createInitialChoice(productOffer)).toMatchObject(choice))
})

test('finds the variant that matches the chosen values after each tap', () => {
  const productOffer = createOffer(
    [sizeGroup, frameGroup],
    [createVariant(['小', '画芯'], 60, 0), createVariant(['大', '画芯'], 70, 5)],
  )
  const tapValues = (...tappedValues: [groupIndex: number, valueId: number][]) =>
    tappedValues.reduce(
      (choice, [groupIndex, valueId]) => toggleValue(productOffer, choice, groupIndex, valueId),
      createInitialChoice(productOffer),
    )

  expect(tapValues([0, 1])).toMatchObject({ isComplete: false, price: 50 })
  expect(tapValues([0, 1], [1, 11])).toMatchObject({ price: 60, isSoldOut: true })
  expect(tapValues([0, 1], [1, 11], [0, 2])).toMatchObject({ price: 70, stock: 5, isSoldOut: false })
  // there is no large variant with a frame
  expect(tapValues([0, 2], [1, 12])).toMatchObject({ price: 50, stock: 0, isSoldOut: true })
  expect(tapValues([0, 2], [1, 11], [1, 11])).toMatchObject({
    valueIds: [2, 0],
    isComplete: false,
    price: 50,
  })
})

test.each([
  [
    'asks the user to complete an incomplete choice',
    '请选择完整规格',
    createOffer([sizeGroup, frameGroup], []),
  ],
  [
    'tells the buyer that a sold-out variant is out of stock',
    '没有库存',
    createOffer([], [createVariant([], 60, 0)]),
  ],
  ['tells the buyer that a product without variants is out of stock', '没有库存', createOffer([], [])],
  [
    'asks the user to choose another product if the variant has no price',
    '请选择其他商品',
    createOffer([], [createVariant([], 0, 1)]),
  ],
  ['accepts a variant with a price and stock', undefined, createOffer([], [createVariant([], 60, 1)])],
])('%s', (_, validationError, productOffer) =>
  expect(validateChoice(createInitialChoice(productOffer))).toBe(validationError),
)

test('hides specification groups whose only value is "standard"', () =>
  expect(findVisibleGroups([createGroup('规格', 21, '标准'), sizeGroup])).toMatchObject([
    { name: '尺寸', index: 1 },
  ]))
