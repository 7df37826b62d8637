import { expect, test } from 'vitest'
import { formatDateTime, durationParts, toServerDate, formatTimestamp, toMs } from './time'

const HOUR = 3_600_000

test.each([
  [0, { dd: '00', hh: '00', isdhh: '00', mm: '00', ss: '00', ms: 0 }],
  [59_999, { dd: '00', hh: '00', isdhh: '00', mm: '00', ss: 59, ms: 999 }],
  [60_000, { dd: '00', hh: '00', isdhh: '00', mm: '01', ss: '00', ms: 0 }],
  [5 * HOUR, { dd: '00', hh: '05', isdhh: '05', mm: '00', ss: '00', ms: 0 }],
  [25 * HOUR, { dd: '01', hh: 25, isdhh: '01', mm: '00', ss: '00', ms: 0 }],
])('%i ms as parts of a countdown', (ms, parts) => expect(durationParts(ms)).toEqual(parts))

test('a time in seconds shows month, day, hour and minute', () => {
  expect(formatTimestamp(new Date(2023, 0, 5, 8, 3).getTime() / 1000)).toBe('01-05 08:03')
})

test.each([
  ['2023-05-01 20:00:07', '2023-05-01 20:00'],
  ['2023-05-01T20:00:07', '2023-05-01 20:00'],
  ['2023-05-01', '2023-05-01'],
  ['刚刚', '刚刚'],
  ['12-23 19:00', '12-23 19:00'],
])('what is written at %s shows %s', (written, shown) => expect(formatDateTime(written)).toBe(shown))

test.each([
  ['2023-05-01 20:00:00', new Date(2023, 4, 1, 20).getTime()],
  ['2023/05/01 20:00:00', new Date(2023, 4, 1, 20).getTime()],
  [1682942400000, 1682942400000],
  [null, 0],
  ['', 0],
  ['soon', 0],
])('server time %s', (time, ms) => expect(toMs(time)).toBe(ms))

test('a phone abroad reads the times of a server in China', () => {
  expect(toMs('2023-05-01 06:30:00', 8)).toBe(Date.UTC(2023, 3, 30, 22, 30))
  expect(toMs('2023/05/01', 8)).toBe(Date.UTC(2023, 3, 30, 16))
  expect(toMs('soon', 8)).toBe(0)
  for (const zone of [8, -5])
    expect(toServerDate(toMs('2023-05-01 06:30:00', zone), zone).format('MM-DD HH:mm')).toBe('05-01 06:30')
})
