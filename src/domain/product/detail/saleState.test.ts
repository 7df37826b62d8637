import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { phaseOf } from '@/utils/time'
import { shelfWindow } from '../saleLabel'
import { buyButtons, countdownParts, countsDown } from './saleState'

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
  ['before its start', HOUR, null, 'before', false],
  ['before its start, though its end has passed', HOUR, -1, 'before', false],
  ['at its start', 0, 3 * DAY, 'running', false],
  ['a day and a second before its end', -HOUR, DAY + 1, 'running', false],
  ['a day before its end', -HOUR, DAY, 'running', true],
  ['a second before its end', -HOUR, 1, 'running', true],
  ['at its end', -HOUR, 0, 'ended', false],
  ['begun, without an end', -HOUR, null, 'running', false],
  ['without a start, two hours before its end', null, 2 * HOUR, 'running', false],
  ['without a start, after its end', null, -1, 'ended', false],
  ['without any time', null, null, 'running', false],
])('a sale %s', (_, from, until, phase, last) => {
  const goods = sale(from, until)
  expect([phaseOf(shelfWindow(goods), NOW), countsDown(goods, NOW)]).toEqual([phase, last])
})

test.each([
  [DAY, '24 00 00'],
  [2 * HOUR - 1, '01 59 59'],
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
