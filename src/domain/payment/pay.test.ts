import dayjs from 'dayjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { wait } from '@/utils/poll'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { pay, tapGuard, type PaymentFlow } from './pay'
import {
  isPaid,
  paymentForOrder,
  pollPendingPayments,
  removePayment,
  savePayment,
  trackOnPage,
  type PendingPayment,
} from './pendingPayments'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
vi.mock('@/platform/payment', () => ({ requestPayment: vi.fn() }))

const data = {
  appId: 'app',
  partnerId: 'partner',
  prepayId: 'prepay id',
  packageValue: 'Sign=WXPay',
  nonceStr: 'nonce',
  timeStamp: '1700000000',
  sign: 'signature',
}
const wxOrder = {
  appid: 'app',
  partnerid: 'partner',
  prepayid: 'prepay id',
  package: 'Sign=WXPay',
  noncestr: 'nonce',
  timestamp: '1700000000',
  sign: 'signature',
}

const sentRequests = vi.fn()
const outcomes: string[] = []
let pageStack: object[] = [{}]

/** Sends these replies in turn and repeats the last one. `undefined` drops the connection. */
function mockReplies(...replies: (object | undefined)[]) {
  sentRequests.mockClear()
  uni.request = vi.fn(({ url, data: sent, success, fail }) => {
    sentRequests(url, sent)
    const reply = replies.length > 1 ? replies.shift() : replies[0]
    if (reply) success({ statusCode: 200, data: reply })
    else fail({ errMsg: 'request:fail' })
  }) as unknown as typeof uni.request
}

const flow = {
  kind: 'coupon',
  displayedPrice: 99,
  fetchPrice: async () => 99,
  onPaid: (id, wasSettled) => void outcomes.push(`${id} ${wasSettled ? 'settled' : 'paid'}`),
  onFailed: (id) => void outcomes.push(`${id} failed`),
  onPrepayFailed: (id, reply) => void outcomes.push(`${id} ${reply?.errmsg ?? 'no reply'}`),
  onOrderFailed: (reply) => void outcomes.push(reply?.errmsg ?? 'no reply'),
  onAbandoned: (id) => void outcomes.push(`${id} left`),
} satisfies PaymentFlow

beforeEach(() => {
  vi.mocked(requestPayment).mockReset().mockResolvedValue(true)
  vi.stubGlobal('getCurrentPages', () => pageStack)
  pageStack = [{}]
  outcomes.length = 0
  uni.removeStorageSync('pendingPayments')
})

afterEach(() => void vi.useRealTimers())

test.each([
  ['WeChat Pay by default', undefined, { errno: 0, data }, ['wxpay', wxOrder]],
  ['WeChat Pay if chosen', 'wx', { errno: 0, data }, ['wxpay', wxOrder]],
  [
    'Alipay, whose reply has no errno 0',
    'ali',
    { errno: 1, success: true, body: 'a=1&b=2' },
    ['alipay', 'a=1&b=2'],
  ],
] as const)('passes the prepay data to %s', async (_, way, reply, order) => {
  mockReplies(reply)
  await pay({ ...flow, method: way }, 7)
  expect(outcomes).toEqual(['7 paid'])
  expect(requestPayment).toHaveBeenCalledExactlyOnceWith(...order)
  expect(sentRequests).toHaveBeenCalledExactlyOnceWith(apiTable.OrderPrepay, {
    ...(way && { payPlatform: way }),
    couponOrderId: 7,
    payType: 'APP',
  })
})

test.each([
  ['a rejection', 'wx', { errno: 700, errmsg: '订单已关闭', data: null }, '7 订单已关闭'],
  ['`success` without errno 0 for WeChat Pay', undefined, { errno: 700, success: true, data }, '7 no reply'],
  ['nothing left to pay', 'wx', { errno: 734, data: null }, '7 settled'],
  ['no reply', 'wx', undefined, '7 no reply'],
] as const)('does not open the payment app after %s', async (_, way, reply, end) => {
  mockReplies(reply)
  await pay({ ...flow, method: way }, 7)
  expect(outcomes).toEqual([end])
  expect(requestPayment).not.toHaveBeenCalled()
})

