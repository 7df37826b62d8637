import type { CouponRow } from './records'

/** Parses a query parameter. Returns `undefined` if it isn't valid JSON. */
export function parseJson(text: string | undefined): unknown {
  try {
    return JSON.parse(text ?? '')
  } catch {
    return undefined
  }
}

/** Returns the coupon ids in a `CouponChoice`, without the special values -1 (no coupon) and 0 (the server chooses). */
export const toChosenIds = (choice: unknown): number[] =>
  Array.isArray(choice) ? choice.filter((id) => id > 0) : []

/**
 * Returns the chosen ids after the user has tapped a coupon. A marked coupon is removed. Any other coupon is added to
 * the marked ones, or replaces them if it can't be combined. Chosen coupons that are not in `rows` stay chosen.
 *
 * `markedIds` are the coupons shown as selected: the chosen ones or, before any choice, those applied to the order.
 */
export function toggleCoupon(
  rows: readonly Pick<CouponRow, 'id' | 'useNumber'>[],
  markedIds: readonly number[],
  chosenIds: readonly number[],
  tappedId: number,
): number[] {
  const isRemoved = markedIds.includes(tappedId)
  const replacesOthers = !isRemoved && rows.find(({ id }) => id === tappedId)?.useNumber !== true
  const newMarkedIds = rows
    .map(({ id }) => id)
    .filter((id) => (id === tappedId ? !isRemoved : markedIds.includes(id) && !replacesOthers))
  const keptIds = chosenIds.filter((id) => newMarkedIds.includes(id) || rows.every((row) => row.id !== id))
  return [...keptIds, ...newMarkedIds.filter((id) => !keptIds.includes(id))]
}
