/**
 * Returns the initial scroll position of a strip in px. A long strip only scrolls if the active entry is in its second
 * half, which may be off the screen. `position` is 1 for the first entry.
 */
export const getInitialOffset = (position: number, count: number) =>
  position > count / 2 && count > 5 ? 60 * position : undefined

/**
 * Returns the scroll position after a tap near an edge of the screen. Undefined for other taps, which do not scroll.
 */
export function getOffsetAfterTap(touchX: number, entryLeft: number): number | undefined {
  if (touchX < 60) return entryLeft - 60
  return touchX > 330 ? entryLeft : undefined
}
