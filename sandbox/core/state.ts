/** In-memory state that tests can reset, and a clock that they can advance. */

const stateResetters: (() => void)[] = []

export interface ResettableState<Value> {
  value: Value
}

/** Creates state that `resetState` sets back to its initial value. */
export function createState<Value>(createInitialValue: () => Value): ResettableState<Value> {
  const state = { value: createInitialValue() }
  stateResetters.push(() => (state.value = createInitialValue()))
  return state
}

interface Timer {
  dueTime: number
  callback: () => void
}

let clockOffset = 0
let timers: Timer[] = []

export const now = () => Date.now() + clockOffset

function runDueTimers() {
  for (;;) {
    const nextTimer = timers[0]
    if (!nextTimer || nextTimer.dueTime > now()) return
    timers.shift()
    nextTimer.callback()
  }
}
setInterval(runDueTimers, 100).unref()

/** Calls `callback` when the clock reaches `dueTime`. Returns a function that cancels the call. */
export function schedule(dueTime: number, callback: () => void): () => void {
  const timer = { dueTime, callback }
  const index = timers.findIndex((otherTimer) => otherTimer.dueTime > dueTime)
  timers.splice(index < 0 ? timers.length : index, 0, timer)
  return () => {
    timers = timers.filter((otherTimer) => otherTimer !== timer)
  }
}

export function advanceClock(ms: number) {
  clockOffset += ms
  runDueTimers()
}

export function resetState() {
  clockOffset = 0
  timers = []
  lastId = 1000
  for (const resetValue of stateResetters) resetValue()
}

let lastId = 1000
export const nextId = () => ++lastId

const padToTwoDigits = (part: number) => String(part).padStart(2, '0')

/**
 * Formats a time like the real server, in Chinese time: "2026-05-01 20:00:00". The sandbox process runs in the Chinese
 * time zone, see `sandbox/timezone.ts`.
 */
export function formatServerTime(ms: number): string {
  const date = new Date(ms)
  const day = [date.getFullYear(), padToTwoDigits(date.getMonth() + 1), padToTwoDigits(date.getDate())].join(
    '-',
  )
  return `${day} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(padToTwoDigits).join(':')}`
}

/** Removes the milliseconds, which `formatServerTime` doesn't send to the app. */
export const toFullSecond = (ms: number) => ms - (ms % 1000)

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR
