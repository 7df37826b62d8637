import { expect, test } from 'vitest'
import { findMissingStep } from './buyGate'

test.each([
  ['a guest has to sign in before buying', undefined, 1, 0, 'signIn'],
  ['a user without a phone number has to add one before buying', {}, 1, 0, 'phone'],
  [
    'a user with a foreign phone number may buy without verifying their identity',
    { phone: '+8529000000' },
    0,
    2,
    undefined,
  ],
  [
    'a user below the required verification level has to verify their identity',
    { phone: '13800000001' },
    1,
    2,
    'realName',
  ],
  [
    'a user without a verification level has to verify their identity',
    { phone: '13800000001' },
    undefined,
    1,
    'realName',
  ],
  ['a user with the required verification level may buy', { phone: '13800000001' }, 1, 1, undefined],
  [
    'an unverified user may buy a product that requires no verification',
    { phone: '13800000001' },
    0,
    undefined,
    undefined,
  ],
])('%s', (_, user, verificationLevel, requiredLevel, missingStep) =>
  expect(findMissingStep(user, verificationLevel, requiredLevel)).toBe(missingStep),
)
