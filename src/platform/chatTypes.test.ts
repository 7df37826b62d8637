import cloud from '@tencentcloud/chat'
import { expect, test, vi } from 'vitest'
import { EVENT, TYPES } from './chatTypes'

// if `uni` exists, the SDK uses phone functions that the mock doesn't have
vi.hoisted(() => vi.stubGlobal('uni', undefined))

test('the chat uses the same constants as the cloud SDK', () => {
  expect(cloud.TYPES).toMatchObject(TYPES)
  expect(cloud.EVENT).toMatchObject(EVENT)
})
