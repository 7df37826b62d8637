import dayjs from 'dayjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { wait } from '@/utils/poll'
import { session } from '@/utils/session'
import { pay, tapGuard, type PaymentFlow } from './pay'
import { paymentForOrder, pollPendingPayments, savePayment, trackOnPage } from './pendingPayments'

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

const flow = {
  kind: 'coupon',
  displayedPrice: 99,
  fetchPrice: async () => 99,
  onPaid: (id, wasSettled) => void ends.push(`${id} ${wasSettled ? 'settled' : 'paid'}`),
  onFailed: (id) => void ends.push(`${id} failed`),
  onPrepayFailed: (id, reply) => void ends.push(`${id} ${reply?.errmsg ?? 'unheard'}`),
  onOrderFailed: (reply) => void ends.push(reply?.errmsg ?? 'unheard'),
  onAbandoned: (id) => void ends.push(`${id} left`),
} satisfies PaymentFlow

beforeEach(() => {
  vi.mocked(requestPayment).mockReset().mockResolvedValue(true)
  vi.stubGlobal('getCurrentPages', () => stack)
  stack = [{}]
  ends.length = 0
  uni.removeStorageSync('pendingPayments')
})

afterEach(() => void vi.useRealTimers())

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
  await pay({ ...flow, method: way }, 7)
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
  await pay({ ...flow, method: way }, 7)
  expect(ends).toEqual([end])
  expect(requestPayment).not.toHaveBeenCalled()
})

test.each([
  ['arrived', { errno: 734, data: null }, '7 paid'],
  ['did not arrive', { errno: 0, data }, '7 failed'],
])('money that %s counts, whatever the payment app says', async (_, found, end) => {
  answer({ errno: 0, data }, found)
  vi.mocked(requestPayment).mockResolvedValue(false)
  await pay({ ...flow, kind: 'series' }, 7)
  expect(ends).toEqual([end])
})

test('takes a payment while the storage is full, and still remembers it', async () => {
  uni.setStorageSync = vi.fn(() => {
    throw new Error('QuotaExceededError')
  })
  answer({ errno: 0, data })
  const order = vi.fn(async () => ({ errno: 0, data: 31 }))
  vi.mocked(requestPayment).mockResolvedValueOnce(false)
  for (let attempt = 0; attempt < 2; attempt++) await pay({ ...flow, order }, { couponId: 1 })
  expect(ends).toEqual(['31 failed', '31 paid'])
  expect(order).toHaveBeenCalledOnce()
})

test('money that may have arrived is asked for until the server answers', async () => {
  vi.useFakeTimers()
  // signed out, or busy: no word about the money
  answer({ errno: 0, data }, undefined, { errno: 501 }, { errno: 502 }, { errno: 734, data: null })
  vi.mocked(requestPayment).mockResolvedValue(false)
  const answers = [true, false]
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: answers.shift()! } as never)) as never
  uni.navigateTo = vi.fn()
  const road = pay(flow, 8)
  await vi.advanceTimersByTimeAsync(3000)
  expect(ends).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  await road
  expect(ends).toEqual(['8 paid'])
  expect(uni.showModal).toHaveBeenCalledTimes(2)
  expect(uni.navigateTo).toHaveBeenCalledOnce()
})

test('what the payment app has taken is not paid again unless the user says so', async () => {
  answer({ errno: 0, data })
  await pay(flow, 10)
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  await pay(flow, 11)
  expect(uni.showModal).not.toHaveBeenCalled()
  await pay(flow, 10)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(ends).toEqual(['10 paid', '11 paid'])

  // also when it has come to nothing once more
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: true } as never)) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  for (let time = 0; time < 2; time++) await pay(flow, 10)
  expect(uni.showModal).toHaveBeenCalledTimes(2)
})

test('what another page has opened again is told there alone', async () => {
  answer({ errno: 0, data })
  let close: (isTaken: boolean) => void
  vi.mocked(requestPayment).mockReturnValueOnce(new Promise((resolve) => (close = resolve)))
  const first = pay(flow, 26)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalledOnce())
  await wait(2)
  await pay(flow, 26)
  answer({ errno: 734, data: null })
  close!(false)
  await first
  expect(ends).toEqual(['26 paid'])
})

