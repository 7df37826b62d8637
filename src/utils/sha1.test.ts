import { createHash } from 'node:crypto'
import { afterEach, expect, test, vi } from 'vitest'
import { sha1 } from './sha1'

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['an empty text', ''],
  ['letters and digits', 'Velmora2026'],
  ['punctuation', '100% pass/word?'],
  ['Chinese, accented and emoji characters', '密码é🔑'],
])('sha1 hashes %s on phones without TextEncoder', (_, text) => {
  vi.stubGlobal('TextEncoder', undefined)
  expect(sha1(text)).toBe(createHash('sha1').update(text).digest('hex'))
})
