import { expect, test } from 'vitest'
import { addKeyword } from './keywords'

test.each([
  ['the first one', [], false, ['瓶']],
  ['one more', ['碗'], false, ['碗', '瓶']],
  ['a known one keeps its place', ['瓶', '碗'], false, ['瓶', '碗']],
  ['none beside a history on the server', [], true, []],
  ['what is kept stays when that comes late', ['碗'], true, ['碗', '瓶']],
])('the phone keeps keywords: %s', (_, kept, hasOther, now) => {
  const keywords = kept.map((keyword) => ({ keyword }))
  expect(addKeyword(keywords, '瓶', hasOther).map(({ keyword }) => keyword)).toEqual(now)
})
