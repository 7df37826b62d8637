import cloud from '@tencentcloud/chat'
import { expect, test } from 'vitest'
import { EVENT, TYPES } from './chatTypes'

test('the constants are those of the cloud', () => {
  expect(cloud.TYPES).toMatchObject(TYPES)
  expect(cloud.EVENT).toMatchObject(EVENT)
})
