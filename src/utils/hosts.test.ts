import { expect, test, vi } from 'vitest'
import { production } from '@/settings/production'
import { isTrustedImageUrl } from './hosts'

vi.mock('@/settings', () => ({ settings: production }))

test.each([
  ['trusts the media storage', 'https://media.velmora.example/a.jpg', true],
  ['trusts another host on the domain of the server', 'https://uploads.velmora.example/a.jpg', true],
  ['trusts avatars from WeChat', 'https://thirdwx.qlogo.cn/mmopen/a/132', true],
  ['rejects a trusted host name in the path', 'https://evil.example/media.velmora.example', false],
  ['rejects a trusted host name in front of an @', 'https://media.velmora.example@evil.example/a.jpg', false],
  ['rejects a domain that only ends like a trusted one', 'https://notvelmora.example/a.jpg', false],
  ['rejects an empty URL', '', false],
])('isTrustedImageUrl %s', (_, url, isTrusted) => expect(isTrustedImageUrl(url)).toBe(isTrusted))
