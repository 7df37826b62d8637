import { add, multiply } from '@/utils/money'
import type { BrandGroup, CartLine } from './records'

type CountableLine = Pick<CartLine, 'checked' | 'number' | 'price'>

export const flattenGroups = <Line>(groups: readonly BrandGroup<Line>[]): Line[] =>
  groups.flatMap(({ cartList }) => cartList)

/** Whether all lines are checked. Ignores sold-out lines, which have the quantity 0 and can't be checked. */
export const areAllChecked = (lines: readonly CountableLine[]) =>
  lines.every(({ checked, number: quantity }) => checked || quantity === 0)

export const countChecked = (lines: readonly CountableLine[]) =>
  lines.reduce((count, { checked, number: quantity }) => (checked ? count + quantity : count), 0)

export const sumChecked = (lines: readonly CountableLine[]) =>
  add(
    0,
    ...lines.filter(({ checked }) => checked).map(({ price, number: quantity }) => multiply(price, quantity)),
  )

type ComparableLine = Pick<CartLine, 'id' | 'freeShipping' | 'price'>

/** Whether this field has changed in any line since the user saw it. Ignores lines that have been removed. */
export const hasFieldChanged = (
  field: 'freeShipping' | 'price',
  shownLines: readonly ComparableLine[],
  currentLines: readonly ComparableLine[],
) =>
  shownLines.some((line) => {
    const currentLine = currentLines.find(({ id }) => id === line.id)
    return currentLine !== undefined && !Object.is(currentLine[field], line[field])
  })
