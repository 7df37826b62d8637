import { expect, test } from 'vitest'
import { offsetAtLoad, offsetAtTap } from './stripOffset'

test('the strip moves for the second half, and for a touch near an edge', () => {
  expect([offsetAtLoad(5, 8), offsetAtLoad(4, 8), offsetAtLoad(5, 5), offsetAtLoad(8, 8)]).toEqual([
    300,
    undefined,
    undefined,
    480,
  ])
  expect([59, 60, 330, 331].map((touch) => offsetAtTap(touch, 400))).toEqual([340, undefined, undefined, 400])
})
