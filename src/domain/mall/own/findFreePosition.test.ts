import { expect, test } from 'vitest'
import { findFreePosition } from './findFreePosition'

const preferredBox = { left: 240, top: 424, width: 51, height: 51 }
const createBox = (left: number, top: number, width = 66, height = 28) => ({ left, top, width, height })
const createTextRows = (width: number) =>
  Array.from({ length: 15 }, (_, row) => createBox(16, 40 * row, width, 38))

test.each([
  ['stays in place on an empty page', [], 240, 424],
  ['stays in place if it does not cover the button on its left', [createBox(150, 440)], 240, 424],
  ['stays in place if it does not cover the button below it', [createBox(235, 482)], 240, 424],
  ['stays in place close below a row that fills the page', [createBox(16, 394, 288)], 240, 424],
  ['moves right if that is enough to uncover a text', [createBox(16, 440, 236)], 258, 424],
  [
    'moves up if it covers a button and there is no space to the right of that button',
    [createBox(235, 453)],
    240,
    396,
  ],
  [
    'moves up until it covers none of several buttons',
    [createBox(235, 380), createBox(235, 453), createBox(235, 320)],
    240,
    260,
  ],
  ['moves into the right margin if rows of text fill the rest of the page', createTextRows(280), 302, 424],
  ['moves partly off the screen if rows of text leave only a narrow margin', createTextRows(304), 308, 424],
])('the floating button %s', (_, obstacles, left, top) =>
  expect(findFreePosition(preferredBox, obstacles, 320, 300)).toEqual({ left, top }),
)
