import { expect, test } from 'vitest'
import { addKeyword } from './keywords'

test.each([
  ['stores the first keyword', [], false, ['瓶']],
  ['stores a new keyword after the existing ones', ['碗'], false, ['碗', '瓶']],
  ['stays unchanged if it already contains the keyword', ['瓶', '碗'], false, ['瓶', '碗']],
  ['stays empty if only the server has a history', [], true, []],
  [
    'stores a new keyword after the existing ones even if the server has a history',
    ['碗'],
    true,
    ['碗', '瓶'],
  ],
])('the search history on the phone %s', (_, storedKeywords, hasServerHistory, expected) => {
  const keywords = storedKeywords.map((keyword) => ({ keyword }))
  expect(addKeyword(keywords, '瓶', hasServerHistory).map(({ keyword }) => keyword)).toEqual(expected)
})
