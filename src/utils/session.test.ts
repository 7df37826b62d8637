import { expect, test } from 'vitest'
import { computed } from 'vue'
import { session } from './session'

const userInfo = { userId: 1 }

test.each([
  ['nothing', {}, false],
  ['a token alone', { token: 'a' }, false],
  ['a token beside an empty user', { token: 'a', userInfo: '' }, false],
  ['a user without a token', { token: '', userInfo }, false],
  ['both', { token: 'a', userInfo }, true],
])('with %s stored', (_, stored, signedIn) => {
  for (const [key, value] of Object.entries(stored)) uni.setStorageSync(key, value)
  expect(session.hasLogin).toBe(signedIn)
})

test('views follow the session', () => {
  const view = computed(() => [session.hasLogin, session.token, session.user.nickName])
  expect(view.value).toEqual([false, '', undefined])
  session.begin({ userInfo, token: 'a' })
  session.patch({ nickName: '听松客' })
  expect(view.value).toEqual([true, 'a', '听松客'])
  session.refuse()
  expect(view.value).toEqual([false, 'a', '听松客'])
  session.retry()
  expect(view.value[0]).toBe(true)
  session.forgetUser()
  expect(view.value).toEqual([false, 'a', undefined])
  session.refuse()
  session.begin({ userInfo, token: 'a' })
  expect(view.value[0]).toBe(true)
})
