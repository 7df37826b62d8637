export interface Box {
  left: number
  top: number
  width: number
  height: number
}

const GAP = 8

/** The height at which a box covers none of the others: its own, or the nearest one further up. */
export function clearTop({ left, top, width, height }: Box, others: Box[]): number {
  let clear = top
  for (const other of [...others].sort((one, next) => next.top - one.top)) {
    const isBeside = other.left >= left + width || other.left + other.width <= left
    const isApart = other.top >= clear + height || other.top + other.height <= clear
    if (!isBeside && !isApart) clear = other.top - height - GAP
  }
  return clear < 0 ? top : clear
}
