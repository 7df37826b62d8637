import type { CouponRow } from './records'

/** The value of a query field in JSON; an unreadable one counts as missing. */
export function fromJson(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    return undefined
  }
}

/** Coupon ids out of a checkout's choice, in which -1 and 0 stand for none. */
export const chosenIds = (choice: unknown): number[] =>
  Array.isArray(choice) ? choice.filter((id) => id > 0) : []

/**
 * The choice after a tap on one of the rows. A coupon that doesn't go with others drops those that are marked;
 * one that does is added to them. Chosen coupons that are not among the rows stay.
 */
export function afterTap(
  rows: readonly Pick<CouponRow, 'id' | 'useNumber'>[],
  marked: readonly number[],
  chosen: readonly number[],
  tapped: number,
): number[] {
  const isAlone = rows.find(({ id }) => id === tapped)?.useNumber !== true
  const marks = rows
    .map(({ id }) => id)
    .filter((id) => (id === tapped ? !marked.includes(id) : marked.includes(id) && !isAlone))
  const kept = chosen.filter((id) => marks.includes(id) || rows.every((row) => row.id !== id))
  return [...kept, ...marks.filter((id) => !kept.includes(id))]
}
