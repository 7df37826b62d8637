import { expect, test } from 'vitest'
import { getInitialOffset, getOffsetAfterTap } from './stripOffset'

test('a long category strip initially scrolls only if the active entry is in its second half', () => {
  expect([
    getInitialOffset(5, 8),
    getInitialOffset(4, 8),
    getInitialOffset(5, 5),
    getInitialOffset(8, 8),
  ]).toEqual([300, undefined, undefined, 480])
})

test('a category strip scrolls only if the user taps near an edge of the screen', () => {
  expect([59, 60, 330, 331].map((touchX) => getOffsetAfterTap(touchX, 400))).toEqual([
    340,
    undefined,
    undefined,
    400,
  ])
})
