/** The server sends ids and kinds as numbers or as text: the same one is the same whichever way it came. */
export const sameId = (a: unknown, b: unknown): boolean => a != null && b != null && String(a) === String(b)
