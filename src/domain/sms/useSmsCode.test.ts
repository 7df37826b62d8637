import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { session } from '@/utils/session'
import { useLastingSmsCode, useSmsCode } from './useSmsCode'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn(), onUnload: vi.fn() }))
vi.mock('@/platform/demo', () => ({ showSentCode: vi.fn() }))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const reply = (body: unknown) =>
  vi.mocked(uni.request).mockImplementation(((options: UniApp.RequestOptions) => {
    if (body) options.success?.({ statusCode: 200, data: body } as never)
    else options.fail?.({ errMsg: 'request:fail' })
  }) as never)
const dialog = () => vi.mocked(uni.showModal).mock.lastCall?.[0] ?? {}

test('whoever waits long for an appraisal code is told', async () => {
  let answer = () => {}
  vi.mocked(uni.request).mockImplementation(((options: UniApp.RequestOptions) => {
    answer = () => options.success?.({ statusCode: 200, data: { errno: 0 } } as never)
  }) as never)
  const sending = useLastingSmsCode('3').sendCode('13800000001')
  await vi.advanceTimersByTimeAsync(5000)
  expect(uni.showToast).toHaveBeenLastCalledWith(
    expect.objectContaining({ title: '暂未收到答复，正在继续等待' }),
  )
  answer()
  expect(await sending).toBe(true)
  vi.advanceTimersByTime(60_000)
})

test.each([
  ['', '手机号不能为空'],
  ['12800000001', '手机号输入不正确'],
])('the number "%s" is not sent', async (mobile, content) => {
  await useSmsCode({ mobile: () => mobile }).sendCode()
  expect(dialog()).toMatchObject({ title: '错误信息', content, showCancel: false })
  expect(uni.request).not.toHaveBeenCalled()
})

test.each([
  [{}, { mobile: '13800000001' }, 's后重发'],
  [{ type: '1' as const }, { type: '1', mobile: '13800000001' }, 's后重发'],
  [{ ofAccount: true }, { type: '0', mobile: '13800000001' }, 's后请重试'],
])('a sent code starts a minute of waiting: %o', async (options, data, text) => {
  reply({ errno: 0 })
  session.begin({ token: 'token', userInfo: { userId: 1 } })
  const sms = useSmsCode({ mobile: () => '13800000001', ...options })
  await sms.sendCode()
  await sms.sendCode()
  expect(vi.mocked(uni.request).mock.calls.map(([call]) => call.data)).toEqual([data])
  expect(dialog()).toMatchObject({ title: '发送成功', content: '验证码已发送' })

  vi.advanceTimersByTime(1000)
  expect([sms.buttonTitle.value, sms.buttonDisable.value]).toEqual([`59${text}`, true])
  vi.advanceTimersByTime(59_000)
  expect([sms.buttonTitle.value, sms.buttonDisable.value]).toEqual(['获取验证码', false])
})

test('a refused and a lost call are told, and neither starts the wait', async () => {
  const onError = vi.fn()
  const sms = useSmsCode({ mobile: () => '13800000001', onError })
  reply({ errno: 700, errmsg: '发送太频繁' })
  await sms.sendCode()
  reply(undefined)
  await sms.sendCode()
  vi.advanceTimersByTime(2000)
  expect(onError.mock.calls).toEqual([['发送太频繁'], ['网络错误，请稍后重试']])
  expect(sms.buttonTitle.value).toBe('获取验证码')
})

test('the wait for an appraisal code outlives its page', async () => {
  reply({ errno: 0 })
  await useLastingSmsCode('4').sendCode('13800000001')
  vi.advanceTimersByTime(10_000)
  const later = useLastingSmsCode('4')
  expect(later.left.value).toBe(50)
  await later.sendCode('13800000001')
  expect(uni.request).toHaveBeenCalledOnce()
  expect(useLastingSmsCode('3').left.value).toBe(0)
  vi.advanceTimersByTime(50_000)
  expect(later.left.value).toBe(0)
})
