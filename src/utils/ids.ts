/** `last` is included. */
export const createIdRange = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index)

/** Compares ids that may be a number on one side and a string on the other. */
export const isSameId = (a: unknown, b: unknown): boolean => a != null && b != null && String(a) === String(b)
