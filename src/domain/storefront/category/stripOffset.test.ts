import { expect, test } from 'vitest'
import { offsetOnLoad, offsetOnTap } from './stripOffset'

test('offsetOnLoad scrolls only to entries in the second half of a long strip', () => {
  expect([offsetOnLoad(5, 8), offsetOnLoad(4, 8), offsetOnLoad(5, 5), offsetOnLoad(8, 8)]).toEqual([
    300,
    undefined,
    undefined,
    480,
  ])
})

test('offsetOnTap scrolls only after taps near an edge of the screen', () => {
  expect([59, 60, 330, 331].map((touch) => offsetOnTap(touch, 400))).toEqual([340, undefined, undefined, 400])
})
