import { expect, test } from 'vitest'
import { findMissingStep } from './buyGate'

test.each([
  ['a guest has to sign in', undefined, 1, 0, 'signIn'],
  ['a user without a phone number has to add one', {}, 1, 0, 'phone'],
  ['a user with a foreign phone number may buy at any level', { phone: '+8529000000' }, 0, 2, undefined],
  ['a user with a lower level has to verify their identity', { phone: '13800000001' }, 1, 2, 'realName'],
  ['a user without a level has to verify their identity', { phone: '13800000001' }, undefined, 1, 'realName'],
  ['a user with the required level may buy', { phone: '13800000001' }, 1, 1, undefined],
  [
    'an unverified user may buy a product that requires no level',
    { phone: '13800000001' },
    0,
    undefined,
    undefined,
  ],
])('%s', (_, user, userLevel, neededLevel, missingStep) =>
  expect(findMissingStep(user, userLevel, neededLevel)).toBe(missingStep),
)
