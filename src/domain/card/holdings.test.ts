import { expect, test } from 'vitest'
import { isRedeemable, openCount, turned, turnedBetween } from './holdings'
import type { BackCounts, CardHoldings } from './records'

const before: CardHoldings = { card: { a: 2, b: 0 }, close: 5 }

test('turned cards leave the stack and join their like', () => {
  const after = turned(before, { a: 2, c: 3 })
  expect(after).toEqual({ card: { a: 4, b: 0, c: 3 }, close: 0 })
  expect(openCount(after) + after.close!).toBe(openCount(before) + before.close!)
})

test.each<[what: string, after: CardHoldings, shown: BackCounts]>([
  ['a card turned without an answer', { card: { a: 2, b: 1 }, close: 4 }, { b: 1 }],
  ['several', { card: { a: 4, b: 0, i: 1 }, close: 2 }, { a: 2, i: 1 }],
  ['a card bought meanwhile', { card: { a: 3, b: 0 }, close: 5 }, {}],
  ['nothing', before, {}],
])('what was turned is told from the holdings: %s', (_, after, shown) => {
  expect(turnedBetween(before, after)).toEqual(shown)
})

test.each<[held: BackCounts, redeemable: boolean]>([
  [{ a: 1, b: 2, c: 1, d: 1, e: 1 }, true],
  [{ a: 1, b: 2, c: 1, d: 0, e: 1 }, false],
  [{ a: 1, b: 2, c: 1, d: 1 }, false],
])('a set is worth its prize when none of its cards is missing: %o', (held, redeemable) => {
  expect(isRedeemable({ id: 1, name: '', money: 1, card: 'a,b,c,d,e' }, held)).toBe(redeemable)
})
