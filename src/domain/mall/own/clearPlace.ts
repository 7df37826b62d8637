export interface Box {
  left: number
  top: number
  width: number
  height: number
}

const STEP = 4
const GAP = 6
/** As much of it stays in sight where there is no room at all: the margin of a page. */
const SLIVER = 12

/**
 * Where a floating box covers none of the others: at its own place, or the nearest one up to `reach` further up.
 * Where rows fill the screen from side to side, it goes over the edge as far as it must.
 */
export function clearPlace(home: Box, others: Box[], edge: number, reach: number) {
  let best = { left: edge, top: home.top }
  for (let top = home.top; top >= home.top - reach; top -= STEP) {
    const beside = others.filter(
      (box) => box.top < top + home.height + GAP && box.top + box.height > top - GAP,
    )
    const left = Math.max(home.left, ...beside.map((box) => box.left + box.width + GAP))
    if (left + home.width <= edge) return { left, top }
    if (left < best.left) best = { left, top }
  }
  return { left: Math.min(best.left, edge - SLIVER), top: best.top }
}
