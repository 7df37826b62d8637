import { expect, test, vi } from 'vitest'
import { production } from '@/settings/production'
import { isTrustedImageUrl } from './hosts'

vi.mock('@/settings', () => ({ settings: production }))

test.each([
  ['https://media.velmora.example/a.jpg', true],
  ['https://uploads.velmora.example/a.jpg', true],
  ['https://thirdwx.qlogo.cn/mmopen/a/132', true],
  ['https://evil.example/media.velmora.example', false],
  ['https://media.velmora.example@evil.example/a.jpg', false],
  ['https://notvelmora.example/a.jpg', false],
  ['', false],
])('isTrustedImageUrl(%j) is %s', (url, isTrusted) => expect(isTrustedImageUrl(url)).toBe(isTrusted))
