import { expect, test } from 'vitest'
import { isRedeemable, countRevealed, moveToRevealed, findRevealedCards } from './holdings'
import type { BackCounts, CardHoldings } from './records'

const cardsBefore: CardHoldings = { card: { a: 2, b: 0 }, close: 5 }

test('moveToRevealed counts newly revealed cards as revealed, and no longer as unrevealed', () => {
  const cardsAfter = moveToRevealed(cardsBefore, { a: 2, c: 3 })
  expect(cardsAfter).toEqual({ card: { a: 4, b: 0, c: 3 }, close: 0 })
  expect(countRevealed(cardsAfter) + cardsAfter.close!).toBe(countRevealed(cardsBefore) + cardsBefore.close!)
})

test.each<[title: string, cardsAfter: CardHoldings, revealedCounts: BackCounts]>([
  ['finds a revealed card', { card: { a: 2, b: 1 }, close: 4 }, { b: 1 }],
  ['finds several revealed cards', { card: { a: 4, b: 0, i: 1 }, close: 2 }, { a: 2, i: 1 }],
  ['does not mistake a bought card for a revealed one', { card: { a: 3, b: 0 }, close: 5 }, {}],
  ['finds no card if the user owns the same cards as before', cardsBefore, {}],
])('after a lost reply, findRevealedCards %s', (_, cardsAfter, revealedCounts) => {
  expect(findRevealedCards(cardsBefore, cardsAfter)).toEqual(revealedCounts)
})

test.each<[title: string, cardCounts: BackCounts, canBeRedeemed: boolean]>([
  ['can be exchanged for money if the user has each of the cards', { a: 1, b: 2, c: 1, d: 1, e: 1 }, true],
  [
    'cannot be exchanged for money if the user has 0 copies of one card',
    { a: 1, b: 2, c: 1, d: 0, e: 1 },
    false,
  ],
  [
    'cannot be exchanged for money if the server does not list one of the cards',
    { a: 1, b: 2, c: 1, d: 1 },
    false,
  ],
])('a set of cards %s', (_, cardCounts, canBeRedeemed) => {
  expect(isRedeemable({ id: 1, name: '', money: 1, card: 'a,b,c,d,e' }, cardCounts)).toBe(canBeRedeemed)
})
