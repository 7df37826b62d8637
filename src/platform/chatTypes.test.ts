import cloud from '@tencentcloud/chat'
import { expect, test, vi } from 'vitest'
import { EVENT, TYPES } from './chatTypes'

// on a phone the cloud's library would look for more of one while it loads
vi.hoisted(() => vi.stubGlobal('uni', undefined))

test('the constants are those of the cloud', () => {
  expect(cloud.TYPES).toMatchObject(TYPES)
  expect(cloud.EVENT).toMatchObject(EVENT)
})
