import cloud from '@tencentcloud/chat'
import { expect, test, vi } from 'vitest'
import { EVENT, TYPES } from './chatTypes'

// if `uni` exists, the SDK uses phone functions that the mock doesn't have
vi.hoisted(() => vi.stubGlobal('uni', undefined))

test('TYPES and EVENT have the same values as in the chat SDK', () => {
  expect(cloud.TYPES).toMatchObject(TYPES)
  expect(cloud.EVENT).toMatchObject(EVENT)
})