test.each([
  ['paid if the server has the money', { errno: 734, data: null }, '7 paid'],
  ['failed if the server has no money', { errno: 0, data }, '7 failed'],
])('reports a payment as %s, whatever the payment app says', async (_, found, end) => {
  mockReplies({ errno: 0, data }, found)
  vi.mocked(requestPayment).mockResolvedValue(false)
  await pay({ ...flow, kind: 'series' }, 7)
  expect(outcomes).toEqual([end])
})

test('takes a payment while the storage is full, and still remembers it', async () => {
  uni.setStorageSync = vi.fn(() => {
    throw new Error('QuotaExceededError')
  })
  mockReplies({ errno: 0, data })
  const order = vi.fn(async () => ({ errno: 0, data: 31 }))
  vi.mocked(requestPayment).mockResolvedValueOnce(false)
  for (let attempt = 0; attempt < 2; attempt++) await pay({ ...flow, order }, { couponId: 1 })
  expect(outcomes).toEqual(['31 failed', '31 paid'])
  expect(order).toHaveBeenCalledOnce()
})

test('asks about a payment until the server knows its outcome', async () => {
  vi.useFakeTimers()
  // an expired session or a busy server says nothing about the payment
  mockReplies({ errno: 0, data }, undefined, { errno: 501 }, { errno: 502 }, { errno: 734, data: null })
  vi.mocked(requestPayment).mockResolvedValue(false)
  const answers = [true, false]
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: answers.shift()! } as never)) as never
  uni.navigateTo = vi.fn()
  const payment = pay(flow, 8)
  await vi.advanceTimersByTimeAsync(3000)
  expect(outcomes).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  await payment
  expect(outcomes).toEqual(['8 paid'])
  expect(uni.showModal).toHaveBeenCalledTimes(2)
  expect(uni.navigateTo).toHaveBeenCalledOnce()
})

test('asks before it charges again for an unconfirmed payment', async () => {
  mockReplies({ errno: 0, data })
  await pay(flow, 10)
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  await pay(flow, 11)
  expect(uni.showModal).not.toHaveBeenCalled()
  await pay(flow, 10)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(outcomes).toEqual(['10 paid', '11 paid'])

  // even after another failed attempt
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: true } as never)) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  for (let time = 0; time < 2; time++) await pay(flow, 10)
  expect(uni.showModal).toHaveBeenCalledTimes(2)
})

test('reports a payment only on the page that opened the payment app last', async () => {
  mockReplies({ errno: 0, data })
  let close: (isTaken: boolean) => void
  vi.mocked(requestPayment).mockReturnValueOnce(new Promise((resolve) => (close = resolve)))
  const first = pay(flow, 26)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalledOnce())
  await wait(2)
  await pay(flow, 26)
  mockReplies({ errno: 734, data: null })
  close!(false)
  await first
  expect(outcomes).toEqual(['26 paid'])
})

test('reports a failed payment whose money arrives later, and starts no other until then', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  mockReplies({ errno: 0, data })
  await pay(flow, 12)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(uni.showModal).not.toHaveBeenCalled()
  mockReplies({ errno: 734, data: null })
  await vi.advanceTimersByTimeAsync(15_000)
  expect(uni.showModal).toHaveBeenCalledOnce()

  mockReplies({ errno: 0, data })
  await pay(flow, 13)
  mockReplies({ errno: 734, data: null })
  await pay(flow, 14)
  expect(uni.showModal).toHaveBeenCalledTimes(2)
  expect(outcomes).toEqual(['12 failed', '13 failed'])
})

