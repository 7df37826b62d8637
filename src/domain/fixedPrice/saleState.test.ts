import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { getPhase } from '@/utils/time'
import { getSaleWindow } from '../product/saleLabel'
import { getBuyButtons, getCountdownParts, showsSaleCountdown } from './saleState'

const NOW = dayjs('2026-05-01 12:00:00').valueOf()
const HOUR_SECONDS = 3600
const DAY_SECONDS = 24 * HOUR_SECONDS
/** Returns the time this many seconds from now, in the format of the server. */
const serverTimeIn = (seconds: number | null) =>
  seconds === null ? null : dayjs(NOW + seconds * 1000).format('YYYY-MM-DD HH:mm:ss')
const createSale = (startsInSeconds: number | null, endsInSeconds: number | null) => ({
  onSellTime: serverTimeIn(startsInSeconds),
  offShelvesTime: serverTimeIn(endsInSeconds),
  sold: false,
})

test.each([
  ['is upcoming an hour before its start time', HOUR_SECONDS, null, 'before', false],
  ['is upcoming before its start time, even if its end time has passed', HOUR_SECONDS, -1, 'before', false],
  ['is running at exactly its start time', 0, 3 * DAY_SECONDS, 'running', false],
  ['shows no countdown more than a day before the end', -HOUR_SECONDS, DAY_SECONDS + 1, 'running', false],
  ['shows a countdown from one day before the end', -HOUR_SECONDS, DAY_SECONDS, 'running', true],
  ['shows a countdown until the last second', -HOUR_SECONDS, 1, 'running', true],
  ['has ended at exactly its end time', -HOUR_SECONDS, 0, 'ended', false],
  ['keeps running if it has no end time', -HOUR_SECONDS, null, 'running', false],
  ['shows no countdown if it has no start time', null, 2 * HOUR_SECONDS, 'running', false],
  ['has ended after its end time, even if it has no start time', null, -1, 'ended', false],
  ['is running if it has neither a start nor an end time', null, null, 'running', false],
])('a sale %s', (_, startsInSeconds, endsInSeconds, phase, isCountdownShown) => {
  const product = createSale(startsInSeconds, endsInSeconds)
  expect([getPhase(getSaleWindow(product), NOW), showsSaleCountdown(product, NOW)]).toEqual([
    phase,
    isCountdownShown,
  ])
})

test.each([
  ['a whole day as 24 hours', DAY_SECONDS, '24 00 00'],
  ['hours, minutes and seconds with two digits', 2 * HOUR_SECONDS - 1, '01 59 59'],
])('countdown: shows %s', (_, secondsLeft, digits) =>
  expect(getCountdownParts(createSale(null, secondsLeft), NOW).join(' ')).toBe(digits),
)

test.each([
  ['offers to buy a product that is on sale', createSale(-1, HOUR_SECONDS), true, true, 'buy', false],
  [
    'disables the buy buttons before the sale starts',
    createSale(HOUR_SECONDS, null),
    true,
    true,
    'buy',
    true,
  ],
  [
    'keeps the buy buttons after the end time of the sale if the product is not sold yet',
    createSale(-DAY_SECONDS, -HOUR_SECONDS),
    true,
    true,
    'buy',
    false,
  ],
  [
    'shows "coming soon" for a product without a price',
    createSale(null, null),
    true,
    false,
    'comingSoon',
    false,
  ],
  ['shows no buy buttons while trading is disabled', createSale(null, null), false, true, 'none', false],
  [
    'shows a sold product as sold, even if trading is disabled',
    { ...createSale(HOUR_SECONDS, null), sold: true },
    false,
    false,
    'sold',
    false,
  ],
  ['disables the buy buttons until the product has loaded', undefined, true, true, 'buy', true],
])('%s', (_, product, isTradingEnabled, hasPrice, kind, isInactive) =>
  expect(getBuyButtons(product, NOW, { isTradingEnabled, hasPrice })).toEqual({ kind, isInactive }),
)
