import { expect, test } from 'vitest'
import { replaceFlexGaps } from './flexGaps'

const wrapForOldBrowsers = (rules: string) => `@supports not (inset:0){${rules}}`

test.each([
  ['a row', '.a{display:flex;gap:1rem}', '.a{gap:0}.a>*+*:not(#a){margin-left:1rem}'],
  [
    'two columns that share a CSS rule',
    '.a,.b{display:flex;flex-direction:column;gap:1rem}',
    '.a,.b{gap:0}.a>*+*:not(#a),.b>*+*:not(#a){margin-top:1rem}',
  ],
  [
    'a wrapping row that has padding on the right',
    '.a{display:flex;flex-wrap:wrap;gap:.5rem 1rem;margin:1rem auto 0;padding:0 2rem}',
    '.a{gap:0;padding-right:calc(2rem - 1rem);margin-bottom:calc(0px - .5rem);}.a>*{margin:0 1rem .5rem 0}',
  ],
])('replaces flex gaps with margins for old browsers: %s', (_, rule, marginRules) =>
  expect(replaceFlexGaps(`@media print{${rule}}`)).toBe(
    `@media print{${rule}${wrapForOldBrowsers(marginRules)}}`,
  ),
)

test('keeps the gaps of CSS grids, because old browsers support them', () => {
  const grid = '.a{display:grid;gap:1rem}'
  expect(replaceFlexGaps(grid)).toBe(grid)
})
