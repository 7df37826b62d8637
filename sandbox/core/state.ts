/** State that `reset` makes anew, and one clock that the tests can move. */

const makers: (() => void)[] = []

export interface ResettableState<Value> {
  value: Value
}

/** A piece of state with its seed: `reset` seeds it again. */
export function createState<Value>(seed: () => Value): ResettableState<Value> {
  const holder = { value: seed() }
  makers.push(() => (holder.value = seed()))
  return holder
}

interface Timer {
  time: number
  run: () => void
}

let offset = 0
let timers: Timer[] = []

export const now = () => Date.now() + offset

function runDueTimers() {
  for (;;) {
    const next = timers[0]
    if (!next || next.time > now()) return
    timers.shift()
    next.run()
  }
}
setInterval(runDueTimers, 100).unref()

/** Does something when the clock reaches a time; the result takes it back. */
export function schedule(time: number, run: () => void): () => void {
  const due = { time, run }
  const place = timers.findIndex((other) => other.time > time)
  timers.splice(place < 0 ? timers.length : place, 0, due)
  return () => {
    timers = timers.filter((other) => other !== due)
  }
}

export function advanceClock(ms: number) {
  offset += ms
  runDueTimers()
}

export function resetState() {
  offset = 0
  timers = []
  ids = 1000
  for (const make of makers) make()
}

let ids = 1000
export const nextId = () => ++ids

const two = (part: number) => String(part).padStart(2, '0')

/** A time as the platform writes it: "2026-05-01 20:00:00", local time. */
export function formatServerTime(ms: number): string {
  const date = new Date(ms)
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`
}

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
