import { expect, test } from 'vitest'
import { checkedAmount, checkedCount, isChildCheckedAll, isShippingChanged } from './lines'

const line = (price: number, number: number, checked: boolean) => ({ price, number, checked })

test.each([
  ['no lines', [], true, 0, 0],
  ['cents that binary numbers cannot add', [line(0.1, 1, true), line(0.2, 1, true)], true, 2, 0.3],
  ['one unchecked', [line(19.9, 3, true), line(5, 1, false)], false, 3, 59.7],
  ['the unchecked one is sold out', [line(420000, 1, true), line(5, 0, false)], true, 1, 420000],
])('%s', (_, lines, all, count, amount) => {
  expect([isChildCheckedAll(lines), checkedCount(lines), checkedAmount(lines)]).toEqual([all, count, amount])
})

test('changed postage counts only for lines that are still there', () => {
  const shown = [
    { id: 1, freeShipping: true },
    { id: 2, freeShipping: false },
  ]
  expect(isShippingChanged(shown, [{ id: 2, freeShipping: false }])).toBe(false)
  expect(isShippingChanged(shown, [{ id: 2, freeShipping: true }])).toBe(true)
})
