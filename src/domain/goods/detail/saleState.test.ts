import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { buyButtons, countdownParts, goodsSaleStatus } from './saleState'

const NOW = dayjs('2026-05-01 12:00:00').valueOf()
const HOUR = 3600
const DAY = 24 * HOUR
/** A time as the server writes it, so many seconds from now. */
const at = (seconds: number | null) =>
  seconds === null ? null : dayjs(NOW + seconds * 1000).format('YYYY-MM-DD HH:mm:ss')
const sale = (from: number | null, until: number | null) => ({
  onSellTime: at(from),
  offShelvesTime: at(until),
  sold: false,
})

test.each([
  ['before its start', HOUR, null, 1],
  ['before its start, though its end has passed', HOUR, -1, 1],
  ['at its start', 0, 3 * DAY, 2],
  ['a day and a second before its end', -HOUR, DAY + 1, 2],
  ['a day before its end', -HOUR, DAY, 0],
  ['a second before its end', -HOUR, 1, 0],
  ['at its end', -HOUR, 0, -1],
  ['begun, without an end', -HOUR, null, undefined],
  ['without a start, two hours before its end', null, 2 * HOUR, 2],
  ['without a start, after its end', null, -1, -1],
  ['without any time', null, null, 2],
])('a sale %s', (_, from, until, status) => expect(goodsSaleStatus(sale(from, until), NOW)).toBe(status))

test.each([
  [DAY + 1, '00 00 00 00'],
  [DAY, '01 00 00 00'],
  [2 * HOUR - 1, '00 01 59 59'],
  [0, '00 00 00 00'],
])('%i seconds before the end the countdown reads %s', (left, digits) =>
  expect(countdownParts(sale(null, left), NOW).join(' ')).toBe(digits),
)

test.each([
  ['on sale', sale(-1, HOUR), true, true, 'buy', false],
  ['in preview', sale(HOUR, null), true, true, 'buy', true],
  ['ended', sale(-DAY, -HOUR), true, true, 'buy', false],
  ['without a price', sale(null, null), true, false, 'comingSoon', false],
  ['while nothing is traded', sale(null, null), false, true, 'none', false],
  ['sold, whatever else', { ...sale(HOUR, null), sold: true }, false, false, 'sold', false],
  ['not loaded yet', undefined, true, true, 'buy', true],
])('the buttons of goods %s', (_, goods, trading, priced, kind, waiting) =>
  expect(buyButtons(goods, NOW, { trading, priced })).toEqual({ kind, waiting }),
)
