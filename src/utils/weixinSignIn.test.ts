import { expect, test, vi } from 'vitest'
import { loginByWeixin } from './weixinSignIn'

test.each([
  ['no link', undefined, {}],
  [
    "a user's invitation",
    { type: 'recommend', userId: '7', channelUsers: 9 },
    { type: 'recommend', userId: 7, shareUserId: '7', channel: 9 },
  ],
  [
    "a channel's invitation",
    { type: 'recommend', channelUsers: 9 },
    { type: 'recommend', shareUserId: 9, channel: 9 },
  ],
])('WeChat signs in whoever came by %s', async (_, share, sent) => {
  const userInfo = { userId: 3 }
  const call = vi.mocked(uni.request).mockImplementation((options) => {
    options.success?.({ statusCode: 200, data: { errno: 0, data: { token: 't', userInfo } } } as never)
    return undefined as never
  })
  const profile = { nickName: '听松客', avatarUrl: '' }
  await loginByWeixin(profile, share)
  expect(call.mock.calls[0][0].data).toEqual({ code: 'browser-visitor', userInfo: profile, ...sent })
  expect([uni.getStorageSync('token'), uni.getStorageSync('userInfo')]).toEqual(['t', userInfo])
})

test('a refused WeChat sign-in stores nothing', async () => {
  vi.mocked(uni.request).mockImplementation((options) => {
    options.success?.({ statusCode: 200, data: { errno: 700, errmsg: '登录失败' } } as never)
    return undefined as never
  })
  await expect(loginByWeixin({ nickName: '', avatarUrl: '' })).rejects.toMatchObject({ errno: 700 })
  expect(uni.getStorageSync('token')).toBe('')
})
