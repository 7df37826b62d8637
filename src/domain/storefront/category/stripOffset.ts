/** Where a strip stands when it is loaded, in px: an entry of the second half is brought into view. */
export const offsetAtLoad = (place: number, count: number) =>
  place > count / 2 && count > 5 ? 60 * place : undefined

/** Where it goes when an entry near an edge of the screen is tapped; between the edges it stays. */
export function offsetAtTap(touch: number, entryLeft: number): number | undefined {
  if (touch < 60) return entryLeft - 60
  return touch > 330 ? entryLeft : undefined
}
