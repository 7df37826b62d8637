import { expect, test } from 'vitest'
import { addKeyword } from './keywords'

test.each([
  ['adds a keyword to an empty search history', [], false, ['瓶']],
  ['adds a new keyword at the end of the search history', ['碗'], false, ['碗', '瓶']],
  ['does not add a keyword that the search history already contains', ['瓶', '碗'], false, ['瓶', '碗']],
  ['stores no search history on the phone if only the server has one', [], true, []],
  [
    'adds a new keyword to the search history on the phone even if the server has one, too',
    ['碗'],
    true,
    ['碗', '瓶'],
  ],
])('%s', (_, storedKeywords, hasServerHistory, expectedKeywords) => {
  const keywords = storedKeywords.map((keyword) => ({ keyword }))
  expect(addKeyword(keywords, '瓶', hasServerHistory).map(({ keyword }) => keyword)).toEqual(expectedKeywords)
})
