import dayjs from 'dayjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { wait } from '@/utils/poll'
import { session } from '@/utils/session'
import { dailyCache } from '@/utils/dailyCache'
import { acceptTap, pay, type PayableId, type PaymentFlow } from './pay'
import {
  isPaid,
  findOrCreateOrderPayment,
  pollPendingPayments,
  markAsPaid,
  savePayment,
  trackOnPage,
  type PendingPayment,
} from './pendingPayments'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
vi.mock('@/platform/payment', () => ({ requestPayment: vi.fn() }))

/** Data in the server's reply to a prepay request. */
const data = {
  appId: 'app',
  partnerId: 'partner',
  prepayId: 'prepay id',
  packageValue: 'Sign=WXPay',
  nonceStr: 'nonce',
  timeStamp: '1700000000',
  sign: 'signature',
}
/** What the payment app gets: `data` with the field names of WeChat Pay. */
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
/** The outcomes that `flow` has reported to its page, with the order id. */
const outcomes: string[] = []
let pageStack: object[] = [{}]

/** Mocks the server: returns these replies in turn, then repeats the last one. `undefined` drops the connection. */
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
  onAbandoned: (id) => void outcomes.push(`${id} abandoned`),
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
  ['WeChat Pay if the user has chosen it', 'wx', { errno: 0, data }, ['wxpay', wxOrder]],
  [
    'Alipay if the reply has `success: true`, although errno is not 0',
    'ali',
    { errno: 1, success: true, body: 'a=1&b=2' },
    ['alipay', 'a=1&b=2'],
  ],
] as const)('passes the prepay data to %s', async (_, method, reply, expectedArguments) => {
  mockReplies(reply)
  await pay({ ...flow, method }, 7)
  expect(outcomes).toEqual(['7 paid'])
  expect(requestPayment).toHaveBeenCalledExactlyOnceWith(...expectedArguments)
  expect(sentRequests).toHaveBeenCalledExactlyOnceWith(apiTable.OrderPrepay, {
    ...(method && { payPlatform: method }),
    couponOrderId: 7,
    payType: 'APP',
  })
})

test.each([
  ['a rejection', 'wx', { errno: 700, errmsg: '订单已关闭', data: null }, '7 订单已关闭'],
  [
    'a WeChat Pay reply with an error code, even if it has `success: true`',
    undefined,
    { errno: 700, success: true, data },
    '7 no reply',
  ],
  ['the reply that nothing is left to pay', 'wx', { errno: 734, data: null }, '7 settled'],
  ['a lost reply to the prepay request', 'wx', undefined, '7 no reply'],
] as const)('does not open the payment app after %s', async (_, method, reply, outcome) => {
  mockReplies(reply)
  await pay({ ...flow, method }, 7)
  expect(outcomes).toEqual([outcome])
  expect(requestPayment).not.toHaveBeenCalled()
})

test.each([
  ['paid if the server has received the money', { errno: 734, data: null }, '7 paid'],
  ['failed if the server has not received the money', { errno: 0, data }, '7 failed'],
])('after the payment app reports a failure, a payment counts as %s', async (_, secondReply, outcome) => {
  mockReplies({ errno: 0, data }, secondReply)
  vi.mocked(requestPayment).mockResolvedValue(false)
  await pay({ ...flow, kind: 'series' }, 7)
  expect(outcomes).toEqual([outcome])
})

test('reuses an unpaid order at the next attempt to pay, even if the storage of the phone is full', async () => {
  uni.setStorageSync = vi.fn(() => {
    throw new Error('QuotaExceededError')
  })
  mockReplies({ errno: 0, data })
  const placeOrder = vi.fn(async () => ({ errno: 0, data: 31 }))
  vi.mocked(requestPayment).mockResolvedValueOnce(false)
  for (let attempt = 0; attempt < 2; attempt++) await pay({ ...flow, placeOrder }, { couponId: 1 })
  expect(outcomes).toEqual(['31 failed', '31 paid'])
  expect(placeOrder).toHaveBeenCalledOnce()
})

test('keeps asking the server about a payment until a reply shows whether it succeeded', async () => {
  vi.useFakeTimers()
  // errno 501 (expired session) and 502 (server error) don't show whether the payment was successful
  mockReplies({ errno: 0, data }, undefined, { errno: 501 }, { errno: 502 }, { errno: 734, data: null })
  vi.mocked(requestPayment).mockResolvedValue(false)
  const confirmations = [true, false]
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: confirmations.shift()! } as never)) as never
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

