/** All ids from `first` to `last`, inclusive. */
export const idsFromTo = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, place) => first + place)

/** The server sends ids and kinds as numbers or as text: the same one is the same whichever way it came. */
export const isSameId = (a: unknown, b: unknown): boolean => a != null && b != null && String(a) === String(b)