test('who was told that a payment has failed hears at once when the money arrives, and pays for nothing else meanwhile', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  answer({ errno: 0, data })
  await pay(flow, 12)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(uni.showModal).not.toHaveBeenCalled()
  answer({ errno: 734, data: null })
  await vi.advanceTimersByTimeAsync(15_000)
  expect(uni.showModal).toHaveBeenCalledOnce()

  answer({ errno: 0, data })
  await pay(flow, 13)
  answer({ errno: 734, data: null })
  await pay(flow, 14)
  expect(uni.showModal).toHaveBeenCalledTimes(2)
  expect(ends).toEqual(['12 failed', '13 failed'])
})

test('what was paid when the app was closed is told at its next start', async () => {
  answer({ errno: 0, data })
  vi.mocked(requestPayment).mockReturnValue(new Promise(() => {}))
  void pay(flow, 9)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalled())
  // much later, and out of reach at first
  answer(undefined, { errno: 734, data: null })
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  await pollPendingPayments()
  expect(uni.showModal).not.toHaveBeenCalled()
  vi.resetModules()
  const anew = await import('./pendingPayments')
  vi.useFakeTimers({ now: Date.now() + 3_600_000 })
  for (let start = 0; start < 2; start++) void anew.pollPendingPayments()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

describe('what is refused after it was opened', () => {
  const refused = { errno: 700, errmsg: '不可支付' }
  test.each([
    ['is paid when it stands among the purchases', 0, '8 settled'],
    ['is paid, too, when its time is a whole minute', 50_000, '8 settled'],
    ['is ordered anew when only an older one does', 30_000, '9 paid'],
    ['is neither while nobody can say', undefined, '8 不可支付'],
  ])('%s', async (_, age, end) => {
    const now = Math.ceil(Date.now() / 60_000) * 60_000 + 50_000
    vi.useFakeTimers({ now, toFake: ['Date'] })
    const purchase = { price: 99, payTime: dayjs(now - (age ?? 0)).format('YYYY-MM-DD HH:mm:ss') }
    const bill = { errno: 0, data }
    const order = vi
      .fn()
      .mockResolvedValueOnce({ errno: 0, data: 8 })
      .mockResolvedValue({ errno: 0, data: 9 })
    const series: PaymentFlow<{ number: number }> = { ...flow, kind: 'series', order }
    vi.mocked(requestPayment).mockResolvedValueOnce(false)
    // the money arrives between two questions
    answer(bill, bill, bill, refused, refused, age === undefined ? age : { errno: 0, data: [purchase] }, bill)
    await pay(series, { number: 1 })
    await pay(series, { number: 1 })
    expect(ends).toEqual(['8 failed', end])
  })
})

test('what is refused before it was opened is not taken for a purchase like it', async () => {
  const time = dayjs().format('YYYY-MM-DD HH:mm:ss')
  answer({ errno: 700, errmsg: '已售罄' }, { errno: 700 }, { errno: 0, data: [{ price: 99, payTime: time }] })
  await pay({ ...flow, kind: 'series' }, 21)
  expect(ends).toEqual(['21 已售罄'])
})

test.each<[string, PaymentFlow<number>['kind'], object]>([
  ['the payment', 'coupon', { errno: 734, data: null }],
  ['the order', 'room', { errno: 0, data: { list: [{ id: 22 }] } }],
])('what a page has heard by %s is not told again', async (_, kind, arrived) => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  const order = vi.fn().mockResolvedValueOnce({ errno: 0, data: 22 })
  order.mockResolvedValue({ errno: 734, data: 22 })
  const waiting = { errno: 0, data: { ...data, list: [] } }
  answer(waiting)
  await pay({ ...flow, kind, order, displayedPrice: 99 }, 22)
  answer(waiting, arrived)
  // at another price it is another order
  await pay(
    { ...flow, kind, order, ...(kind === 'room' && { displayedPrice: 98, fetchPrice: async () => 98 }) },
    22,
  )
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ends).toEqual(['22 failed', '22 settled'])
  expect(uni.showModal).not.toHaveBeenCalled()
})

