import { ref } from 'vue'
import { monotonicNow } from './time'

/** How far the server's clock is ahead of this phone's; who has judged by the time judges anew when it changes. */
export const clockOffset = ref(0)
/** When that was learnt: by the phone's clock, and by the counter that nobody can put back. */
let learnt = { clock: Date.now(), counter: monotonicNow() }

/**
 * Takes the time that a reply was written at, which lies between question and answer when the phone's
 * clock is right. Deadlines count by the server's clock, and phones go wrong by minutes.
 */
export function syncServerTime(header: Record<string, string> | undefined, asked: number) {
  const written = Date.parse(header?.date ?? header?.Date ?? '')
  if (Number.isNaN(written)) return
  // the header knows whole seconds
  if (written + 1000 < asked) clockOffset.value = written + 1000 - asked
  else clockOffset.value = Math.max(0, written - Date.now())
  learnt = { clock: Date.now(), counter: monotonicNow() }
}

/** A counter may stand still while the phone sleeps, but it never runs ahead of a clock that nobody has put back. */
export function serverNow(): number {
  const counted = learnt.clock + monotonicNow() - learnt.counter
  const now = Date.now()
  return Math.round(now < counted - 1000 ? counted : now) + clockOffset.value
}
