import { globalData } from './globalData'

type Field = 'countdown' | 'countdown2'

const timers: Partial<Record<Field, ReturnType<typeof setInterval>>> = {}

function run(field: Field, seconds: number) {
  clearInterval(timers[field])
  const end = Date.now() + seconds * 1000
  globalData[field] = seconds
  timers[field] = setInterval(() => {
    globalData[field] = Math.max(0, Math.round((end - Date.now()) / 1000))
    if (!globalData[field]) clearInterval(timers[field])
  }, 1000)
}

/** The waits between two SMS codes that go on while their page is closed. */
export const $countdown = (seconds: number) => run('countdown', seconds)
export const $countdown2 = (seconds: number) => run('countdown2', seconds)
