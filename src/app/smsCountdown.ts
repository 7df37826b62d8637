import { startCountdown } from '@/utils/time'
import { globalData } from './globalData'

type Field = 'countdown' | 'countdown2'

const timers: Partial<Record<Field, ReturnType<typeof setInterval>>> = {}

function run(field: Field, seconds: number) {
  clearInterval(timers[field])
  const left = startCountdown(seconds)
  globalData[field] = seconds
  timers[field] = setInterval(() => {
    globalData[field] = left()
    if (!globalData[field]) clearInterval(timers[field])
  }, 1000)
}

/** The waits between two SMS codes that go on while their page is closed. */
export const $countdown = (seconds: number) => run('countdown', seconds)
export const $countdown2 = (seconds: number) => run('countdown2', seconds)
