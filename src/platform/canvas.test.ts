import { expect, test } from 'vitest'
import { wrapText } from './canvas'

test.each([
  ['松石', 4, 3, ['松石']],
  ['松石间意', 3, 3, ['松石间', '意']],
  ['松石间意图', 2, 2, ['松石', '间..']],
  ['松石间意', 2, 2, ['松石', '间..']],
  ['松石间意', 2, 3, ['松石', '间意']],
])('%s in lines of %i, at most %i', (text, width, lines, expected) => {
  expect(wrapText(text, (part) => part.length, width, lines)).toEqual(expected)
})
