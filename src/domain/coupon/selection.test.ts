import { expect, test } from 'vitest'
import { afterTap, chosenIds, fromJson } from './selection'

const [A, B, C, Z] = [1, 2, 3, 26]
/** C does not go with others. */
const rows = [{ id: A, useNumber: true }, { id: B, useNumber: true }, { id: C }]

test.each<[string, chosen: number[], tapped: number, after: number[], marked?: number[]]>([
  ['the first one is chosen', [], A, [A]],
  ['the only one is given up', [A], A, []],
  ['two go together', [A], B, [A, B]],
  ['one alone replaces all', [A, B], C, [C]],
  ['one alone, chosen first, stays', [C], A, [C, A]],
  ['one that is not listed stays', [A, Z], B, [A, Z, B]],
  ['one applied to the order is given up', [], C, [], [C]],
  ['another goes beside the one applied to the order', [], B, [A, B], [A]],
])('%s', (_, chosen, tapped, after, marked = chosen) => {
  expect(afterTap(rows, marked, chosen, tapped)).toEqual(after)
})

test.each([
  ['[5,7]', [5, 7]],
  ['-1', []],
  ['[-1]', []],
  ['[0]', []],
  ['0', []],
  ['[5', []],
  [undefined, []],
])('the choice %s', (text, ids) => expect(chosenIds(fromJson(text))).toEqual(ids))
