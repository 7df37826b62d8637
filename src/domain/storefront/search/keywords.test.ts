import { expect, test } from 'vitest'
import { addKeyword } from './keywords'

test.each([
  ['the first keyword if there is no history', [], false, ['瓶']],
  ['a new keyword after the existing ones', ['碗'], false, ['碗', '瓶']],
  ['a known keyword without moving it', ['瓶', '碗'], false, ['瓶', '碗']],
  ['nothing if only the server has a history', [], true, []],
  ['a new keyword if both the phone and the server have a history', ['碗'], true, ['碗', '瓶']],
])('the search history on the phone stores %s', (_, storedKeywords, hasServerHistory, expected) => {
  const keywords = storedKeywords.map((keyword) => ({ keyword }))
  expect(addKeyword(keywords, '瓶', hasServerHistory).map(({ keyword }) => keyword)).toEqual(expected)
})
