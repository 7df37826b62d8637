import { expect, test } from 'vitest'
import { findFreePosition } from './findFreePosition'

const preferredBox = { left: 240, top: 424, width: 51, height: 51 }
const createBox = (left: number, top: number, width = 66, height = 28) => ({ left, top, width, height })
const createTextRows = (width: number) =>
  Array.from({ length: 15 }, (_, row) => createBox(16, 40 * row, width, 38))

test.each([
  ['stays in place if it covers nothing', [], 240, 424],
  ['stays in place next to a button', [createBox(150, 440)], 240, 424],
  ['stays in place above a button', [createBox(235, 482)], 240, 424],
  ['moves right to uncover a short text', [createBox(16, 440, 236)], 258, 424],
  ['moves up to uncover a button', [createBox(235, 453)], 240, 396],
  [
    'moves up past several buttons',
    [createBox(235, 380), createBox(235, 453), createBox(235, 320)],
    240,
    260,
  ],
  ['moves into the margin next to rows of text', createTextRows(280), 302, 424],
  ['moves partly off the screen if rows of text fill the width', createTextRows(304), 308, 424],
])('the floating button %s', (_, obstacles, left, top) =>
  expect(findFreePosition(preferredBox, obstacles, 320, 300)).toEqual({ left, top }),
)
