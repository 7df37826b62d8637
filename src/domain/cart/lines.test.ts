import { expect, test } from 'vitest'
import { checkedAmount, checkedCount, isChanged, isChildCheckedAll } from './lines'

const line = (price: number, number: number, checked: boolean) => ({ price, number, checked })

test.each([
  ['no lines', [], true, 0, 0],
  ['cents that binary numbers cannot add', [line(0.1, 1, true), line(0.2, 1, true)], true, 2, 0.3],
  ['one unchecked', [line(19.9, 3, true), line(5, 1, false)], false, 3, 59.7],
  ['the unchecked one is sold out', [line(420000, 1, true), line(5, 0, false)], true, 1, 420000],
])('%s', (_, lines, all, count, amount) => {
  expect([isChildCheckedAll(lines), checkedCount(lines), checkedAmount(lines)]).toEqual([all, count, amount])
})

test('changed terms count only for lines that are still there', () => {
  const shown = [
    { id: 1, freeShipping: true, price: 5 },
    { id: 2, freeShipping: false, price: 5 },
  ]
  const now = [{ id: 2, freeShipping: true, price: 5 }]
  expect([isChanged('freeShipping', shown, now), isChanged('price', shown, now)]).toEqual([true, false])
  expect(isChanged('freeShipping', shown, [shown[1]])).toBe(false)
})
