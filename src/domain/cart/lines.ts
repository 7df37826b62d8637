import { add, multiply } from '@/utils/money'
import type { BrandGroup, CartLine } from './records'

type CountableLine = Pick<CartLine, 'checked' | 'number' | 'price'>

export const flattenGroups = <Line>(groups: readonly BrandGroup<Line>[]): Line[] =>
  groups.flatMap(({ cartList }) => cartList)

/** Ignores sold-out lines, as they can't be checked. */
export const areAllChecked = (lines: readonly CountableLine[]) =>
  lines.every(({ checked, number }) => checked || number === 0)

export const countChecked = (lines: readonly CountableLine[]) =>
  lines.reduce((sum, { checked, number }) => (checked ? sum + number : sum), 0)

export const sumChecked = (lines: readonly CountableLine[]) =>
  add(0, ...lines.filter(({ checked }) => checked).map(({ price, number }) => multiply(price, number)))

type ComparableLine = Pick<CartLine, 'id' | 'freeShipping' | 'price'>

/** Whether this field has changed in any line since the user saw it. Ignores lines that have been removed. */
export const hasChanged = (
  field: 'freeShipping' | 'price',
  shownLines: readonly ComparableLine[],
  currentLines: readonly ComparableLine[],
) =>
  shownLines.some((line) => {
    const current = currentLines.find(({ id }) => id === line.id)
    return current !== undefined && !Object.is(current[field], line[field])
  })
