import { monotonicNow } from './time'

const MAX_INTERVAL_MS = 400
const MAX_DISTANCE_PX = 22

/**
 * Returns a function that tells whether a tap is the second one of a double tap, which hits the same place shortly after
 * the first.
 */
export function createDoubleTapCheck(): (tap: TouchEvent) => boolean {
  let firstTap = { time: -Infinity, x: 0, y: 0 }
  return ({ changedTouches: [{ clientX: x, clientY: y }] }) => {
    const time = monotonicNow()
    const isQuick = time - firstTap.time < MAX_INTERVAL_MS
    if (isQuick && Math.hypot(x - firstTap.x, y - firstTap.y) < MAX_DISTANCE_PX) return true
    firstTap = { time, x, y }
    return false
  }
}
