import { add, multiply } from '@/utils/money'
import type { BrandGroup, CartLine } from './records'

type Countable = Pick<CartLine, 'checked' | 'number' | 'price'>

export const linesOf = <Line>(groups: readonly BrandGroup<Line>[]): Line[] =>
  groups.flatMap(({ cartList }) => cartList)

/** Sold-out lines don't keep a list from being all checked. */
export const isChildCheckedAll = (lines: readonly Countable[]) =>
  lines.every(({ checked, number }) => checked || number === 0)

export const checkedCount = (lines: readonly Countable[]) =>
  lines.reduce((sum, { checked, number }) => (checked ? sum + number : sum), 0)

export const checkedAmount = (lines: readonly Countable[]) =>
  add(0, ...lines.filter(({ checked }) => checked).map(({ price, number }) => multiply(price, number)))

type Terms = Pick<CartLine, 'id' | 'freeShipping' | 'price'>

/** Whether a line's postage, or its price, is not what the user has been shown. */
export const isChanged = (
  term: 'freeShipping' | 'price',
  shown: readonly Terms[],
  current: readonly Terms[],
) =>
  shown.some((line) => {
    const now = current.find(({ id }) => id === line.id)
    return now !== undefined && !Object.is(now[term], line[term])
  })
