import { expect, test } from 'vitest'
import { missingStep } from './buyGate'

test.each([
  ['nobody is signed in', undefined, 1, 0, 'signIn'],
  ['no phone', {}, 1, 0, 'phone'],
  ['a phone with a calling code, whatever the level', { phone: '+8529000000' }, 0, 2, undefined],
  ['too low a level', { phone: '13800000001' }, 1, 2, 'realName'],
  ['no level yet, as replies come in', { phone: '13800000001' }, undefined, 1, 'realName'],
  ['the level that is needed', { phone: '13800000001' }, 1, 1, undefined],
  ['a goods without a level', { phone: '13800000001' }, 0, undefined, undefined],
])('%s', (_, user, level, needed, step) => expect(missingStep(user, level, needed)).toBe(step))