test('asks the user to confirm a second payment for an order while the first one is unconfirmed', async () => {
  mockReplies({ errno: 0, data })
  await pay(flow, 10)
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: false } as never)) as never
  await pay(flow, 11)
  expect(uni.showModal).not.toHaveBeenCalled()
  await pay(flow, 10)
  expect(uni.showModal).toHaveBeenCalledOnce()
  expect(outcomes).toEqual(['10 paid', '11 paid'])

  // the app asks before every further attempt, even if the previous one has failed
  uni.showModal = vi.fn(({ success }) => success?.({ confirm: true } as never)) as never
  vi.mocked(requestPayment).mockResolvedValue(false)
  for (let attempt = 0; attempt < 2; attempt++) await pay(flow, 10)
  expect(uni.showModal).toHaveBeenCalledTimes(2)
})

test('shows a successful payment only once, even if two pages have opened the payment app for it', async () => {
  mockReplies({ errno: 0, data })
  let closePaymentApp: (reportsSuccess: boolean) => void
  vi.mocked(requestPayment).mockReturnValueOnce(new Promise((resolve) => (closePaymentApp = resolve)))
  const firstPayment = pay(flow, 26)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalledOnce())
  await wait(2)
  await pay(flow, 26)
  mockReplies({ errno: 734, data: null })
  closePaymentApp!(false)
  await firstPayment
  expect(outcomes).toEqual(['26 paid'])
})

