import { expect, test } from 'vitest'
import { findFreePosition } from './findFreePosition'

const preferredBox = { left: 240, top: 424, width: 51, height: 51 }
const box = (left: number, top: number, width = 66, height = 28) => ({ left, top, width, height })
const rows = (width: number) => Array.from({ length: 15 }, (_, row) => box(16, 40 * row, width, 38))

test.each([
  ['stays if nothing is covered', [], 240, 424],
  ['stays next to a button', [box(150, 440)], 240, 424],
  ['stays above a lower button', [box(235, 482)], 240, 424],
  ['moves right to uncover a short text', [box(16, 440, 236)], 258, 424],
  ['moves up to uncover a button', [box(235, 453)], 240, 396],
  ['moves up past several buttons', [box(235, 380), box(235, 453), box(235, 320)], 240, 260],
  ['moves into the margin next to rows', rows(280), 302, 424],
  ['moves partly off the screen if rows fill the width', rows(304), 308, 424],
])('the floating button %s', (_, obstacles, left, top) =>
  expect(findFreePosition(preferredBox, obstacles, 320, 300)).toEqual({ left, top }),
)
