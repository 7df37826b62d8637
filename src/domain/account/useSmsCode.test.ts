import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { session } from '@/utils/session'
import { usePersistentSmsCode, useSmsCode } from './useSmsCode'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn(), onUnload: vi.fn() }))
vi.mock('@/platform/sandboxSms', () => ({ showSandboxSmsCode: vi.fn() }))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const mockReply = (body: unknown) =>
  vi.mocked(uni.request).mockImplementation(((options: UniApp.RequestOptions) => {
    if (body) options.success?.({ statusCode: 200, data: body } as never)
    else options.fail?.({ errMsg: 'request:fail' })
  }) as never)
const getDialog = () => vi.mocked(uni.showModal).mock.lastCall?.[0] ?? {}

test('shows a notice if the server is slow to send an SMS code', async () => {
  let sendReply = () => {}
  vi.mocked(uni.request).mockImplementation(((options: UniApp.RequestOptions) => {
    sendReply = () => options.success?.({ statusCode: 200, data: { errno: 0 } } as never)
  }) as never)
  const codeRequest = usePersistentSmsCode('3').sendCode('13800000001')
  await vi.advanceTimersByTimeAsync(5000)
  expect(uni.showToast).toHaveBeenLastCalledWith(
    expect.objectContaining({ title: '暂未收到答复，正在继续等待' }),
  )
  sendReply()
  expect(await codeRequest).toBe(true)
  vi.advanceTimersByTime(60_000)
})

test.each([
  ['an empty phone number', '', '手机号不能为空'],
  ['an invalid phone number', '12800000001', '手机号输入不正确'],
])('rejects %s without asking the server for an SMS code', async (_, mobile, content) => {
  await useSmsCode({ getMobile: () => mobile }).sendCode()
  expect(getDialog()).toMatchObject({ title: '错误信息', content, showCancel: false })
  expect(uni.request).not.toHaveBeenCalled()
})

test.each([
  ['to a guest', {}, { mobile: '13800000001' }, 's后重发'],
  ['for changing the phone number', { type: '1' as const }, { type: '1', mobile: '13800000001' }, 's后重发'],
  [
    'to the phone number of the account',
    { usesAccountPhone: true },
    { type: '0', mobile: '13800000001' },
    's后请重试',
  ],
])('starts a countdown of one minute after an SMS code was sent %s', async (_, options, data, suffix) => {
  mockReply({ errno: 0 })
  session.start({ token: 'token', userInfo: { userId: 1 } })
  const sms = useSmsCode({ getMobile: () => '13800000001', ...options })
  await sms.sendCode()
  await sms.sendCode()
  expect(vi.mocked(uni.request).mock.calls.map(([options]) => options.data)).toEqual([data])
  expect(getDialog()).toMatchObject({ title: '发送成功', content: '验证码已发送' })

  vi.advanceTimersByTime(1000)
  expect([sms.buttonText.value, sms.isDisabled.value]).toEqual([`59${suffix}`, true])
  vi.advanceTimersByTime(59_000)
  expect([sms.buttonText.value, sms.isDisabled.value]).toEqual(['获取验证码', false])
})

test('starts no countdown if the request for an SMS code fails or is rejected', async () => {
  const onError = vi.fn()
  const sms = useSmsCode({ getMobile: () => '13800000001', onError })
  mockReply({ errno: 700, errmsg: '发送太频繁' })
  await sms.sendCode()
  mockReply(undefined)
  await sms.sendCode()
  vi.advanceTimersByTime(2000)
  expect(onError.mock.calls).toEqual([['发送太频繁'], ['网络错误，请稍后重试']])
  expect(sms.buttonText.value).toBe('获取验证码')
})

test('continues the countdown to the next SMS code when the user returns to the appraisal page', async () => {
  mockReply({ errno: 0 })
  await usePersistentSmsCode('4').sendCode('13800000001')
  vi.advanceTimersByTime(10_000)
  const smsCodeOnReopenedPage = usePersistentSmsCode('4')
  expect(smsCodeOnReopenedPage.secondsLeft.value).toBe(50)
  await smsCodeOnReopenedPage.sendCode('13800000001')
  expect(uni.request).toHaveBeenCalledOnce()
  expect(usePersistentSmsCode('3').secondsLeft.value).toBe(0)
  vi.advanceTimersByTime(50_000)
  expect(smsCodeOnReopenedPage.secondsLeft.value).toBe(0)
})