test('reports a payment at the next start if the app was closed during it', async () => {
  mockReplies({ errno: 0, data })
  vi.mocked(requestPayment).mockReturnValue(new Promise(() => {}))
  void pay(flow, 9)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalled())
  // after the restart the server is unreachable at first
  mockReplies(undefined, { errno: 734, data: null })
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  await pollPendingPayments()
  expect(uni.showModal).not.toHaveBeenCalled()
  vi.resetModules()
  const restarted = await import('./pendingPayments')
  vi.useFakeTimers({ now: Date.now() + 3_600_000 })
  for (let start = 0; start < 2; start++) void restarted.pollPendingPayments()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

describe('an order that is rejected after its payment app was opened', () => {
  const refused = { errno: 700, errmsg: '不可支付' }
  test.each([
    ['is paid if the history has a purchase since then', 0, '8 settled'],
    ['is paid if the history cuts off the seconds', 50_000, '8 settled'],
    ['is replaced by a new order if the purchase in the history is older', 30_000, '9 paid'],
    ['stays unpaid if the history cannot be loaded', undefined, '8 不可支付'],
  ])('%s', async (_, age, end) => {
    const now = Math.ceil(Date.now() / 60_000) * 60_000 + 50_000
    vi.useFakeTimers({ now, toFake: ['Date'] })
    const purchase = { price: 99, payTime: dayjs(now - (age ?? 0)).format('YYYY-MM-DD HH:mm:ss') }
    const prepay = { errno: 0, data }
    const order = vi
      .fn()
      .mockResolvedValueOnce({ errno: 0, data: 8 })
      .mockResolvedValue({ errno: 0, data: 9 })
    const series: PaymentFlow<{ number: number }> = { ...flow, kind: 'series', order }
    vi.mocked(requestPayment).mockResolvedValueOnce(false)
    // the money arrives between two requests
    mockReplies(
      prepay,
      prepay,
      prepay,
      refused,
      refused,
      age === undefined ? age : { errno: 0, data: [purchase] },
      prepay,
    )
    await pay(series, { number: 1 })
    await pay(series, { number: 1 })
    expect(outcomes).toEqual(['8 failed', end])
  })
})

describe('a cancelled deposit', () => {
  const HOUR = 3_600_000
  const timeText = (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
  let deposits: { deposit: number; payTime: string; takeName: string | null }[]
  const addDeposit = (takeName: string | null = null) =>
    deposits.push({ deposit: 99, payTime: timeText(Date.now()), takeName })
  const payDeposit = (id: number) => pay({ ...flow, kind: 'lotDeposit' }, id)

  beforeEach(() => {
    vi.useFakeTimers({ now: Math.ceil(Date.now() / 60_000) * 60_000 + 20_000, toFake: ['Date'] })
    deposits = []
    // both auctions have ended: only the history shows their deposits
    uni.request = vi.fn(({ url, success }) => {
      const hasEnded = url.startsWith(apiTable.AuctionHasAuctionRight)
      const reply = url === apiTable.UserDepositList ? deposits : data
      success({ statusCode: 200, data: hasEnded ? { errno: 700 } : { errno: 0, data: reply } })
    }) as never
  })

  test.each<[string, () => Promise<unknown>]>([
    ['a deposit for a whole auction', async () => addDeposit('拍场')],
    [
      'a deposit that this phone paid seconds ago',
      async () => {
        await payDeposit(1)
        vi.setSystemTime(Date.now() + 2000)
        addDeposit()
        await settle(1)
      },
    ],
    [
      'deposits paid here and elsewhere hours ago',
      async () => {
        await payDeposit(1)
        addDeposit()
        await settle(1)
        vi.setSystemTime(Date.now() + HOUR)
        addDeposit()
        vi.setSystemTime(Date.now() + HOUR)
      },
    ],
  ])('is not mistaken for %s', async (_, payOthers) => {
    await payOthers()
    outcomes.length = 0
    vi.mocked(requestPayment).mockResolvedValue(false)
    await payDeposit(2)
    expect(outcomes).toEqual(['2 failed'])
  })

  /** Confirms a payment, as background polling does. */
  const settle = async (id: number) => {
    const [, payment] = stored<PendingPayment>('pendingPayments')
      .entries()
      .find(([, payment]) => payment.id === id)!
    expect(await isPaid(payment)).toBe(true)
    removePayment(payment)
  }
})

test('does not pay an order again that was confirmed while the prepay request was pending', async () => {
  mockReplies({ errno: 0, data })
  await pay(flow, 32)
  const fetchPrice = async () => {
    removePayment({ ...paymentForOrder(32), kind: 'coupon' })
    return 99
  }
  await pay({ ...flow, fetchPrice }, 32)
  expect(outcomes).toEqual(['32 paid', '32 settled'])
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('does not mistake an equal purchase for an order that was never paid', async () => {
  const time = dayjs().format('YYYY-MM-DD HH:mm:ss')
  mockReplies(
    { errno: 700, errmsg: '已售罄' },
    { errno: 700 },
    { errno: 0, data: [{ price: 99, payTime: time }] },
  )
  await pay({ ...flow, kind: 'series' }, 21)
  expect(outcomes).toEqual(['21 已售罄'])
})

test.each<[string, PaymentFlow<number>['kind'], object]>([
  ['the prepay request', 'coupon', { errno: 734, data: null }],
  ['the order request', 'room', { errno: 0, data: { list: [{ id: 22 }] } }],
])('reports a payment once if a page learns of it from %s', async (_, kind, arrived) => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  const order = vi.fn().mockResolvedValueOnce({ errno: 0, data: 22 })
  order.mockResolvedValue({ errno: 734, data: 22 })
  const waiting = { errno: 0, data: { ...data, list: [] } }
  mockReplies(waiting)
  await pay({ ...flow, kind, order, displayedPrice: 99 }, 22)
  mockReplies(waiting, arrived)
  // another price leads to another order
  await pay(
    { ...flow, kind, order, ...(kind === 'room' && { displayedPrice: 98, fetchPrice: async () => 98 }) },
    22,
  )
  await vi.advanceTimersByTimeAsync(60_000)
  expect(outcomes).toEqual(['22 failed', '22 settled'])
  expect(uni.showModal).not.toHaveBeenCalled()
})

test('continues if a request about an earlier payment gets no reply', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  mockReplies({ errno: 0, data })
  const fetchPrice = async () => {
    const { request } = uni
    let calls = 0
    uni.request = vi.fn((call) => (++calls === 2 ? undefined : request(call))) as never
    return 99
  }
  void pay(
    { ...flow, kind: 'room', fetchPrice: vi.fn(async () => 99).mockImplementationOnce(fetchPrice) },
    23,
  )
  await vi.advanceTimersByTimeAsync(1000)
  mockReplies({ errno: 0, data: { list: [{ id: 23 }] } })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(outcomes).toEqual(['23 paid'])
})

test('runs only one background poll at a time', async () => {
  vi.useFakeTimers()
  mockReplies({ errno: 0, data })
  savePayment(paymentForOrder(24), { state: 'failed', openedAt: Date.now() })
  for (let time = 0; time < 5; time++) void pollPendingPayments()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sentRequests.mock.calls.length).toBeLessThan(12)
})

test('reports a payment only to the user who paid, even after others signed in', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  const signIn = (userId: number) => session.begin({ userInfo: { userId }, token: `${userId}` })
  signIn(1)
  mockReplies({ errno: 0, data })
  vi.mocked(requestPayment).mockImplementationOnce(async () => {
    signIn(2)
    return true
  })
  await pay(flow, 25)
  expect(outcomes).toEqual([])
  mockReplies({ errno: 734, data: null })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(uni.showModal).not.toHaveBeenCalled()
  signIn(1)
  void pollPendingPayments()
  await vi.advanceTimersByTimeAsync(5000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

test.each([
  ['stays on the page of other payments', 'coupon', 'undefined'],
  ['opens the result of a shop order', 'order', 'function'],
] as const)('%s if the session has expired', async (_, kind, outcome) => {
  mockReplies({ errno: 0, data: { orderInfo: { actualPrice: 99 } } }, { errno: 501 })
  const order = async () => ({ errno: 0, data: 26 })
  const fetchPrice = async () => 99
  if (kind === 'coupon') mockReplies({ errno: 501 })
  const leave = await pay({ ...flow, kind, order, fetchPrice, onPrepayFailed: () => () => {} }, 26)
  expect(typeof leave).toBe(outcome)
})

test('does not open the payment app after it has just reported a success', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  mockReplies({ errno: 0, data })
  await pay(flow, 15)
  const fetchPrice = async () => {
    mockReplies({ errno: 734, data: null })
    await vi.advanceTimersByTimeAsync(10_000)
    mockReplies({ errno: 0, data })
    return 99
  }
  await pay({ ...flow, fetchPrice }, 16)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('polls a payment in the background after the last page stops tracking it', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  const payment = savePayment(paymentForOrder(17), { state: 'opened', openedAt: Date.now() })
  mockReplies({ errno: 734, data: null })
  void trackOnPage(payment, () => new Promise(() => {}))
  void trackOnPage(payment, () => wait(1000))
  void trackOnPage(payment, () => wait(30_000))
  await vi.advanceTimersByTimeAsync(20_000)
  expect(uni.showModal).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

describe('a purchase that needs an order', () => {
  const order = vi.fn()
  const orderFlow: PaymentFlow<object> = { ...flow, order }
  const mockOrder = (id: number) => order.mockResolvedValueOnce({ errno: 0, data: id })
  beforeEach(() => void order.mockReset())

  test('reuses its order until that is paid or closed', async () => {
    const purchase = { work: 1 }
    const prepay = { errno: 0, data }
    mockReplies(undefined, prepay, prepay, prepay, { errno: 700, errmsg: '已关闭' }, { errno: 700 }, prepay)
    mockOrder(7)
    await pay(orderFlow, purchase)
    vi.mocked(requestPayment).mockResolvedValueOnce(false)
    await pay(orderFlow, { ...purchase })
    mockOrder(8)
    await pay(orderFlow, purchase)
    mockOrder(9)
    await pay(orderFlow, purchase)
    expect(outcomes).toEqual(['7 no reply', '7 failed', '8 paid', '9 paid'])
    expect(order).toHaveBeenCalledTimes(3)
  })

  test('does not start if the order fails or is free', async () => {
    mockReplies({ errno: 0, data })
    order.mockResolvedValueOnce({ errno: 700, errmsg: '已售罄' }).mockRejectedValueOnce('timeout')
    order.mockResolvedValueOnce({ errno: 0, data: 0 }).mockResolvedValueOnce({ errno: 734, data: 7 })
    for (let time = 0; time < 4; time++) await pay(orderFlow, { work: 2 })
    expect(outcomes).toEqual(['已售罄', 'no reply', 'no reply', '7 settled'])
    expect(sentRequests).not.toHaveBeenCalled()

    mockReplies({ errno: 0, data: { orderInfo: { actualPrice: 0 } } })
    mockOrder(8)
    await pay({ ...orderFlow, kind: 'order', displayedPrice: 0, fetchPrice: async () => 0 }, { work: 2 })
    expect(outcomes.at(-1)).toBe('8 settled')
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test.each<Partial<PaymentFlow<object>>>([{ kind: 'order' }, { reusesOrder: true }])(
    'places an order with each tap if unpaid ones are listed: %j',
    async (manner) => {
      vi.mocked(requestPayment).mockResolvedValue(false)
      const detail = { errno: 0, data: { ...data, orderInfo: { actualPrice: 99 } } }
      mockReplies(detail)
      for (const id of [7, 8]) {
        mockOrder(id)
        await pay({ ...orderFlow, ...manner }, { work: 6 })
        await wait(2)
      }
      expect(outcomes).toEqual(['7 failed', '8 failed'])
      // in the order list it is paid by its id, without loading its price again
      sentRequests.mockClear()
      await pay({ ...flow, kind: 'order' }, 9)
      expect(sentRequests.mock.calls.filter(([url]) => url === apiTable.OrderDetail)).toEqual([])
    },
  )

  test('shares one order between taps while its reply is pending', async () => {
    mockReplies({ errno: 0, data })
    let reply: (answer: object) => void
    order.mockReturnValueOnce(new Promise<object>((resolve) => (reply = resolve)))
    const both = [pay(orderFlow, { work: 4 }), pay(orderFlow, { work: 4 })]
    reply!({ errno: 0, data: 7 })
    await Promise.all(both)
    expect(outcomes).toEqual(['7 paid', '7 paid'])
    expect(order).toHaveBeenCalledTimes(1)
  })

  test('keeps the order of a user who has left the page', async () => {
    mockReplies({ errno: 0, data })
    order.mockImplementationOnce(async () => {
      pageStack = [{}]
      return { errno: 0, data: 7 }
    })
    await pay(orderFlow, { work: 3 })
    await pay(orderFlow, { work: 3 })
    expect(outcomes).toEqual(['7 left', '7 paid'])
    expect(sentRequests).toHaveBeenCalledTimes(1)
  })
})

describe('a user who leaves the page', () => {
  const leave = async <Answer>(answer: Answer) => {
    pageStack = [{}]
    return answer
  }
  const order = vi.fn(async () => ({ errno: 0, data: 7 }))
  const paid = () => () => void outcomes.push('moved on')
  beforeEach(() => {
    uni.showModal = vi.fn()
    mockReplies({ errno: 0, data })
  })

  test('before ordering places no order and sees no message', async () => {
    await pay({ ...flow, order, fetchPrice: () => leave(99) }, { work: 5 })
    expect(order).not.toHaveBeenCalled()
    expect(outcomes).toEqual([])
  })
  test('without paying is told about the unpaid order', async () => {
    vi.mocked(requestPayment).mockImplementationOnce(() => leave(false))
    await pay(flow, 18)
    expect(outcomes).toEqual(['18 left'])
  })
  test('and pays on another page is not asked to pay again', async () => {
    let draw = () => {}
    uni.request = vi.fn(
      ({ success }) => void (draw = () => success({ statusCode: 200, data: { errno: 0, data } })),
    ) as never
    const late = pay(flow, 20)
    await vi.waitFor(() => expect(uni.request).toHaveBeenCalled())
    pageStack = [{}]
    mockReplies({ errno: 0, data })
    await pay(flow, 20)
    draw()
    await late
    expect(outcomes).toEqual(['20 paid'])
  })
  test.each([
    ['pays', 1, { errno: 0, data }],
    ['has paid before', 1, { errno: 734, data: null }],
    ['stays after all', 0, { errno: 734, data: null }],
  ])('and %s sees the success in %i dialogs', async (_, dialogs, reply) => {
    vi.mocked(requestPayment).mockImplementationOnce(() => leave(true))
    uni.request = vi.fn(({ success }) => {
      if (dialogs) pageStack = [{}]
      success({ statusCode: 200, data: reply })
    }) as never
    // the prepay reply arrives while the user is still on the page
    const isPaying = reply.errno === 0
    if (isPaying) mockReplies(reply)
    await pay({ ...flow, onPaid: paid }, 19)
    expect(uni.showModal).toHaveBeenCalledTimes(dialogs)
  })
})

describe('tapGuard', () => {
  test('throttles each kind separately, from its last accepted tap', () => {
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

describe('the displayed price', () => {
  const order = vi.fn()
  const fetchPrice = vi.fn()
  const pricedFlow: PaymentFlow<number> = { ...flow, order, fetchPrice }
  beforeEach(() => {
    order.mockReset().mockResolvedValue({ errno: 0, data: 7 })
    mockReplies({ errno: 0, data })
  })

  test.each([
    ['has changed', async () => 100, '价格已变化，请确认'],
    ['no longer exists', async () => undefined, '已售出或下架'],
    ['is rejected by the server', () => Promise.reject({ errno: 700, reason: '系统维护' }), '系统维护'],
    ['gets no reply', () => Promise.reject('timeout'), 'no reply'],
  ])('%s: places no order', async (name, now, end) => {
    fetchPrice.mockImplementationOnce(now)
    await pay(pricedFlow, name.length)
    expect(outcomes).toEqual([end])
    expect(order).not.toHaveBeenCalled()
    expect(sentRequests).not.toHaveBeenCalled()
  })

  test('is compared with the amount of the new order', async () => {
    fetchPrice.mockResolvedValue(99)
    mockReplies({ errno: 0, data: { orderInfo: { actualPrice: 120 } } })
    await pay({ ...pricedFlow, kind: 'order' }, 1)
    expect(outcomes).toEqual(['7 价格已变化，请确认'])
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test('is checked again if the order has no amount, and a dearer order is dropped', async () => {
    fetchPrice.mockResolvedValueOnce(99).mockResolvedValueOnce(120).mockResolvedValue(99)
    await pay(pricedFlow, 3)
    expect(outcomes).toEqual(['价格已变化，请确认'])
    expect(requestPayment).not.toHaveBeenCalled()
    order.mockResolvedValue({ errno: 0, data: 8 })
    await pay(pricedFlow, 3)
    expect(outcomes.at(-1)).toBe('8 paid')
  })

  test('is part of the purchase: an order at another price is not reused', async () => {
    fetchPrice.mockResolvedValue(99)
    vi.mocked(requestPayment).mockResolvedValue(false)
    await pay(pricedFlow, 2)
    fetchPrice.mockResolvedValue(120)
    order.mockResolvedValue({ errno: 0, data: 8 })
    await pay({ ...pricedFlow, displayedPrice: 120 }, 2)
    expect(outcomes).toEqual(['7 failed', '8 failed'])
  })
})

test('reports a successful prepay reply that lacks its data', async () => {
  mockReplies({ errno: 0, errmsg: '成功', data: null })
  await pay(flow, 12)
  expect(outcomes).toEqual(['12 no reply'])
  expect(requestPayment).not.toHaveBeenCalled()
})
