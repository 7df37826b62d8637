import { startCountdown } from '@/utils/time'
import { globalData } from './globalData'

type CountdownField = 'countdown' | 'countdown2'

const timers: Partial<Record<CountdownField, ReturnType<typeof setInterval>>> = {}

function runCountdown(field: CountdownField, seconds: number) {
  clearInterval(timers[field])
  const secondsLeft = startCountdown(seconds)
  globalData[field] = seconds
  timers[field] = setInterval(() => {
    globalData[field] = secondsLeft()
    if (!globalData[field]) clearInterval(timers[field])
  }, 1000)
}

export const startPrizeSmsCountdown = (seconds: number) => runCountdown('countdown', seconds)
export const startAppraisalSmsCountdown = (seconds: number) => runCountdown('countdown2', seconds)
