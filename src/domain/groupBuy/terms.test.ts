import { expect, test } from 'vitest'
import { getClosedReason, getMaxShares, mergeTerms } from './terms'

const termsFromLink = { pointsPrice: '80', sTime: '2026-05-01 10:00:00', eTime: '2026-05-01 20:00:00' }
const timeAt = (hour: number, minute = 0, second = 0) => new Date(2026, 4, 1, hour, minute, second).getTime()

test.each([
  ['is closed one second before its start time', termsFromLink, timeAt(9, 59, 59), '合买未开始'],
  ['is open at exactly its start time', termsFromLink, timeAt(10), ''],
  ['is open in the last second', termsFromLink, timeAt(19, 59, 59), ''],
  ['is closed at exactly its end time', termsFromLink, timeAt(20), '合买已结束'],
  ['is closed if its end time is invalid', { ...termsFromLink, eTime: 'soon' }, timeAt(12), '合买已结束'],
  ['is open if its start and end times are unknown', { pointsPrice: '80' }, timeAt(12), ''],
  ['is closed if its price is unknown', { ...termsFromLink, pointsPrice: '' }, timeAt(12), '敬请期待'],
])('a group buy %s', (_, terms, now, reason) => {
  expect(getClosedReason(mergeTerms(undefined, terms), now)).toBe(reason)
})

test('takes the price and times of a group buy from the page link only if the server sends none', () => {
  const product = { pointsPrice: 90, sTime: null, eTime: '2026-05-02 20:00:00' }
  expect(mergeTerms(product, termsFromLink)).toEqual({
    pointsPrice: 90,
    sTime: termsFromLink.sTime,
    eTime: product.eTime,
  })
})

test.each([
  ['lets a user with 250 points buy 2 shares at 100 points each', 250, 100, 2],
  ['lets a user with 99 points buy no share if one costs 100 points', 99, 100, 0],
  ['does not limit the number of shares while the price per share is unknown', 250, 0, undefined],
  ['does not limit the number of shares while the points of the user are unknown', undefined, 100, undefined],
])('%s', (_, points, price, maxShares) => {
  expect(getMaxShares(points, price)).toBe(maxShares)
})
