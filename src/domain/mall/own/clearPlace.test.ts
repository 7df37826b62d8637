import { expect, test } from 'vitest'
import { clearPlace } from './clearPlace'

const home = { left: 240, top: 424, width: 51, height: 51 }
const box = (left: number, top: number, width = 66, height = 28) => ({ left, top, width, height })
const rows = (width: number) => Array.from({ length: 15 }, (_, row) => box(16, 40 * row, width, 38))

test.each([
  ['nothing under it', [], 240, 424],
  ['a button beside it', [box(150, 440)], 240, 424],
  ['a button further down', [box(235, 482)], 240, 424],
  ['a short text that reaches under it', [box(16, 440, 236)], 258, 424],
  ['a button under it', [box(235, 453)], 240, 396],
  ['buttons one above the other', [box(235, 380), box(235, 453), box(235, 320)], 240, 260],
  ['rows that leave a margin', rows(280), 302, 424],
  ['rows from edge to edge', rows(304), 308, 424],
])('with %s', (_, others, left, top) => expect(clearPlace(home, others, 320, 300)).toEqual({ left, top }))
