import { describe, expect, test, vi } from 'vitest'
import { session } from '@/utils/session'
import { findMissingStep, useBuyGate } from './buyGate'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))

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

describe('useBuyGate, if the buy button is tapped before the user data has loaded,', () => {
  const verifiedUser = { errno: 0, data: { validateLevel: 1 } }
  const busyReply = { errno: 502, errmsg: '系统繁忙' }
  const noReply = undefined

  test.each([
    ['allows a purchase without verification while the server does not reply', 0, noReply, true],
    ['waits for the verification level if the product requires one', 1, verifiedUser, true],
    ["shows the server's message if the verification level cannot be loaded", 1, busyReply, false],
  ])('%s', async (_, neededLevel, userReply, isAllowed) => {
    vi.useFakeTimers()
    session.start({ token: 'token', userInfo: { userId: 7, phone: '13800000001' } })
    uni.request = vi.fn(({ success }) => {
      if (userReply) success({ statusCode: 200, data: userReply })
    }) as never
    const gate = useBuyGate()
    const result = gate.ensureVerified(neededLevel)
    await vi.advanceTimersByTimeAsync(4000)
    vi.useRealTimers()
    expect(await Promise.race([result, 'pending'])).toBe(isAllowed)
    expect(gate.isPhoneDialogOpen).toBe(false)
    if (userReply === busyReply)
      expect(uni.showToast).toHaveBeenCalledWith(expect.objectContaining({ title: '系统繁忙' }))
  })

  test('opens the sign-in page if the session has expired', async () => {
    session.start({ token: 'token', userInfo: { userId: 7, phone: '13800000001' } })
    uni.request = vi.fn(({ success }) =>
      success({ statusCode: 200, data: { errno: 501, errmsg: '请登录' } }),
    ) as never
    uni.showToast = vi.fn()
    uni.navigateTo = vi.fn()
    expect(await useBuyGate().ensureVerified(1)).toBe(false)
    expect(uni.showToast).not.toHaveBeenCalled()
    expect(uni.navigateTo).toHaveBeenCalledOnce()
  })
})
