import { describe, expect, test } from 'vitest'
import type { ProductVariant, SpecificationGroup } from '../records'
import { selectValue, firstChoice, groupsToShow, obstacle } from './choice'

const group = (name: string, first: number, ...values: string[]): SpecificationGroup => ({
  name,
  valueList: values.map((value, at) => ({ id: first + at, specification: name, value })),
})
const product = (specifications: string[], price: number, number: number, url = ''): ProductVariant => ({
  id: 100 * price + number,
  specifications,
  price,
  number,
  url,
})
const offer = (specificationList: SpecificationGroup[], productList: ProductVariant[]) => ({
  info: { retailPrice: 50, picUrl: 'goods.jpg' },
  specificationList,
  productList,
})

const size = group('尺寸', 1, '小', '大')
const frame = group('装裱', 11, '画芯', '木框')

describe('what is chosen at first', () => {
  test.each([
    [
      'the first product in stock',
      offer([size], [product(['小'], 60, 0), product(['大'], 70, 3, 'big.jpg')]),
      { values: [2], complete: true, price: 70, stock: 3, picture: 'big.jpg', soldOut: false },
    ],
    [
      'nothing while all is out of stock',
      offer([size], [product(['小'], 60, 0)]),
      { values: [0], complete: false, price: 50, picture: 'goods.jpg', soldOut: false },
    ],
    [
      'the price of the goods in place of none',
      offer([size], [product(['小'], 0, 2, '0')]),
      { values: [1], price: 50, picture: 'goods.jpg' },
    ],
    [
      'nothing among several groups',
      offer([size, frame], [product(['小', '画芯'], 60, 1)]),
      { values: [0, 0], complete: false, price: 50 },
    ],
    [
      'the only value of a group that is not shown',
      offer([size, group('规格', 21, '标准')], [product(['小', '标准'], 60, 1)]),
      { values: [0, 21], complete: false },
    ],
    [
      'that value of the only group, even out of stock',
      offer([group('规格', 21, '标准')], [product(['标准'], 60, 0)]),
      { values: [21], complete: true, soldOut: true },
    ],
    ['the goods itself without groups', offer([], [product([], 60, 1)]), { complete: true, price: 60 }],
  ])('%s', (_, goods, choice) => expect(firstChoice(goods)).toMatchObject(choice))
})

test('each tap changes one group and names another product', () => {
  const goods = offer([size, frame], [product(['小', '画芯'], 60, 0), product(['大', '画芯'], 70, 5)])
  const taps = (...ids: [number, number][]) =>
    ids.reduce((choice, [place, id]) => selectValue(goods, choice, place, id), firstChoice(goods))

  expect(taps([0, 1])).toMatchObject({ complete: false, price: 50 })
  expect(taps([0, 1], [1, 11])).toMatchObject({ price: 60, soldOut: true })
  expect(taps([0, 1], [1, 11], [0, 2])).toMatchObject({ price: 70, stock: 5, soldOut: false })
  // nobody makes a large one in a frame
  expect(taps([0, 2], [1, 12])).toMatchObject({ price: 50, stock: 0, soldOut: true })
  expect(taps([0, 2], [1, 11], [1, 11])).toMatchObject({ values: [2, 0], complete: false, price: 50 })
})

test.each([
  ['请选择完整规格', offer([size, frame], [])],
  ['没有库存', offer([], [product([], 60, 0)])],
  ['没有库存', offer([], [])],
  ['请选择其他商品', offer([], [product([], 0, 1)])],
  [undefined, offer([], [product([], 60, 1)])],
])('what keeps a choice from being bought: %s', (reason, goods) =>
  expect(obstacle(firstChoice(goods))).toBe(reason),
)

test('groups without a choice are not shown, the others keep their place', () =>
  expect(groupsToShow([group('规格', 21, '标准'), size])).toMatchObject([{ name: '尺寸', place: 1 }]))
