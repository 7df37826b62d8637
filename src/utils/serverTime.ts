import { ref } from 'vue'
import { monotonicNow } from './time'

/**
 * Milliseconds by which the server's clock is ahead of the phone's. Reactive, so that time-dependent state updates.
 */
export const clockOffset = ref(0)
/** The phone's clock and the value of `monotonicNow` at the moment when the offset was measured. */
let measuredAt = { clockTime: Date.now(), monotonicTime: monotonicNow() }

/**
 * Updates the clock offset from a reply's `Date` header. Deadlines depend on the server's clock, and phone clocks can
 * be wrong by minutes. The header has no milliseconds, so an offset that it doesn't contradict is kept. Otherwise,
 * countdowns would jump with each reply.
 */
export function syncServerTime(header: Record<string, string> | undefined, requestSentAt: number) {
  const repliedAt = Date.parse(header?.date ?? header?.Date ?? '')
  if (Number.isNaN(repliedAt)) return
  const minOffset = repliedAt - Date.now()
  const maxOffset = repliedAt + 1000 - requestSentAt
  clockOffset.value = Math.min(Math.max(clockOffset.value, minOffset), maxOffset)
  measuredAt = { clockTime: Date.now(), monotonicTime: monotonicNow() }
}

/**
 * The server's current time in ms. If the phone's clock was set back since the last reply, `monotonicNow` is used
 * instead. Otherwise the clock is better, because `monotonicNow` may stop while the phone is asleep.
 */
export function serverNow(): number {
  const timeByMonotonicClock = measuredAt.clockTime + monotonicNow() - measuredAt.monotonicTime
  const now = Date.now()
  return Math.round(now < timeByMonotonicClock - 1000 ? timeByMonotonicClock : now) + clockOffset.value
}
