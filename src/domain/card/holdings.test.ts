import { expect, test } from 'vitest'
import { isRedeemable, countRevealed, applyRevealed, revealedBetween } from './holdings'
import type { BackCounts, CardHoldings } from './records'

const before: CardHoldings = { card: { a: 2, b: 0 }, close: 5 }

test('applyRevealed adds revealed cards to the counts of their backs', () => {
  const after = applyRevealed(before, { a: 2, c: 3 })
  expect(after).toEqual({ card: { a: 4, b: 0, c: 3 }, close: 0 })
  expect(countRevealed(after) + after.close!).toBe(countRevealed(before) + before.close!)
})

test.each<[title: string, after: CardHoldings, revealed: BackCounts]>([
  ['detects a revealed card', { card: { a: 2, b: 1 }, close: 4 }, { b: 1 }],
  ['detects several revealed cards', { card: { a: 4, b: 0, i: 1 }, close: 2 }, { a: 2, i: 1 }],
  ['ignores a card bought in the meantime', { card: { a: 3, b: 0 }, close: 5 }, {}],
  ['finds no revealed card in unchanged holdings', before, {}],
])('after a lost reply, %s', (_, after, revealed) => {
  expect(revealedBetween(before, after)).toEqual(revealed)
})

test.each<[title: string, cards: BackCounts, isExpected: boolean]>([
  ['can be redeemed if the user has each of its cards', { a: 1, b: 2, c: 1, d: 1, e: 1 }, true],
  ['cannot be redeemed if the count of a card is 0', { a: 1, b: 2, c: 1, d: 0, e: 1 }, false],
  ['cannot be redeemed if a card is missing', { a: 1, b: 2, c: 1, d: 1 }, false],
])('a set of cards %s', (_, cards, isExpected) => {
  expect(isRedeemable({ id: 1, name: '', money: 1, card: 'a,b,c,d,e' }, cards)).toBe(isExpected)
})
