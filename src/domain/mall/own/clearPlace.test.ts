import { expect, test } from 'vitest'
import { clearTop } from './clearPlace'

const floating = { left: 240, top: 424, width: 51, height: 51 }
const button = (top: number, left = 235) => ({ left, top, width: 66, height: 28 })

test.each([
  ['nothing under it', [], 424],
  ['a button beside it', [button(440, 150)], 424],
  ['a button further down', [button(475)], 424],
  ['a button under it', [button(453)], 394],
  ['buttons one above the other, in any order', [button(380), button(453), button(320)], 261],
  ['buttons all the way up', Array.from({ length: 12 }, (_, row) => button(40 * row)), 424],
])('with %s', (_, buttons, top) => expect(clearTop(floating, buttons)).toBe(top))
