import { beforeEach, describe, expect, test, vi } from 'vitest'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { hearOfPayments } from './bills'
import { pay, tapGuard, type Payer } from './pay'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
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
const ends: string[] = []
let stack: object[] = [{}]

/** Answers in turn, the last one for good; without any the connection drops. */
function answer(...replies: (object | undefined)[]) {
  asked.mockClear()
  uni.request = vi.fn(({ url, data: sent, success, fail }) => {
    asked(url, sent)
    const reply = replies.length > 1 ? replies.shift() : replies[0]
    if (reply) success({ statusCode: 200, data: reply })
    else fail({ errMsg: 'request:fail' })
  }) as unknown as typeof uni.request
}

const payer = {
  kind: 'coupon',
  shown: 99,
  priceNow: async () => 99,
  paid: (id, isSettled) => void ends.push(`${id} ${isSettled ? 'settled' : 'paid'}`),
  failed: (id) => void ends.push(`${id} failed`),
  refused: (id, reply) => void ends.push(`${id} ${reply?.errmsg ?? 'unheard'}`),
  notOrdered: (reply) => void ends.push(reply?.errmsg ?? 'unheard'),
  left: (id) => void ends.push(`${id} left`),
} satisfies Payer

beforeEach(() => {
  vi.mocked(requestPayment).mockReset().mockResolvedValue(true)
  vi.stubGlobal('getCurrentPages', () => stack)
  stack = [{}]
  ends.length = 0
  uni.removeStorageSync('bills')
})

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
  await pay({ ...payer, way }, 7)
  expect(ends).toEqual(['7 paid'])
  expect(requestPayment).toHaveBeenCalledExactlyOnceWith(...order)
  expect(asked).toHaveBeenCalledExactlyOnceWith(apiTable.OrderPrepay, {
    ...(way && { payPlatform: way }),
    couponOrderId: 7,
    payType: 'APP',
  })
})

test.each([
  ['refused', 'wx', { errno: 700, errmsg: '订单已关闭', data: null }, '7 订单已关闭'],
  ['success alone where there is no choice', undefined, { errno: 700, success: true, data }, '7 unheard'],
  ['nothing left to pay', 'wx', { errno: 734, data: null }, '7 settled'],
  ['no reply', 'wx', undefined, '7 unheard'],
] as const)('%s: the payment app stays closed', async (_, way, reply, end) => {
  answer(reply)
  await pay({ ...payer, way }, 7)
  expect(ends).toEqual([end])
  expect(requestPayment).not.toHaveBeenCalled()
})

test.each([
  ['arrived', { errno: 734, data: null }, '7 paid'],
  ['did not arrive', { errno: 0, data }, '7 failed'],
])('money that %s counts, whatever the payment app says', async (_, found, end) => {
  answer({ errno: 0, data }, found)
  vi.mocked(requestPayment).mockResolvedValue(false)
  await pay(payer, 7)
  expect(ends).toEqual([end])
})

