/** Position and size in px. */
export interface Box {
  left: number
  top: number
  width: number
  height: number
}

const SEARCH_STEP_PX = 4
const MIN_GAP_PX = 6
/**
 * If there is no free position, the box moves off the right edge of the screen until only this width is visible. The
 * width equals the margin of a page.
 */
const MIN_VISIBLE_PX = 12

/**
 * Finds the position nearest to `preferredBox` at which a floating box covers none of the obstacles. The box can move
 * to the right, and up by at most `maxRise` px. If the obstacles fill the whole width, it moves partly off the screen.
 */
export function findFreePosition(preferredBox: Box, obstacles: Box[], screenWidth: number, maxRise: number) {
  const { left: preferredLeft, top: preferredTop, width, height } = preferredBox
  const coversNothing = obstacles.every(
    (obstacle) =>
      obstacle.left >= preferredLeft + width ||
      obstacle.left + obstacle.width <= preferredLeft ||
      obstacle.top >= preferredTop + height ||
      obstacle.top + obstacle.height <= preferredTop,
  )
  if (coversNothing) return { left: preferredLeft, top: preferredTop }
  let bestPosition = { left: screenWidth, top: preferredBox.top }
  for (let top = preferredBox.top; top >= preferredBox.top - maxRise; top -= SEARCH_STEP_PX) {
    const obstaclesBeside = obstacles.filter(
      (obstacle) =>
        obstacle.top < top + preferredBox.height + MIN_GAP_PX &&
        obstacle.top + obstacle.height > top - MIN_GAP_PX,
    )
    const left = Math.max(
      preferredBox.left,
      ...obstaclesBeside.map((obstacle) => obstacle.left + obstacle.width + MIN_GAP_PX),
    )
    if (left + preferredBox.width <= screenWidth) return { left, top }
    if (left < bestPosition.left) bestPosition = { left, top }
  }
  return { left: Math.min(bestPosition.left, screenWidth - MIN_VISIBLE_PX), top: bestPosition.top }
}
