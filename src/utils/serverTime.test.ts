import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { syncServerTime, serverNow } from './serverTime'

const NOW = Date.parse('2026-05-01T12:00:00Z')
const MINUTE = 60_000

beforeEach(() => {
  vi.useFakeTimers({ now: NOW })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  ['a right clock stays', 'Fri, 01 May 2026 12:00:00 GMT', 0],
  ['the second that the header cuts off is no fault', 'Fri, 01 May 2026 11:59:59 GMT', 0],
  ['a slow answer is no fault', 'Fri, 01 May 2026 12:00:07 GMT', 0],
  ['a phone that is behind', 'Fri, 01 May 2026 12:10:08 GMT', 10 * MINUTE],
  ['a phone that is ahead', 'Fri, 01 May 2026 11:49:59 GMT', -10 * MINUTE],
  ['a reply without a date changes nothing', undefined, -10 * MINUTE],
])('%s', (_, date, ahead) => {
  vi.advanceTimersByTime(8000)
  syncServerTime(date === undefined ? undefined : { date }, NOW)
  expect(serverNow() - Date.now()).toBe(ahead)
})

test('a phone whose clock is put back meanwhile', () => {
  syncServerTime({ date: 'Fri, 01 May 2026 12:00:00 GMT' }, NOW)
  vi.advanceTimersByTime(20_000)
  vi.setSystemTime(NOW - 10 * MINUTE)
  expect(serverNow()).toBe(NOW + 20_000)
})