test('money that may have arrived is asked for until the server answers', async () => {
  vi.useFakeTimers()
  // signed out, or busy: no word about the money
  answer({ errno: 0, data }, undefined, { errno: 501 }, { errno: 502 }, { errno: 734, data: null })
  vi.mocked(requestPayment).mockResolvedValue(false)
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  const road = pay(payer, 8)
  await vi.advanceTimersByTimeAsync(3000)
  expect(ends).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  await road
  expect(ends).toEqual(['8 paid'])
  expect(uni.showModal).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('what the payment app has taken is not paid again unless the user says so', async () => {
  answer({ errno: 0, data })
  await pay(payer, 10)
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  await pay(payer, 11)
  expect(uni.showModal).not.toHaveBeenCalled()
  await pay(payer, 10)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(ends).toEqual(['10 paid', '11 paid'])
})

test('what arrives after the payment app has called it failed is not charged for again', async () => {
  answer({ errno: 0, data })
  vi.mocked(requestPayment).mockResolvedValue(false)
  await pay(payer, 12)
  answer({ errno: 734, data: null })
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  await pay(payer, 13)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(ends).toEqual(['12 failed'])
})

test('what was paid when the app was closed is told at its next start', async () => {
  answer({ errno: 0, data })
  vi.mocked(requestPayment).mockReturnValue(new Promise(() => {}))
  void pay(payer, 9)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalled())
  answer({ errno: 734, data: null })
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  await hearOfPayments()
  expect(uni.showModal).not.toHaveBeenCalled()
  vi.resetModules()
  const anew = await import('./bills')
  await anew.hearOfPayments()
  await anew.hearOfPayments()
  expect(uni.showModal).toHaveBeenCalledOnce()
})

describe('what is ordered first', () => {
  const order = vi.fn()
  const orderer: Payer<object> = { ...payer, order }
  const made = (id: number) => order.mockResolvedValueOnce({ errno: 0, data: id })
  beforeEach(() => void order.mockReset())

  test('is ordered once, until it is paid or the server has closed it', async () => {
    const wish = { work: 1 }
    const bill = { errno: 0, data }
    answer(undefined, bill, bill, { errno: 700, errmsg: '已关闭' }, bill)
    made(7)
    await pay(orderer, wish)
    vi.mocked(requestPayment).mockResolvedValueOnce(false)
    await pay(orderer, { ...wish })
    made(8)
    await pay(orderer, wish)
    made(9)
    await pay(orderer, wish)
    expect(ends).toEqual(['7 unheard', '7 failed', '8 paid', '9 paid'])
    expect(order).toHaveBeenCalledTimes(3)
  })

  test('is not paid when it was refused, or nobody answers', async () => {
    answer({ errno: 0, data })
    order.mockResolvedValueOnce({ errno: 700, errmsg: '已售罄' }).mockRejectedValueOnce('timeout')
    await pay(orderer, { work: 2 })
    await pay(orderer, { work: 2 })
    expect(ends).toEqual(['已售罄', 'unheard'])
    expect(asked).not.toHaveBeenCalled()
  })

  test('is not ordered again while its answer is still to come', async () => {
    answer({ errno: 0, data })
    let reply: (answer: object) => void
    order.mockReturnValueOnce(new Promise<object>((resolve) => (reply = resolve)))
    const both = [pay(orderer, { work: 4 }), pay(orderer, { work: 4 })]
    reply!({ errno: 0, data: 7 })
    await Promise.all(both)
    expect(ends).toEqual(['7 paid', '7 paid'])
    expect(order).toHaveBeenCalledTimes(1)
  })

  test('waits for a user who has left meanwhile', async () => {
    answer({ errno: 0, data })
    order.mockImplementationOnce(async () => {
      stack = [{}]
      return { errno: 0, data: 7 }
    })
    await pay(orderer, { work: 3 })
    await pay(orderer, { work: 3 })
    expect(ends).toEqual(['7 left', '7 paid'])
    expect(asked).toHaveBeenCalledTimes(1)
  })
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

describe('the price that the user has read', () => {
  const order = vi.fn()
  const priceNow = vi.fn()
  const priced: Payer<number> = { ...payer, order, priceNow }
  beforeEach(() => {
    order.mockReset().mockResolvedValue({ errno: 0, data: 7 })
    answer({ errno: 0, data })
  })

  test.each([
    ['has risen', async () => 100, '价格已变化，请确认'],
    ['is gone', async () => undefined, '已售出或下架'],
    ['is told to nobody', () => Promise.reject({ errno: 700, reason: '系统维护' }), '系统维护'],
    ['gets no answer', () => Promise.reject('timeout'), 'unheard'],
  ])('%s: nothing is ordered', async (name, now, end) => {
    priceNow.mockImplementationOnce(now)
    await pay(priced, name.length)
    expect(ends).toEqual([end])
    expect(order).not.toHaveBeenCalled()
    expect(asked).not.toHaveBeenCalled()
  })

  test('is asked for again once an order is made: it can have risen on the way', async () => {
    priceNow.mockResolvedValue(99)
    answer({ errno: 0, data: { orderInfo: { actualPrice: 120 } } })
    await pay({ ...priced, kind: 'order' }, 1)
    expect(ends).toEqual(['7 价格已变化，请确认'])
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test('is asked for again where no order tells its sum, and what was ordered dearer is left', async () => {
    priceNow.mockResolvedValueOnce(99).mockResolvedValueOnce(120).mockResolvedValue(99)
    await pay(priced, 3)
    expect(ends).toEqual(['价格已变化，请确认'])
    expect(requestPayment).not.toHaveBeenCalled()
    order.mockResolvedValue({ errno: 0, data: 8 })
    await pay(priced, 3)
    expect(ends.at(-1)).toBe('8 paid')
  })

  test('and no other is paid with an order from before', async () => {
    priceNow.mockResolvedValue(99)
    vi.mocked(requestPayment).mockResolvedValue(false)
    await pay(priced, 2)
    priceNow.mockResolvedValue(120)
    order.mockResolvedValue({ errno: 0, data: 8 })
    await pay({ ...priced, shown: 120 }, 2)
    expect(ends).toEqual(['7 failed', '8 failed'])
  })
})

test('a good answer without a bill is told, and opens nothing', async () => {
  answer({ errno: 0, errmsg: '成功', data: null })
  await pay(payer, 12)
  expect(ends).toEqual(['12 unheard'])
  expect(requestPayment).not.toHaveBeenCalled()
})
