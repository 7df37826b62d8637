import { expect, test } from 'vitest'
import { sumChecked, countChecked, hasFieldChanged, areAllChecked } from './lines'

const createLine = (price: number, number: number, checked: boolean) => ({ price, number, checked })

test.each([
  ['treats "select all" as checked in an empty cart', [], true, 0, 0],
  [
    'adds prices without floating-point errors',
    [createLine(0.1, 1, true), createLine(0.2, 1, true)],
    true,
    2,
    0.3,
  ],
  [
    'excludes unchecked products from the quantity and total',
    [createLine(19.9, 3, true), createLine(5, 1, false)],
    false,
    3,
    59.7,
  ],
  [
    'ignores an unchecked sold-out product when deciding whether "select all" is checked',
    [createLine(420000, 1, true), createLine(5, 0, false)],
    true,
    1,
    420000,
  ],
])('%s', (_, lines, isAllChecked, checkedCount, checkedAmount) => {
  expect([areAllChecked(lines), countChecked(lines), sumChecked(lines)]).toEqual([
    isAllChecked,
    checkedCount,
    checkedAmount,
  ])
})

test('detects changed shipping costs only for products that are still in the cart', () => {
  const shownLines = [
    { id: 1, freeShipping: true, price: 5 },
    { id: 2, freeShipping: false, price: 5 },
  ]
  const currentLines = [{ id: 2, freeShipping: true, price: 5 }]
  expect([
    hasFieldChanged('freeShipping', shownLines, currentLines),
    hasFieldChanged('price', shownLines, currentLines),
  ]).toEqual([true, false])
  expect(hasFieldChanged('freeShipping', shownLines, [shownLines[1]])).toBe(false)
})
