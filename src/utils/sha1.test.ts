import { createHash } from 'node:crypto'
import { afterEach, expect, test, vi } from 'vitest'
import { sha1 } from './sha1'

afterEach(() => vi.unstubAllGlobals())

test.each(['', 'Velmora2026', '100% pass/word?', '密码é🔑'])('digest of "%s" on a phone', (text) => {
  vi.stubGlobal('TextEncoder', undefined)
  expect(sha1(text)).toBe(createHash('sha1').update(text).digest('hex'))
})