test('a question that nobody answers holds up neither the next one nor other payments', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  answer({ errno: 0, data })
  const priceNow = async () => {
    const { request } = uni
    let calls = 0
    uni.request = vi.fn((call) => (++calls === 2 ? undefined : request(call))) as never
    return 99
  }
  void pay({ ...flow, kind: 'room', fetchPrice: vi.fn(async () => 99).mockImplementationOnce(priceNow) }, 23)
  await vi.advanceTimersByTimeAsync(1000)
  answer({ errno: 0, data: { list: [{ id: 23 }] } })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(ends).toEqual(['23 paid'])
})

test('however often it is asked for, one round of questions goes on', async () => {
  vi.useFakeTimers()
  answer({ errno: 0, data })
  savePayment(paymentForOrder(24), { state: 'failed', openedAt: Date.now() })
  for (let time = 0; time < 5; time++) void pollPendingPayments()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(asked.mock.calls.length).toBeLessThan(12)
})

test('who signs in while the payment app is open hears nothing; who has paid hears it on coming back', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  const signIn = (userId: number) => session.begin({ userInfo: { userId }, token: `${userId}` })
  signIn(1)
  answer({ errno: 0, data })
  vi.mocked(requestPayment).mockImplementationOnce(async () => {
    signIn(2)
    return true
  })
  await pay(flow, 25)
  expect(ends).toEqual([])
  answer({ errno: 734, data: null })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(uni.showModal).not.toHaveBeenCalled()
  signIn(1)
  void pollPendingPayments()
  await vi.advanceTimersByTimeAsync(5000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

test.each([
  ['stays on the page', 'coupon', 'undefined'],
  ['finds an order in its list', 'order', 'function'],
] as const)('who has to sign in anew %s', async (_, kind, outcome) => {
  answer({ errno: 0, data: { orderInfo: { actualPrice: 99 } } }, { errno: 501 })
  const order = async () => ({ errno: 0, data: 26 })
  const priceNow = async () => 99
  if (kind === 'coupon') answer({ errno: 501 })
  const leave = await pay({ ...flow, kind, order, fetchPrice: priceNow, onPrepayFailed: () => () => {} }, 26)
  expect(typeof leave).toBe(outcome)
})

test('nothing is paid that the user has just been told to be paid', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  answer({ errno: 0, data })
  await pay(flow, 15)
  const priceNow = async () => {
    answer({ errno: 734, data: null })
    await vi.advanceTimersByTimeAsync(10_000)
    answer({ errno: 0, data })
    return 99
  }
  await pay({ ...flow, fetchPrice: priceNow }, 16)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('a payment is told by the last page that came for it', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  const bill = savePayment(paymentForOrder(17), { state: 'opened', openedAt: Date.now() })
  answer({ errno: 734, data: null })
  void trackOnPage(bill, () => new Promise(() => {}))
  void trackOnPage(bill, () => wait(1000))
  void trackOnPage(bill, () => wait(30_000))
  await vi.advanceTimersByTimeAsync(20_000)
  expect(uni.showModal).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

describe('what is ordered first', () => {
  const order = vi.fn()
  const orderer: PaymentFlow<object> = { ...flow, order }
  const made = (id: number) => order.mockResolvedValueOnce({ errno: 0, data: id })
  beforeEach(() => void order.mockReset())

  test('is ordered once, until it is paid or the server has closed it', async () => {
    const wish = { work: 1 }
    const bill = { errno: 0, data }
    answer(undefined, bill, bill, bill, { errno: 700, errmsg: '已关闭' }, { errno: 700 }, bill)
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

  test('is not paid when it was refused, nobody answers, or it costs nothing', async () => {
    answer({ errno: 0, data })
    order.mockResolvedValueOnce({ errno: 700, errmsg: '已售罄' }).mockRejectedValueOnce('timeout')
    order.mockResolvedValueOnce({ errno: 0, data: 0 }).mockResolvedValueOnce({ errno: 734, data: 7 })
    for (let time = 0; time < 4; time++) await pay(orderer, { work: 2 })
    expect(ends).toEqual(['已售罄', 'unheard', 'unheard', '7 settled'])
    expect(asked).not.toHaveBeenCalled()

    answer({ errno: 0, data: { orderInfo: { actualPrice: 0 } } })
    made(8)
    await pay({ ...orderer, kind: 'order', displayedPrice: 0, fetchPrice: async () => 0 }, { work: 2 })
    expect(ends.at(-1)).toBe('8 settled')
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test.each<Partial<PaymentFlow<object>>>([{ kind: 'order' }, { reusesOrder: true }])(
    'is asked for with each tap, where there is a list of orders: %j',
    async (manner) => {
      vi.mocked(requestPayment).mockResolvedValue(false)
      const detail = { errno: 0, data: { ...data, orderInfo: { actualPrice: 99 } } }
      answer(detail)
      for (const id of [7, 8]) {
        made(id)
        await pay({ ...orderer, ...manner }, { work: 6 })
        await wait(2)
      }
      expect(ends).toEqual(['7 failed', '8 failed'])
      // from there it is paid by its number, without another question for its price
      asked.mockClear()
      await pay({ ...flow, kind: 'order' }, 9)
      expect(asked.mock.calls.filter(([url]) => url === apiTable.OrderDetail)).toEqual([])
    },
  )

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

describe('who goes elsewhere', () => {
  const leave = async <Answer>(answer: Answer) => {
    stack = [{}]
    return answer
  }
  const order = vi.fn(async () => ({ errno: 0, data: 7 }))
  const paid = () => () => void ends.push('moved on')
  beforeEach(() => {
    uni.showModal = vi.fn()
    answer({ errno: 0, data })
  })

  test('before anything is ordered orders nothing, and hears nothing of it', async () => {
    await pay({ ...flow, order, fetchPrice: () => leave(99) }, { work: 5 })
    expect(order).not.toHaveBeenCalled()
    expect(ends).toEqual([])
  })
  test('and does not pay hears of the order that waits', async () => {
    vi.mocked(requestPayment).mockImplementationOnce(() => leave(false))
    await pay(flow, 18)
    expect(ends).toEqual(['18 left'])
  })
  test('and pays there before the bill is drawn up here is not asked for money again', async () => {
    let draw = () => {}
    uni.request = vi.fn(
      ({ success }) => void (draw = () => success({ statusCode: 200, data: { errno: 0, data } })),
    ) as never
    const late = pay(flow, 20)
    await vi.waitFor(() => expect(uni.request).toHaveBeenCalled())
    stack = [{}]
    answer({ errno: 0, data })
    await pay(flow, 20)
    draw()
    await late
    expect(ends).toEqual(['20 paid'])
  })
  test.each([
    ['pays', 1, { errno: 0, data }],
    ['has paid before', 1, { errno: 734, data: null }],
    ['stays after all', 0, { errno: 734, data: null }],
  ])('and %s is told by a dialog', async (_, dialogs, reply) => {
    vi.mocked(requestPayment).mockImplementationOnce(() => leave(true))
    uni.request = vi.fn(({ success }) => {
      if (dialogs) stack = [{}]
      success({ statusCode: 200, data: reply })
    }) as never
    // the bill is drawn up while the user is here
    const isPaying = reply.errno === 0
    if (isPaying) answer(reply)
    await pay({ ...flow, onPaid: paid }, 19)
    expect(uni.showModal).toHaveBeenCalledTimes(dialogs)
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
  })
})

describe('the price that the user has read', () => {
  const order = vi.fn()
  const priceNow = vi.fn()
  const priced: PaymentFlow<number> = { ...flow, order, fetchPrice: priceNow }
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
    await pay({ ...priced, displayedPrice: 120 }, 2)
    expect(ends).toEqual(['7 failed', '8 failed'])
  })
})

test('a good answer without a bill is told, and opens nothing', async () => {
  answer({ errno: 0, errmsg: '成功', data: null })
  await pay(flow, 12)
  expect(ends).toEqual(['12 unheard'])
  expect(requestPayment).not.toHaveBeenCalled()
})
