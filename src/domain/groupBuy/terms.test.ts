import { expect, test } from 'vitest'
import { closedReason, mostSheets, termsOf } from './terms'

const link = { pointsPrice: '80', sTime: '2026-05-01 10:00:00', eTime: '2026-05-01 20:00:00' }
const at = (hour: number, minute = 0, second = 0) => new Date(2026, 4, 1, hour, minute, second).getTime()

test.each([
  ['before its start', link, at(9, 59, 59), '合买未开始'],
  ['from its start on', link, at(10), ''],
  ['in its last second', link, at(19, 59, 59), ''],
  ['at its end', link, at(20), '合买已结束'],
  ['with an end that nobody can read', { ...link, eTime: 'soon' }, at(12), '合买已结束'],
  ['without times', { pointsPrice: '80' }, at(12), ''],
  ['without a price', { ...link, pointsPrice: '' }, at(12), '敬请期待'],
])('a group buy %s is open, or says why not', (_, times, now, word) => {
  expect(closedReason(termsOf(undefined, times), now)).toBe(word)
})

test('believes the platform more than a link', () => {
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
