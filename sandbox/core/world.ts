/** State that `reset` makes anew, and one clock that the tests can move. */

const makers: (() => void)[] = []

export interface Held<Value> {
  value: Value
}

/** A piece of state with its seed: `reset` seeds it again. */
export function held<Value>(seed: () => Value): Held<Value> {
  const holder = { value: seed() }
  makers.push(() => (holder.value = seed()))
  return holder
}

interface Due {
  time: number
  run: () => void
}

let offset = 0
let dues: Due[] = []

export const now = () => Date.now() + offset

function runDue() {
  for (;;) {
    const next = dues[0]
    if (!next || next.time > now()) return
    dues.shift()
    next.run()
  }
}
setInterval(runDue, 100).unref()

/** Does something when the clock reaches a time; the result takes it back. */
export function at(time: number, run: () => void): () => void {
  const due = { time, run }
  const place = dues.findIndex((other) => other.time > time)
  dues.splice(place < 0 ? dues.length : place, 0, due)
  return () => {
    dues = dues.filter((other) => other !== due)
  }
}

export function moveClock(ms: number) {
  offset += ms
  runDue()
}

export function resetWorld() {
  offset = 0
  dues = []
  ids = 1000
  for (const make of makers) make()
}

let ids = 1000
export const nextId = () => ++ids

const two = (part: number) => String(part).padStart(2, '0')

/** A time as the platform writes it: "2026-05-01 20:00:00", local time. */
export function timeText(ms: number): string {
  const date = new Date(ms)
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-')
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`
}

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
