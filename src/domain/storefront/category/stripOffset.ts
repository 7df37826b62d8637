/** Initial scroll position of a strip in px, which brings an active entry of the second half into view. */
export const offsetOnLoad = (position: number, count: number) =>
  position > count / 2 && count > 5 ? 60 * position : undefined

/** Scroll position after a tap near an edge of the screen; undefined if the strip need not move. */
export function offsetOnTap(touchX: number, entryLeft: number): number | undefined {
  if (touchX < 60) return entryLeft - 60
  return touchX > 330 ? entryLeft : undefined
}
