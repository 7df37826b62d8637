import { expect, test, vi } from 'vitest'
import { loginByWeixin } from './weixinSignIn'

test.each([
  ['sends no inviter if the user was not invited', undefined, {}],
  [
    'sends the inviting user and the marketing channel of a shared link',
    { type: 'recommend', userId: '7', channelUsers: 9 },
    { type: 'recommend', userId: 7, shareUserId: '7', channel: 9 },
  ],
  [
    'sends the marketing channel as the inviter if no user shared the link',
    { type: 'recommend', channelUsers: 9 },
    { type: 'recommend', shareUserId: 9, channel: 9 },
  ],
])('loginByWeixin %s', async (_, shareSource, inviterFields) => {
  const userInfo = { userId: 3 }
  const sendRequest = vi.mocked(uni.request).mockImplementation((options) => {
    options.success?.({ statusCode: 200, data: { errno: 0, data: { token: 't', userInfo } } } as never)
    return undefined as never
  })
  const profile = { nickName: '听松客', avatarUrl: '' }
  await loginByWeixin(profile, shareSource)
  expect(sendRequest.mock.calls[0][0].data).toEqual({
    code: 'browser-visitor',
    userInfo: profile,
    ...inviterFields,
  })
  expect([uni.getStorageSync('token'), uni.getStorageSync('userInfo')]).toEqual(['t', userInfo])
})

test('loginByWeixin does not start a session if the server rejects the sign-in', async () => {
  vi.mocked(uni.request).mockImplementation((options) => {
    options.success?.({ statusCode: 200, data: { errno: 700, errmsg: '登录失败' } } as never)
    return undefined as never
  })
  await expect(loginByWeixin({ nickName: '', avatarUrl: '' })).rejects.toMatchObject({ errno: 700 })
  expect(uni.getStorageSync('token')).toBe('')
})
