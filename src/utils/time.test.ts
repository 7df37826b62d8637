import { expect, test } from 'vitest'
import { msecFormat, timestamptodate, toMs } from './time'

const HOUR = 3_600_000

test.each([
  [0, { dd: '00', hh: '00', isdhh: '00', mm: '00', ss: '00', ms: 0 }],
  [59_999, { dd: '00', hh: '00', isdhh: '00', mm: '00', ss: 59, ms: 999 }],
  [60_000, { dd: '00', hh: '00', isdhh: '00', mm: '01', ss: '00', ms: 0 }],
  [5 * HOUR, { dd: '00', hh: '05', isdhh: '05', mm: '00', ss: '00', ms: 0 }],
  [25 * HOUR, { dd: '01', hh: 25, isdhh: '01', mm: '00', ss: '00', ms: 0 }],
])('%i ms as parts of a countdown', (ms, parts) => expect(msecFormat(ms)).toEqual(parts))

test('a time in seconds shows month, day, hour and minute', () => {
  expect(timestamptodate(new Date(2023, 0, 5, 8, 3).getTime() / 1000)).toBe('01-05 08:03')
})

test.each([
  ['2023-05-01 20:00:00', new Date(2023, 4, 1, 20).getTime()],
  ['2023/05/01 20:00:00', new Date(2023, 4, 1, 20).getTime()],
  [1682942400000, 1682942400000],
  [null, 0],
  ['', 0],
  ['soon', 0],
])('server time %s', (time, ms) => expect(toMs(time)).toBe(ms))
