import { expect, test } from 'vitest'
import { computed } from 'vue'
import { session } from './session'

const userInfo = { userId: 1 }

test.each([
  [false, 'nothing is stored', {}],
  [false, 'only a token is stored', { token: 'a' }],
  [false, 'the stored user is empty', { token: 'a', userInfo: '' }],
  [false, 'the stored token is empty', { token: '', userInfo }],
  [true, 'a token and a user are stored', { token: 'a', userInfo }],
])('isSignedIn is %s if %s', (isSignedIn, _, storedValues) => {
  for (const [key, value] of Object.entries(storedValues)) uni.setStorageSync(key, value)
  expect(session.isSignedIn).toBe(isSignedIn)
})

test('session is reactive: computed values update when the user signs in or out', () => {
  const sessionValues = computed(() => [session.isSignedIn, session.token, session.user.nickName])
  expect(sessionValues.value).toEqual([false, '', undefined])
  session.start({ userInfo, token: 'a' })
  session.updateUser({ nickName: '听松客' })
  expect(sessionValues.value).toEqual([true, 'a', '听松客'])
  session.markExpired()
  expect(sessionValues.value).toEqual([false, 'a', '听松客'])
  session.clearExpired()
  expect(sessionValues.value[0]).toBe(true)
  session.forgetUser()
  expect(sessionValues.value).toEqual([false, 'a', undefined])
  session.markExpired()
  session.start({ userInfo, token: 'a' })
  expect(sessionValues.value[0]).toBe(true)
})
