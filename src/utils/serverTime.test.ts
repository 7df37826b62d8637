import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { syncServerTime, serverNow } from './serverTime'

const NOW = Date.parse('2026-05-01T12:00:00Z')
const MINUTE_MS = 60_000

beforeEach(() => {
  vi.useFakeTimers({ now: NOW })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each([
  ['does not adjust a correct phone clock', 'Fri, 01 May 2026 12:00:00 GMT', 0],
  [
    'ignores a clock difference below one second, because the `Date` header has no milliseconds',
    'Fri, 01 May 2026 11:59:59 GMT',
    0,
  ],
  ['does not mistake a slow reply for a wrong phone clock', 'Fri, 01 May 2026 12:00:07 GMT', 0],
  ['corrects a phone clock that is slow', 'Fri, 01 May 2026 12:10:08 GMT', 10 * MINUTE_MS],
  ['corrects a phone clock that is fast', 'Fri, 01 May 2026 11:49:59 GMT', -10 * MINUTE_MS],
  [
    'keeps the last correction of the phone clock if a reply has no `Date` header',
    undefined,
    -10 * MINUTE_MS,
  ],
])('%s', (_, date, correctionMs) => {
  vi.advanceTimersByTime(8000)
  syncServerTime(date === undefined ? undefined : { date }, NOW)
  expect(serverNow() - Date.now()).toBe(correctionMs)
})

test('does not jump with each reply if the phone clock is wrong', () => {
  vi.setSystemTime(NOW + 10 * MINUTE_MS + 900)
  syncServerTime({ date: 'Fri, 01 May 2026 12:00:00 GMT' }, Date.now())
  const timeAtFirstReply = serverNow()
  vi.advanceTimersByTime(200)
  syncServerTime({ date: 'Fri, 01 May 2026 12:00:01 GMT' }, Date.now())
  expect(serverNow()).toBe(timeAtFirstReply + 200)
})

test('serverNow keeps counting if the phone clock is set back', () => {
  syncServerTime({ date: 'Fri, 01 May 2026 12:00:00 GMT' }, NOW)
  vi.advanceTimersByTime(20_000)
  vi.setSystemTime(NOW - 10 * MINUTE_MS)
  expect(serverNow()).toBe(NOW + 20_000)
})
