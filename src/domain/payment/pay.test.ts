import { beforeEach, describe, expect, test, vi } from 'vitest'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { pay, tapGuard } from './pay'

vi.mock('@/platform/payment', () => ({ requestPayment: vi.fn() }))

const data = {
  appId: 'app',
  partnerId: 'partner',
  prepayId: 'bill',
  packageValue: 'Sign=WXPay',
  nonceStr: 'nonce',
  timeStamp: '1700000000',
  sign: 'signature',
}
const wxOrder = {
  appid: 'app',
  partnerid: 'partner',
  prepayid: 'bill',
  package: 'Sign=WXPay',
  noncestr: 'nonce',
  timestamp: '1700000000',
  sign: 'signature',
}

const asked = vi.fn()

/** A server with one answer; without any the connection drops. */
function answer(reply?: object) {
  asked.mockClear()
  uni.request = vi.fn(({ url, data: sent, success, fail }) => {
    asked(url, sent)
    if (reply) success({ statusCode: 200, data: reply })
    else fail({ errMsg: 'request:fail' })
  }) as unknown as typeof uni.request
}

beforeEach(() => vi.mocked(requestPayment).mockReset().mockResolvedValue(true))

test.each([
  ['WeChat Pay without a choice', undefined, { errno: 0, data }, ['wxpay', wxOrder]],
  ['WeChat Pay by choice', 'wx', { errno: 0, data }, ['wxpay', wxOrder]],
  [
    'Alipay that only says success',
    'ali',
    { errno: 1, success: true, body: 'a=1&b=2' },
    ['alipay', 'a=1&b=2'],
  ],
] as const)('%s reaches the payment app', async (_, way, reply, order) => {
  answer(reply)
  expect(await pay({ orderId: 7 }, { way })).toEqual({ outcome: 'paid' })
  expect(requestPayment).toHaveBeenCalledExactlyOnceWith(...order)
  expect(asked).toHaveBeenCalledExactlyOnceWith(apiTable.OrderPrepay, {
    ...(way && { payPlatform: way }),
    orderId: 7,
    payType: 'APP',
  })
})

test.each([
  [
    'refused',
    'wx',
    { errno: 700, errmsg: '订单已关闭', data: null },
    { outcome: 'refused', errno: 700, errmsg: '订单已关闭' },
  ],
  [
    'success alone where there is no choice',
    undefined,
    { errno: 700, success: true, data },
    { outcome: 'refused', errno: 700 },
  ],
  ['nothing left to pay', 'wx', { errno: 734, data: null }, { outcome: 'paid' }],
  ['no reply', 'wx', undefined, { outcome: 'refused' }],
] as const)('%s: the payment app stays closed', async (_, way, reply, outcome) => {
  answer(reply)
  expect(await pay({ orderId: 7 }, { way })).toEqual(outcome)
  expect(requestPayment).not.toHaveBeenCalled()
})

test('a payment that was cancelled in the payment app has failed', async () => {
  answer({ errno: 0, data })
  vi.mocked(requestPayment).mockResolvedValue(false)
  expect(await pay({ orderId: 7 })).toEqual({ outcome: 'failed' })
})

test('the payment app stays closed for a user who has left', async () => {
  answer({ errno: 0, data })
  expect(await pay({ orderId: 7 }, { prepared: () => false })).toEqual({ outcome: 'failed' })
  expect(requestPayment).not.toHaveBeenCalled()
})

describe('the guard against double taps', () => {
  test('counts from the last accepted tap, each kind of page for itself', () => {
    vi.useFakeTimers({ now: 1e12 })
    const taps = [0, 3000, 1999, 1, 0].map((later) => {
      vi.advanceTimersByTime(later)
      return tapGuard('a')
    })
    expect(taps).toEqual([true, false, false, true, false])
    expect(tapGuard('b')).toBe(true)
    vi.setSystemTime(1e12 - 3_600_000)
    expect(tapGuard('a')).toBe(true)
    vi.useRealTimers()
  })
})