test('if a failed payment turns out to be successful, tells the user instead of starting the next one', async () => {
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

test('shows a successful payment at the next start if the app was closed before it was confirmed', async () => {
  mockReplies({ errno: 0, data })
  vi.mocked(requestPayment).mockReturnValue(new Promise(() => {}))
  void pay(flow, 9)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalled())
  // the first request after the restart gets no reply
  mockReplies(undefined, { errno: 734, data: null })
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  await pollPendingPayments()
  expect(uni.showModal).not.toHaveBeenCalled()
  vi.resetModules()
  const restartedModule = await import('./pendingPayments')
  vi.useFakeTimers({ now: Date.now() + 3_600_000 })
  for (let start = 0; start < 2; start++) void restartedModule.pollPendingPayments()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(uni.showModal).toHaveBeenCalledOnce()
})

describe('an order whose second payment attempt is rejected', () => {
  const rejection = { errno: 700, errmsg: '不可支付' }
  test.each([
    ['counts as paid if the user has a matching purchase from after the first attempt', 0, '8 settled'],
    [
      'counts as paid if a matching purchase has the minute of the first attempt, but no seconds',
      50_000,
      '8 settled',
    ],
    [
      'is replaced by a new order if the only matching purchase is older than the first attempt',
      30_000,
      '9 paid',
    ],
    ['stays unpaid if the list of purchases cannot be loaded', undefined, '8 不可支付'],
  ])('%s', async (_, purchaseAge, outcome) => {
    const now = Math.ceil(Date.now() / 60_000) * 60_000 + 50_000
    vi.useFakeTimers({ now, toFake: ['Date'] })
    const purchase = { price: 99, payTime: dayjs(now - (purchaseAge ?? 0)).format('YYYY-MM-DD HH:mm:ss') }
    const prepay = { errno: 0, data }
    const placeOrder = vi
      .fn()
      .mockResolvedValueOnce({ errno: 0, data: 8 })
      .mockResolvedValue({ errno: 0, data: 9 })
    const seriesFlow: PaymentFlow<{ number: number }> = { ...flow, kind: 'series', placeOrder }
    vi.mocked(requestPayment).mockResolvedValueOnce(false)
    // the server receives the payment between the third and the fourth request
    mockReplies(
      prepay,
      prepay,
      prepay,
      rejection,
      rejection,
      purchaseAge === undefined ? undefined : { errno: 0, data: [purchase] },
      prepay,
    )
    await pay(seriesFlow, { number: 1 })
    await pay(seriesFlow, { number: 1 })
    expect(outcomes).toEqual(['8 failed', outcome])
  })
})

describe('a deposit for an ended auction', () => {
  const HOUR = 3_600_000
  const formatTime = (time: number) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
  let deposits: { deposit: number; payTime: string; takeName: string | null }[]
  const addDeposit = (takeName: string | null = null) =>
    deposits.push({ deposit: 99, payTime: formatTime(Date.now()), takeName })
  const payDeposit = (id: number) => pay({ ...flow, kind: 'lotDeposit' }, id)

  beforeEach(() => {
    vi.useFakeTimers({ now: Math.ceil(Date.now() / 60_000) * 60_000 + 20_000, toFake: ['Date'] })
    deposits = []
    // all auctions have ended, so that only the history shows which deposits were paid
    uni.request = vi.fn(({ url, success }) => {
      const isAboutBidRight = url.startsWith(apiTable.AuctionHasAuctionRight)
      const reply = url === apiTable.UserDepositList ? deposits : data
      success({ statusCode: 200, data: isAboutBidRight ? { errno: 700 } : { errno: 0, data: reply } })
    }) as never
  })

  test.each<[string, () => Promise<unknown>]>([
    ['another deposit for a whole auction', async () => addDeposit('拍场')],
    [
      'another deposit that was paid seconds ago',
      async () => {
        await payDeposit(1)
        vi.setSystemTime(Date.now() + 2000)
        addDeposit()
        await confirmDeposit(1)
      },
    ],
    [
      'other deposits that were paid hours ago',
      async () => {
        await payDeposit(1)
        addDeposit()
        await confirmDeposit(1)
        vi.setSystemTime(Date.now() + HOUR)
        addDeposit()
        vi.setSystemTime(Date.now() + HOUR)
      },
    ],
  ])(
    'is unpaid after a cancelled payment, even if the deposit history lists %s',
    async (_, payOtherDeposits) => {
      await payOtherDeposits()
      outcomes.length = 0
      vi.mocked(requestPayment).mockResolvedValue(false)
      await payDeposit(2)
      expect(outcomes).toEqual(['2 failed'])
    },
  )

  test('stays unconfirmed while a late payment for another deposit may still arrive', async () => {
    vi.mocked(requestPayment).mockResolvedValueOnce(false)
    await payDeposit(1)
    await payDeposit(1)
    addDeposit()
    await confirmDeposit(1)
    vi.setSystemTime(Date.now() + 30_000)
    vi.mocked(requestPayment).mockResolvedValue(false)
    await payDeposit(2)
    expect(outcomes).toEqual(['1 failed', '1 paid', '2 failed'])
    addDeposit()
    // The user has tried to pay deposit 1 twice, so the new row may also be a late payment from the first
    // attempt. The outcome stays uncertain until no more payments can arrive.
    await expect(isPaid(findDeposit(2))).rejects.toBeTruthy()
    vi.setSystemTime(Date.now() + HOUR)
    await confirmDeposit(2)
  })

  const findDeposit = (id: number) =>
    dailyCache<PendingPayment>('pendingPayments')
      .entries()
      .map(([, payment]) => payment)
      .find((payment) => payment.id === id)!
  /** Confirms a payment, as background polling does. */
  const confirmDeposit = async (id: number) => {
    const payment = findDeposit(id)
    expect(await isPaid(payment)).toBe(true)
    markAsPaid(payment)
  }
})

test('does not charge an order again if its first payment is confirmed while the second is prepared', async () => {
  mockReplies({ errno: 0, data })
  await pay(flow, 32)
  const fetchPrice = async () => {
    markAsPaid({ ...findOrCreateOrderPayment(32), kind: 'coupon' })
    return 99
  }
  await pay({ ...flow, fetchPrice }, 32)
  expect(outcomes).toEqual(['32 paid', '32 settled'])
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('does not mistake another purchase of the same amount for the payment of a rejected order', async () => {
  const payTime = dayjs().format('YYYY-MM-DD HH:mm:ss')
  mockReplies({ errno: 700, errmsg: '已售罄' }, { errno: 700 }, { errno: 0, data: [{ price: 99, payTime }] })
  await pay({ ...flow, kind: 'series' }, 21)
  expect(outcomes).toEqual(['21 已售罄'])
})

test.each<[string, PaymentFlow<number>['kind'], object]>([
  ['prepay request', 'coupon', { errno: 734, data: null }],
  ['order request', 'room', { errno: 0, data: { list: [{ id: 22 }] } }],
])(
  'tells the user only once if the reply to the next %s shows that an earlier payment succeeded',
  async (_, kind, paidReply) => {
    vi.useFakeTimers()
    uni.showModal = vi.fn(({ complete }) => complete?.()) as never
    vi.mocked(requestPayment).mockResolvedValue(false)
    const placeOrder = vi.fn().mockResolvedValueOnce({ errno: 0, data: 22 })
    placeOrder.mockResolvedValue({ errno: 734, data: 22 })
    const unpaidReply = { errno: 0, data: { ...data, list: [] } }
    mockReplies(unpaidReply)
    await pay({ ...flow, kind, placeOrder, displayedPrice: 99 }, 22)
    mockReplies(unpaidReply, paidReply)
    // the second attempt has another price, so that the app does not reuse the first order
    await pay(
      {
        ...flow,
        kind,
        placeOrder,
        ...(kind === 'room' && { displayedPrice: 98, fetchPrice: async () => 98 }),
      },
      22,
    )
    await vi.advanceTimersByTimeAsync(60_000)
    expect(outcomes).toEqual(['22 failed', '22 settled'])
    expect(uni.showModal).not.toHaveBeenCalled()
  },
)

test('shows a payment as successful even if one request about its outcome never gets a reply', async () => {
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

test('does not ask about a payment more often if background polling is started several times', async () => {
  vi.useFakeTimers()
  mockReplies({ errno: 0, data })
  savePayment(findOrCreateOrderPayment(24), { state: 'failed', openedAt: Date.now() })
  for (let call = 0; call < 5; call++) void pollPendingPayments()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sentRequests.mock.calls.length).toBeLessThan(12)
})

test('shows a successful payment only to the user who paid, even if another user has signed in since', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  const signIn = (userId: number) => session.start({ userInfo: { userId }, token: `${userId}` })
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
  ['stays on the page of a coupon purchase', 'coupon', 'undefined'],
  ['opens the result page of a shop order', 'order', 'function'],
] as const)('%s if the session has expired', async (_, kind, outcome) => {
  mockReplies({ errno: 0, data: { orderInfo: { actualPrice: 99 } } }, { errno: 501 })
  const placeOrder = async () => ({ errno: 0, data: 26 })
  const fetchPrice = async () => 99
  if (kind === 'coupon') mockReplies({ errno: 501 })
  const navigation = await pay({ ...flow, kind, placeOrder, fetchPrice, onPrepayFailed: () => () => {} }, 26)
  expect(typeof navigation).toBe(outcome)
})

test('does not charge the user twice if the first payment succeeds after the second tap', async () => {
  mockReplies({ errno: 0, data })
  let closePaymentApp: (reportsSuccess: boolean) => void
  vi.mocked(requestPayment).mockReturnValueOnce(new Promise((resolve) => (closePaymentApp = resolve)))
  const placeOrder = vi
    .fn()
    .mockResolvedValueOnce({ errno: 0, data: 33 })
    .mockResolvedValue({ errno: 0, data: 34 })
  const firstPayment = pay({ ...flow, placeOrder }, 1)
  await vi.waitFor(() => expect(requestPayment).toHaveBeenCalledOnce())
  // the first payment succeeds after the second tap, while the app is asking the server about it
  const { request } = uni
  uni.request = vi.fn((options) => {
    closePaymentApp(true)
    void firstPayment.then(() => void request(options))
  }) as never
  await pay({ ...flow, placeOrder }, 1)
  expect(outcomes).toEqual(['33 paid'])
  expect(requestPayment).toHaveBeenCalledOnce()
})

test('does not open the payment app if the user learns after the tap that an earlier payment succeeded', async () => {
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

test('tells the user in a dialog about a successful payment when no page is waiting for it any more', async () => {
  vi.useFakeTimers()
  uni.showModal = vi.fn(({ complete }) => complete?.()) as never
  const payment = savePayment(findOrCreateOrderPayment(17), { state: 'opened', openedAt: Date.now() })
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
  const placeOrder = vi.fn()
  const orderFlow: PaymentFlow<object> = { ...flow, placeOrder }
  const mockOrder = (id: number) => placeOrder.mockResolvedValueOnce({ errno: 0, data: id })
  beforeEach(() => void placeOrder.mockReset())

  test('reuses its order until the order is paid or closed', async () => {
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
    expect(placeOrder).toHaveBeenCalledTimes(3)
  })

  test('does not open the payment app if the order request fails or the order is free', async () => {
    mockReplies({ errno: 0, data })
    placeOrder.mockResolvedValueOnce({ errno: 700, errmsg: '已售罄' }).mockRejectedValueOnce('timeout')
    placeOrder.mockResolvedValueOnce({ errno: 0, data: 0 }).mockResolvedValueOnce({ errno: 734, data: 7 })
    for (let attempt = 0; attempt < 4; attempt++) await pay(orderFlow, { work: 2 })
    expect(outcomes).toEqual(['已售罄', 'no reply', 'no reply', '7 settled'])
    expect(sentRequests).not.toHaveBeenCalled()

    mockReplies({ errno: 0, data: { orderInfo: { actualPrice: 0 } } })
    mockOrder(8)
    await pay({ ...orderFlow, kind: 'order', displayedPrice: 0, fetchPrice: async () => 0 }, { work: 2 })
    expect(outcomes.at(-1)).toBe('8 settled')
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test.each<[string, Partial<PaymentFlow<object>>]>([
    ['the user can pay the unpaid order in the order list', { kind: 'order' }],
    ['`placeOrder` itself looks for unpaid orders', { reusesOrder: true }],
  ])('calls `placeOrder` again after a failed payment if %s', async (_, options) => {
    vi.mocked(requestPayment).mockResolvedValue(false)
    const orderReply = { errno: 0, data: { ...data, orderInfo: { actualPrice: 99 } } }
    mockReplies(orderReply)
    for (const id of [7, 8]) {
      mockOrder(id)
      await pay({ ...orderFlow, ...options }, { work: 6 })
      await wait(2)
    }
    expect(outcomes).toEqual(['7 failed', '8 failed'])
    // a payment from the order list does not load the price of the order again
    sentRequests.mockClear()
    await pay({ ...flow, kind: 'order' }, 9)
    expect(sentRequests.mock.calls.filter(([url]) => url === apiTable.OrderDetail)).toEqual([])
  })

  test('places only one order if the user taps again before the reply to the order request', async () => {
    mockReplies({ errno: 0, data })
    let sendReply: (reply: object) => void
    placeOrder.mockReturnValueOnce(new Promise<object>((resolve) => (sendReply = resolve)))
    const payments = [pay(orderFlow, { work: 4 }), pay(orderFlow, { work: 4 })]
    sendReply!({ errno: 0, data: 7 })
    await Promise.all(payments)
    expect(outcomes).toEqual(['7 paid', '7 paid'])
    expect(placeOrder).toHaveBeenCalledTimes(1)
  })

  test('reuses its order if the user leaves the page before paying and returns', async () => {
    mockReplies({ errno: 0, data })
    placeOrder.mockImplementationOnce(async () => {
      pageStack = [{}]
      return { errno: 0, data: 7 }
    })
    await pay(orderFlow, { work: 3 })
    await pay(orderFlow, { work: 3 })
    expect(outcomes).toEqual(['7 abandoned', '7 paid'])
    expect(sentRequests).toHaveBeenCalledTimes(1)
  })
})

describe('leaving the page during a payment', () => {
  const leavePage = async <Result>(result: Result) => {
    pageStack = [{}]
    return result
  }
  const placeOrder = vi.fn(async () => ({ errno: 0, data: 7 }))
  const openResultPage = () => () => void outcomes.push('result page')
  beforeEach(() => {
    uni.showModal = vi.fn()
    mockReplies({ errno: 0, data })
  })

  test('places no order and shows no message if the user leaves before the price has loaded', async () => {
    await pay({ ...flow, placeOrder, fetchPrice: () => leavePage(99) }, { work: 5 })
    expect(placeOrder).not.toHaveBeenCalled()
    expect(outcomes).toEqual([])
  })
  test('calls `onAbandoned` if the user leaves and then cancels the payment', async () => {
    vi.mocked(requestPayment).mockImplementationOnce(() => leavePage(false))
    await pay(flow, 18)
    expect(outcomes).toEqual(['18 abandoned'])
  })
  test.each([
    ['late prepay data', { errno: 0, data }, ['20 paid']],
    ['a late "already paid" reply', { errno: 734, data: null }, ['20 paid', '20 settled']],
  ])('does not charge again if %s arrives after a payment on another page', async (_, reply, expected) => {
    let sendLateReply = () => {}
    uni.request = vi.fn(
      ({ success }) => void (sendLateReply = () => success({ statusCode: 200, data: reply })),
    ) as never
    const onPaid = (id: PayableId, wasSettled: boolean) => {
      flow.onPaid(id, wasSettled)
      return () => {}
    }
    const firstPayment = pay({ ...flow, onPaid }, 20)
    await vi.waitFor(() => expect(uni.request).toHaveBeenCalled())
    pageStack = [{}]
    mockReplies({ errno: 0, data })
    await pay(flow, 20)
    sendLateReply()
    await firstPayment
    expect(outcomes).toEqual(expected)
    expect(requestPayment).toHaveBeenCalledOnce()
    expect(uni.showModal).not.toHaveBeenCalled()
  })
  test.each([
    ['shows a dialog if the payment succeeds after the user has left the page', 1, { errno: 0, data }],
    [
      'shows a dialog if the server reports the order as already paid when the user has left the page',
      1,
      { errno: 734, data: null },
    ],
    [
      'shows no dialog about an already paid order if the user is still on the page',
      0,
      { errno: 734, data: null },
    ],
  ])('%s', async (_, dialogCount, reply) => {
    vi.mocked(requestPayment).mockImplementationOnce(() => leavePage(true))
    uni.request = vi.fn(({ success }) => {
      if (dialogCount) pageStack = [{}]
      success({ statusCode: 200, data: reply })
    }) as never
    // after a successful reply, the payment app opens, and the user leaves the page only then, not during the request
    const opensPaymentApp = reply.errno === 0
    if (opensPaymentApp) mockReplies(reply)
    await pay({ ...flow, onPaid: openResultPage }, 19)
    expect(uni.showModal).toHaveBeenCalledTimes(dialogCount)
  })
})

describe('acceptTap', () => {
  test('ignores further taps with the same key for 5 seconds after an accepted tap', () => {
    vi.useFakeTimers({ now: 1e12 })
    const areAccepted = [0, 3000, 1999, 1, 0].map((pauseMs) => {
      vi.advanceTimersByTime(pauseMs)
      return acceptTap('a')
    })
    expect(areAccepted).toEqual([true, false, false, true, false])
    expect(acceptTap('b')).toBe(true)
    vi.setSystemTime(1e12 - 3_600_000)
    expect(acceptTap('a')).toBe(true)
  })
})

describe('price check before a payment', () => {
  const placeOrder = vi.fn()
  const fetchPrice = vi.fn()
  const pricedFlow: PaymentFlow<number> = { ...flow, placeOrder, fetchPrice }
  beforeEach(() => {
    placeOrder.mockReset().mockResolvedValue({ errno: 0, data: 7 })
    mockReplies({ errno: 0, data })
  })

  test.each([
    ['the price has changed', async () => 100, '价格已变化，请确认'],
    ['the product is no longer available', async () => undefined, '已售出或下架'],
    [
      'the server rejects the request for the price',
      () => Promise.reject({ errno: 700, reason: '系统维护' }),
      '系统维护',
    ],
    ['the price request gets no reply', () => Promise.reject('timeout'), 'no reply'],
  ])('places no order if %s', async (reason, loadPrice, outcome) => {
    fetchPrice.mockImplementationOnce(loadPrice)
    await pay(pricedFlow, reason.length)
    expect(outcomes).toEqual([outcome])
    expect(placeOrder).not.toHaveBeenCalled()
    expect(sentRequests).not.toHaveBeenCalled()
  })

  test('does not open the payment app if the new order has another amount', async () => {
    fetchPrice.mockResolvedValue(99)
    mockReplies({ errno: 0, data: { orderInfo: { actualPrice: 120 } } })
    await pay({ ...pricedFlow, kind: 'order' }, 1)
    expect(outcomes).toEqual(['7 价格已变化，请确认'])
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test('discards a new order if the price rises while the order is placed', async () => {
    fetchPrice.mockResolvedValueOnce(99).mockResolvedValueOnce(120).mockResolvedValue(99)
    await pay(pricedFlow, 3)
    expect(outcomes).toEqual(['价格已变化，请确认'])
    expect(requestPayment).not.toHaveBeenCalled()
    placeOrder.mockResolvedValue({ errno: 0, data: 8 })
    await pay(pricedFlow, 3)
    expect(outcomes.at(-1)).toBe('8 paid')
  })

  test('does not reuse an order that was placed at another price', async () => {
    fetchPrice.mockResolvedValue(99)
    vi.mocked(requestPayment).mockResolvedValue(false)
    await pay(pricedFlow, 2)
    fetchPrice.mockResolvedValue(120)
    placeOrder.mockResolvedValue({ errno: 0, data: 8 })
    await pay({ ...pricedFlow, displayedPrice: 120 }, 2)
    expect(outcomes).toEqual(['7 failed', '8 failed'])
  })
})

test('shows an error if a successful reply to the prepay request contains no payment data', async () => {
  mockReplies({ errno: 0, errmsg: '成功', data: null })
  await pay(flow, 12)
  expect(outcomes).toEqual(['12 no reply'])
  expect(requestPayment).not.toHaveBeenCalled()
})
