import { expect, test } from 'vitest'
import { formatDateTime, splitDuration, toServerDate, formatTimestamp, toMs } from './time'

const HOUR_MS = 3_600_000

test.each([
  [
    '0 ms into parts that are all 0',
    0,
    { days: '00', totalHours: '00', hours: '00', minutes: '00', seconds: '00', ms: 0 },
  ],
  [
    '59,999 ms into 59 seconds and 999 ms',
    59_999,
    { days: '00', totalHours: '00', hours: '00', minutes: '00', seconds: 59, ms: 999 },
  ],
  [
    '60,000 ms into 1 minute',
    60_000,
    { days: '00', totalHours: '00', hours: '00', minutes: '01', seconds: '00', ms: 0 },
  ],
  [
    '5 hours into 0 days and 5 hours',
    5 * HOUR_MS,
    { days: '00', totalHours: '05', hours: '05', minutes: '00', seconds: '00', ms: 0 },
  ],
  [
    '25 hours into 1 day and 1 hour',
    25 * HOUR_MS,
    { days: '01', totalHours: 25, hours: '01', minutes: '00', seconds: '00', ms: 0 },
  ],
])('splits a duration of %s', (_, ms, parts) => expect(splitDuration(ms)).toEqual(parts))

test('formats a timestamp in seconds as month, day, hour and minute', () => {
  expect(formatTimestamp(new Date(2023, 0, 5, 8, 3).getTime() / 1000)).toBe('01-05 08:03')
})

test.each([
  ['removes the seconds', '2023-05-01 20:00:07', '2023-05-01 20:00'],
  ['replaces the letter T by a space', '2023-05-01T20:00:07', '2023-05-01 20:00'],
  ['keeps a date without a time', '2023-05-01', '2023-05-01'],
  ['keeps a text such as "just now"', '刚刚', '刚刚'],
  ['keeps a time without a year', '12-23 19:00', '12-23 19:00'],
])('formatDateTime %s', (_, time, text) => expect(formatDateTime(time)).toBe(text))

test.each([
  ['2023-05-01 20:00:00', new Date(2023, 4, 1, 20).getTime()],
  ['2023/05/01 20:00:00', new Date(2023, 4, 1, 20).getTime()],
  [1682942400000, 1682942400000],
  [null, 0],
  ['', 0],
  ['soon', 0],
])('converts the server time %j to %i ms', (time, ms) => expect(toMs(time)).toBe(ms))

test('reads server times as Chinese time on a phone in another time zone', () => {
  expect(toMs('2023-05-01 06:30:00', 8)).toBe(Date.UTC(2023, 3, 30, 22, 30))
  expect(toMs('2023/05/01', 8)).toBe(Date.UTC(2023, 3, 30, 16))
  expect(toMs('soon', 8)).toBe(0)
  for (const utcOffset of [8, -5])
    expect(toServerDate(toMs('2023-05-01 06:30:00', utcOffset), utcOffset).format('MM-DD HH:mm')).toBe(
      '05-01 06:30',
    )
})
