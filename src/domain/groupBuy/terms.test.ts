import { expect, test } from 'vitest'
import { groupBuyPhase, mostSheets, termsOf } from './terms'

const link = { pointsPrice: '80', sTime: '2026-05-01 10:00:00', eTime: '2026-05-01 20:00:00' }
const at = (hour: number, minute = 0, second = 0) => new Date(2026, 4, 1, hour, minute, second).getTime()

test.each([
  ['before its start', link, at(9, 59, 59), 'before'],
  ['from its start on', link, at(10), 'running'],
  ['in its last second', link, at(19, 59, 59), 'running'],
  ['at its end', link, at(20), 'ended'],
  ['with an end that nobody can read', { ...link, eTime: 'soon' }, at(12), 'ended'],
  ['without times', {}, at(12), 'running'],
])('a group buy %s', (_, times, now, phase) => {
  expect(groupBuyPhase(termsOf(undefined, times), now)).toBe(phase)
})

test('believes the record more than an old link', () => {
  const row = { pointsPrice: 90, sTime: null, eTime: '2026-05-02 20:00:00' }
  expect(termsOf(row, link)).toEqual({ pointsPrice: 90, sTime: link.sTime, eTime: row.eTime })
})

test.each([
  [250, 100, 2],
  [99, 100, 0],
  [250, 0, undefined],
  [undefined, 100, undefined],
])('%s points at %s a sheet pay for %s', (points, price, most) => {
  expect(mostSheets(points, price)).toBe(most)
})
