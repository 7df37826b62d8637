import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { requestPayment } from '@/platform/payment'
import { apiTable } from '@/utils/apiTable'
import { session } from '@/utils/session'
import { createOrderKind, NOTHING_LEFT_TO_PAY, type PaymentKind } from './kinds'
import { acceptTap, OFFER_CHANGED, pay, type PaymentFlow } from './pay'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
vi.mock('@/platform/payment', () => ({ requestPayment: vi.fn() }))

/** Data in the server's reply to a prepay request. */
const prepayData = {
  appId: 'app',
  partnerId: 'partner',
  prepayId: 'prepay id',
  packageValue: 'Sign=WXPay',
  nonceStr: 'nonce',
  timeStamp: '1700000000',
  sign: 'signature',
}
/** What the payment app gets: `prepayData` with the field names of WeChat Pay. */
const wechatPayParameters = {
  appid: 'app',
  partnerid: 'partner',
  prepayid: 'prepay id',
  package: 'Sign=WXPay',
  noncestr: 'nonce',
  timestamp: '1700000000',
  sign: 'signature',
}
const prepayReply = { errno: 0, data: prepayData }
const rejectionReply = { errno: 700, errmsg: '订单已关闭', data: prepayData }

const MINUTE = 60_000
const failWithoutReply = () => Promise.reject('timeout')

const requestPrepay = vi.fn<PaymentKind['requestPrepay']>()
const isPaid = vi.fn<NonNullable<PaymentKind['isPaid']>>()
const couponPaymentKind: PaymentKind = {
  name: 'coupon',
  getPageToCheck: () => '购买记录',
  requestPrepay,
  isPaid,
}
const depositPaymentKind: PaymentKind = { ...couponPaymentKind, name: 'deposit', hasNoOrder: true }
const fetchAmountDue = vi.fn<() => Promise<number>>()

/** The outcomes that the handlers of the payment flow received, with the id of the order or product: "7 paid". */
const outcomes: string[] = []
let pageStack: object[] = [{}]
let userId = 1
const signIn = (id: number) => session.start({ userInfo: { userId: id }, token: `${id}` })
const leavePage = () => void (pageStack = [{}])

const flow = {
  kind: couponPaymentKind,
  displayedPrice: 99,
  fetchPrice: async () => 99,
  onPaid: (id, wasSettled) => void outcomes.push(`${id} ${wasSettled ? 'settled' : 'paid'}`),
  onFailed: (id) => void outcomes.push(`${id} failed`),
  onUnconfirmed: (id) => void outcomes.push(`${id} unconfirmed`),
  onPrepayFailed: (id, reply) => void outcomes.push(`${id} ${reply?.errmsg ?? 'no reply'}`),
  onOrderFailed: (reply) => void outcomes.push(reply?.errmsg ?? 'no reply'),
  onAbandoned: (id) => void outcomes.push(`${id} abandoned`),
} satisfies PaymentFlow

/** Runs a payment without waiting for the pauses between the requests. */
async function run<Purchase>(paymentFlow: PaymentFlow<Purchase>, purchase: Purchase) {
  const payment = pay(paymentFlow, purchase)
  await vi.runAllTimersAsync()
  return payment
}

/** Taps "pay" or "later" in the dialog that asks whether to pay although an earlier payment may still arrive. */
function answerQuestions(confirm: boolean) {
  const showModal = vi.fn(({ success, complete }: UniApp.ShowModalOptions) => {
    success?.({ confirm } as never)
    complete?.({})
  })
  uni.showModal = showModal as never
  return showModal
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(requestPayment).mockReset().mockResolvedValue('paid')
  requestPrepay.mockReset().mockResolvedValue(prepayReply)
  isPaid.mockReset().mockResolvedValue(false)
  fetchAmountDue.mockReset().mockResolvedValue(99)
  vi.stubGlobal('getCurrentPages', () => pageStack)
  pageStack = [{}]
  outcomes.length = 0
  // each test signs in a new user, for whom the app has stored no earlier payment attempts
  signIn((userId += 2))
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['WeChat Pay by default', undefined, prepayReply, ['wxpay', wechatPayParameters]],
  ['WeChat Pay if the user has chosen it', 'wx', prepayReply, ['wxpay', wechatPayParameters]],
  [
    'Alipay if the reply has `success: true`, although errno is not 0',
    'ali',
    { errno: 1, success: true, body: 'a=1&b=2' },
    ['alipay', 'a=1&b=2'],
  ],
] as const)('passes the prepay data to %s', async (_, paymentMethod, reply, expectedArguments) => {
  const request = vi.fn(({ success }) => success({ statusCode: 200, data: reply }))
  uni.request = request as never
  await run({ ...flow, kind: createOrderKind('coupon', () => '', 'couponOrderId'), method: paymentMethod }, 7)
  expect(outcomes).toEqual(['7 paid'])
  expect(requestPayment).toHaveBeenCalledExactlyOnceWith(...expectedArguments)
  expect(request).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      url: apiTable.OrderPrepay,
      data: { ...(paymentMethod && { payPlatform: paymentMethod }), couponOrderId: 7, payType: 'APP' },
    }),
  )
})

test.each<[string, () => Promise<unknown>, boolean | undefined, string]>([
  ['the server rejects the payment', async () => rejectionReply, undefined, '7 订单已关闭'],
  ['nothing is left to pay', async () => ({ errno: 734, data: null }), undefined, '7 settled'],
  ['the prepay request gets no reply', failWithoutReply, true, '7 no reply'],
  ['the reply contains no payment data', async () => ({ errno: 0, data: null }), undefined, '7 no reply'],
  [
    'the reply for WeChat Pay has an error code, even with `success: true`',
    async () => ({ errno: 700, success: true, data: prepayData }),
    false,
    '7 no reply',
  ],
])('does not open the payment app if %s', async (_, sendPrepayReply, isPaidOnServer, outcome) => {
  requestPrepay.mockImplementation(sendPrepayReply as never)
  isPaid.mockResolvedValue(isPaidOnServer)
  await run(flow, 7)
  expect(outcomes).toEqual([outcome])
  expect(requestPayment).not.toHaveBeenCalled()
})

describe('payment without a reported success', () => {
  test.each<[string, (() => Promise<boolean | undefined>)[], string]>([
    ['shows the payment as paid if the server has received the money', [async () => true], '7 paid'],
    [
      'shows the payment as paid if the server receives the money a moment later',
      [async () => false, async () => true],
      '7 paid',
    ],
    ['shows the payment as failed if the server has not received the money', [async () => false], '7 failed'],
    [
      'shows the payment as unconfirmed if the reply does not show whether the money arrived',
      [async () => undefined],
      '7 unconfirmed',
    ],
    ['shows the payment as unconfirmed if the server does not reply', [failWithoutReply], '7 unconfirmed'],
    [
      'shows the payment as unconfirmed if only the first of two status requests gets a reply',
      [async () => false, failWithoutReply],
      '7 unconfirmed',
    ],
  ])('%s', async (_, replies, outcome) => {
    vi.mocked(requestPayment).mockResolvedValue('cancelled')
    isPaid.mockImplementation(() => (replies.length > 1 ? replies.shift()! : replies[0])())
    await run(flow, 7)
    expect(outcomes).toEqual([outcome])
  })

  test('says where the user can check an unconfirmed payment', async () => {
    vi.mocked(requestPayment).mockResolvedValue('cancelled')
    isPaid.mockResolvedValue(undefined)
    const showModal = answerQuestions(true)
    await run({ ...flow, onUnconfirmed: undefined }, 7)
    expect(showModal.mock.calls[0][0].content).toContain('购买记录')
  })
})

describe('repeated payment for the same thing', () => {
  const mockSuccess = () => vi.mocked(requestPayment).mockResolvedValueOnce('paid')
  const mockCancellation = () => vi.mocked(requestPayment).mockResolvedValueOnce('cancelled')
  const mockUnknownOutcome = () => vi.mocked(requestPayment).mockResolvedValueOnce(undefined)
  test.each<
    [
      behaviour: string,
      condition: string,
      PaymentKind,
      (() => void)[],
      pauseMs: number,
      questionCount: number,
    ]
  >([
    [
      'asks for confirmation',
      'the payment app has reported the first payment as successful',
      couponPaymentKind,
      [mockSuccess],
      0,
      1,
    ],
    [
      'asks for confirmation',
      'the payment app has reported no outcome of the first payment',
      couponPaymentKind,
      [mockUnknownOutcome],
      0,
      1,
    ],
    [
      'asks for confirmation',
      'the first payment was successful and the second one was cancelled',
      couponPaymentKind,
      [mockSuccess, mockCancellation],
      0,
      2,
    ],
    [
      'asks for confirmation',
      'the first payment has an unknown outcome and the second one was cancelled',
      couponPaymentKind,
      [mockUnknownOutcome, mockCancellation],
      0,
      2,
    ],
    [
      'opens the payment app',
      'the user has cancelled the first payment',
      depositPaymentKind,
      [mockCancellation],
      0,
      0,
    ],
    [
      'opens the payment app',
      'the first payment can no longer arrive',
      couponPaymentKind,
      [mockUnknownOutcome],
      11 * MINUTE,
      0,
    ],
  ])('%s if %s', async (_, _condition, kind, earlierOutcomes, pauseMs, questionCount) => {
    const showModal = answerQuestions(true)
    for (const mockOutcome of earlierOutcomes) {
      mockOutcome()
      await run({ ...flow, kind }, 7)
    }
    await vi.advanceTimersByTimeAsync(pauseMs)
    await run({ ...flow, kind }, 7)
    expect(showModal).toHaveBeenCalledTimes(questionCount)
    expect(requestPayment).toHaveBeenCalledTimes(earlierOutcomes.length + 1)
    // the app asks no question before a payment with another id
    await run({ ...flow, kind }, 8)
    expect(showModal).toHaveBeenCalledTimes(questionCount)
  })

  test('stops asking ten minutes after a payment without a reported outcome, even if later ones were cancelled', async () => {
    const showModal = answerQuestions(true)
    mockUnknownOutcome()
    await run(flow, 7)
    await vi.advanceTimersByTimeAsync(8 * MINUTE)
    mockCancellation()
    await run(flow, 7)
    expect(showModal).toHaveBeenCalledOnce()
    await vi.advanceTimersByTimeAsync(3 * MINUTE)
    await run(flow, 7)
    expect(showModal).toHaveBeenCalledOnce()
  })

  test('does not open the payment app if the user chooses to wait for the earlier payment', async () => {
    answerQuestions(false)
    await run(flow, 7)
    await run(flow, 7)
    expect(outcomes).toEqual(['7 paid'])
    expect(requestPayment).toHaveBeenCalledOnce()
  })

  test('asks for confirmation after an app restart if the payment app never reported back', async () => {
    vi.mocked(requestPayment).mockReturnValueOnce(new Promise(() => {}))
    void run(flow, 7)
    await vi.runAllTimersAsync()
    vi.resetModules()
    const showModal = answerQuestions(false)
    await (await import('./pay')).pay(flow, 7)
    expect(showModal).toHaveBeenCalledOnce()
  })
})

test('does not charge a deposit that was paid on another device', async () => {
  const depositFlow = { ...flow, kind: depositPaymentKind }
  isPaid.mockResolvedValueOnce(true)
  await run(depositFlow, 7)
  isPaid.mockRejectedValueOnce('timeout')
  await run(depositFlow, 8)
  expect(outcomes).toEqual(['7 settled', '8 no reply'])
  expect(requestPayment).not.toHaveBeenCalled()
})

test.each([
  ['each reply takes 20 seconds', [20_000, 20_000]],
  ['the first reply is lost', [Infinity, 0]],
])('pays a deposit while checking for an earlier payment is slow: %s', async (_, delays) => {
  for (const delay of delays)
    isPaid.mockImplementationOnce(
      () => new Promise((resolve) => delay < Infinity && setTimeout(() => resolve(false), delay)),
    )
  await run({ ...flow, kind: depositPaymentKind }, 7)
  expect(outcomes).toEqual(['7 paid'])
})

describe('creating an order before the payment', () => {
  const placeOrder = vi.fn()
  const orderFlow: PaymentFlow<object> = { ...flow, placeOrder }
  const purchase = { couponId: 1 }
  beforeEach(() => {
    let latestId = 30
    placeOrder.mockReset().mockImplementation(async () => ({ errno: 0, data: ++latestId }))
    fetchPrice.mockReset().mockResolvedValue(99)
  })

  test('reuses the order until it is paid or closed, even if the storage of the phone is full', async () => {
    answerQuestions(true)
    const { setStorageSync } = uni
    uni.setStorageSync = vi.fn(() => {
      throw new Error('QuotaExceededError')
    })
    requestPrepay.mockRejectedValueOnce('timeout')
    await run(orderFlow, purchase)
    vi.mocked(requestPayment).mockResolvedValueOnce('cancelled')
    await run(orderFlow, { ...purchase })
    requestPrepay.mockResolvedValueOnce(rejectionReply)
    await run(orderFlow, purchase)
    requestPrepay.mockResolvedValueOnce({ errno: NOTHING_LEFT_TO_PAY, data: prepayData })
    await run(orderFlow, purchase)
    expect(outcomes).toEqual(['31 no reply', '31 failed', '32 paid', '33 paid'])
    uni.setStorageSync = setStorageSync
  })

  test('asks for confirmation before a second purchase if the server has not received the first payment yet', async () => {
    const showModal = answerQuestions(false)
    await run(orderFlow, purchase)
    await run(orderFlow, purchase)
    expect(showModal).toHaveBeenCalledOnce()
    expect(requestPayment).toHaveBeenCalledOnce()
    expect(placeOrder).toHaveBeenCalledOnce()
  })

  test('reports at the next tap that the money for a failed payment has arrived after all', async () => {
    const showModal = answerQuestions(true)
    vi.mocked(requestPayment).mockResolvedValueOnce('cancelled')
    await run(orderFlow, purchase)
    requestPrepay.mockResolvedValueOnce({ errno: NOTHING_LEFT_TO_PAY, data: prepayData })
    isPaid.mockResolvedValueOnce(true)
    await run(orderFlow, purchase)
    // the user buys the same thing once more
    await run(orderFlow, purchase)
    expect(outcomes).toEqual(['31 failed', '31 settled', '32 paid'])
    expect(showModal).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: '上次的付款已到账' }))
  })

  test('reports at the next tap that the money has arrived if the user left during the check', async () => {
    const showModal = answerQuestions(true)
    vi.mocked(requestPayment).mockResolvedValueOnce(undefined)
    isPaid.mockImplementationOnce(async () => {
      leavePage()
      return true
    })
    await run(orderFlow, purchase)
    requestPrepay.mockResolvedValueOnce({ errno: NOTHING_LEFT_TO_PAY, data: prepayData })
    await run(orderFlow, purchase)
    expect(showModal).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: '上次的付款已到账' }))
    expect(requestPayment).toHaveBeenCalledOnce()
  })

  test('does not open the payment app if the server rejects the order or the order is free', async () => {
    placeOrder.mockResolvedValueOnce({ errno: 700, errmsg: '已售罄' }).mockRejectedValueOnce('timeout')
    placeOrder.mockResolvedValueOnce({ errno: 0, data: 0 })
    placeOrder.mockResolvedValueOnce({ errno: NOTHING_LEFT_TO_PAY, data: 7 })
    for (let attempt = 0; attempt < 4; attempt++) await run(orderFlow, purchase)
    expect(outcomes).toEqual(['已售罄', 'no reply', 'no reply', '7 settled'])
    expect(requestPrepay).not.toHaveBeenCalled()
  })

  test('places a new order at the next tap if the unpaid one is in the order list', async () => {
    vi.mocked(requestPayment).mockResolvedValue('cancelled')
    for (let attempt = 0; attempt < 2; attempt++) await run({ ...orderFlow, fetchAmountDue }, purchase)
    expect(outcomes).toEqual(['31 failed', '32 failed'])
  })

  test('places only one order if the user returns to the page and taps again before the reply', async () => {
    const replyFunctions: ((reply: object) => void)[] = []
    placeOrder.mockImplementation(() => new Promise((resolve) => replyFunctions.push(resolve)))
    const firstPayment = pay(orderFlow, purchase)
    await vi.advanceTimersByTimeAsync(0)
    leavePage()
    const secondPayment = pay(orderFlow, purchase)
    await vi.advanceTimersByTimeAsync(0)
    for (const send of replyFunctions) send({ errno: 0, data: 7 })
    await Promise.all([firstPayment, secondPayment])
    expect(outcomes.sort()).toEqual(['7 abandoned', '7 paid'])
    expect(placeOrder).toHaveBeenCalledOnce()
  })

  test.each([
    ['shows the payment of another device as an earlier one', 99, ['上次的付款已到账']],
    ['mentions no earlier payment for a free order', 0, []],
  ])('%s if the user taps again before the reply', async (_, price, expectedDialogs) => {
    const showModal = answerQuestions(true)
    const pricedFlow = { ...orderFlow, displayedPrice: price, fetchPrice: async () => price }
    placeOrder.mockImplementation(
      () => new Promise((resolve) => setTimeout(() => resolve({ errno: 0, data: 7 }), MINUTE)),
    )
    const firstPayment = pay(pricedFlow, purchase)
    await vi.advanceTimersByTimeAsync(0)
    leavePage()
    requestPrepay.mockResolvedValueOnce({ errno: NOTHING_LEFT_TO_PAY, data: prepayData })
    await run(pricedFlow, purchase)
    await firstPayment
    expect(outcomes).toEqual(['7 abandoned', '7 settled'])
    expect(showModal.mock.calls.map(([{ title }]) => title)).toEqual(expectedDialogs)
  })

  test('places a new order if the user has signed out during the request and signed in again', async () => {
    placeOrder.mockReturnValueOnce(new Promise(() => {}))
    void run(orderFlow, purchase)
    await vi.runAllTimersAsync()
    session.start({ userInfo: { userId }, token: 'new token' })
    void run(orderFlow, purchase)
    await vi.runAllTimersAsync()
    expect(outcomes).toEqual(['31 paid'])
  })

  const fetchPrice = vi.fn<() => Promise<number | undefined>>()
  const pricedFlow = { ...orderFlow, fetchPrice }

  test.each([
    ['the price has changed', async () => 100, '价格已变化，请确认'],
    ['the product is no longer available', async () => undefined, '已售出或下架'],
    [
      'the server rejects the request for the current price',
      () => Promise.reject({ errno: 700, reason: '系统维护' }),
      '系统维护',
    ],
    ['the request for the current price gets no reply', failWithoutReply, 'no reply'],
  ])('places no order if %s', async (_, loadPrice, outcome) => {
    fetchPrice.mockImplementationOnce(loadPrice)
    await run(pricedFlow, purchase)
    expect(outcomes).toEqual([outcome])
    expect(placeOrder).not.toHaveBeenCalled()
  })

  test('keeps the order if the price cannot be checked, and charges it after a successful check', async () => {
    fetchPrice.mockResolvedValueOnce(99).mockRejectedValueOnce('timeout')
    await run(pricedFlow, purchase)
    expect(requestPayment).not.toHaveBeenCalled()
    await run(pricedFlow, purchase)
    expect(outcomes).toEqual(['31 no reply', '31 paid'])
  })

  test('discards the order if the price rises while the order is placed', async () => {
    fetchPrice.mockResolvedValueOnce(99).mockResolvedValueOnce(120)
    await run(pricedFlow, purchase)
    expect(requestPayment).not.toHaveBeenCalled()
    await run(pricedFlow, purchase)
    expect(outcomes).toEqual(['价格已变化，请确认', '32 paid'])
  })

  describe('earlier payment at another price with an unknown outcome', () => {
    const payNewPrice = () => run({ ...pricedFlow, displayedPrice: 120 }, purchase)
    beforeEach(async () => {
      vi.mocked(requestPayment).mockResolvedValueOnce(undefined)
      await run(pricedFlow, purchase)
      fetchPrice.mockResolvedValue(120)
    })

    test('asks for confirmation before the user pays a new order', async () => {
      answerQuestions(false)
      await payNewPrice()
      expect(requestPayment).toHaveBeenCalledOnce()
      answerQuestions(true)
      await payNewPrice()
      expect(outcomes).toEqual(['31 failed', '32 paid'])
    })

    test('places no new order while the server does not say whether the earlier one is paid', async () => {
      isPaid.mockRejectedValueOnce('timeout')
      await payNewPrice()
      expect(outcomes).toEqual(['31 failed', 'no reply'])
      expect(placeOrder).toHaveBeenCalledOnce()
    })

    test('places no new order if the money for the earlier order has arrived', async () => {
      answerQuestions(true)
      isPaid.mockResolvedValueOnce(true)
      await payNewPrice()
      expect(outcomes).toEqual(['31 failed', '31 settled'])
      expect(placeOrder).toHaveBeenCalledOnce()
    })
  })

  test.each<[string, () => Promise<number>, string]>([
    ['charges the order if the amount due equals the displayed price', async () => 99, '31 paid'],
    [
      'does not charge the order if the amount due differs from the displayed price',
      async () => 120,
      '31 价格已变化，请确认',
    ],
    [
      'does not charge the order if the request for the amount due gets no reply',
      failWithoutReply,
      '31 no reply',
    ],
    [
      'does not charge the order if the server rejects the request for the amount due',
      () => Promise.reject({ errno: 700, reason: '订单不存在' }),
      '31 订单不存在',
    ],
  ])('%s', async (_, loadAmount, outcome) => {
    fetchAmountDue.mockImplementation(loadAmount)
    await run({ ...pricedFlow, fetchAmountDue }, purchase)
    expect(outcomes).toEqual([outcome])
  })
})

test('does not charge a deposit if its price changes during the prepay request', async () => {
  let price = 99
  requestPrepay.mockImplementation(async () => {
    // the price changes a moment later, so that only a price request after the prepay request returns the new price
    await Promise.resolve()
    price = 120
    return prepayReply
  })
  await run({ ...flow, kind: depositPaymentKind, fetchPrice: async () => price }, 7)
  expect(outcomes).toEqual(['7 价格已变化，请确认'])
})

describe('leaving the page during a payment', () => {
  const placeOrder = async () => ({ errno: 0, data: 7 })
  const leaveDuring = async <Result>(result: Result) => {
    leavePage()
    return result
  }

  test('places no order and shows no message if the user leaves before the price has loaded', async () => {
    const placeOrderMock = vi.fn(placeOrder)
    await run({ ...flow, placeOrder: placeOrderMock, fetchPrice: () => leaveDuring(OFFER_CHANGED) }, 5)
    expect(placeOrderMock).not.toHaveBeenCalled()
    expect(outcomes).toEqual([])
  })

  test('does not open the payment app for an order that was just placed', async () => {
    requestPrepay.mockImplementationOnce(() => leaveDuring(prepayReply))
    await run({ ...flow, placeOrder }, 5)
    expect(outcomes).toEqual(['7 abandoned'])
    expect(requestPayment).not.toHaveBeenCalled()
  })

  test('tells the user only at the next tap that an earlier order has been paid', async () => {
    const showModal = answerQuestions(true)
    vi.mocked(requestPayment).mockResolvedValueOnce('cancelled')
    await run({ ...flow, placeOrder }, 5)
    const paidReply = { errno: NOTHING_LEFT_TO_PAY, data: prepayData }
    requestPrepay.mockImplementationOnce(() => leaveDuring(paidReply)).mockResolvedValueOnce(paidReply)
    await run({ ...flow, placeOrder }, 5)
    expect(showModal).not.toHaveBeenCalled()
    await run({ ...flow, placeOrder }, 5)
    expect(showModal).toHaveBeenCalledOnce()
    expect(outcomes).toEqual(['7 failed', '7 settled'])
  })

  test('does not show an order as unpaid that was paid on another page in the meantime', async () => {
    requestPrepay.mockImplementationOnce(async () => {
      leavePage()
      await pay(flow, 7)
      return prepayReply
    })
    await run({ ...flow, placeOrder }, 5)
    expect(outcomes).toEqual(['7 paid'])
  })
})

test.each([
  ['a successful payment', 'paid'],
  ['a payment without a reported outcome', undefined],
] as const)(
  'hides %s from another user who has signed in on the phone during the payment',
  async (_, report) => {
    vi.mocked(requestPayment).mockImplementationOnce(async () => {
      signIn(userId + 1)
      return report
    })
    const showModal = answerQuestions(false)
    await run(flow, 7)
    await run(flow, 7)
    expect(outcomes).toEqual(['7 paid'])
    expect(showModal).not.toHaveBeenCalled()
    // the record of the first user's payment survives the sign-out
    session.clear()
    signIn(userId)
    await run(flow, 7)
    expect(showModal).toHaveBeenCalledOnce()
  },
)

test('acceptTap ignores further taps with the same key for 5 seconds after an accepted tap', () => {
  vi.setSystemTime(1e12)
  const areAccepted = [0, 3000, 1999, 1, 0].map((pauseMs) => {
    vi.advanceTimersByTime(pauseMs)
    return acceptTap('a')
  })
  expect(areAccepted).toEqual([true, false, false, true, false])
  expect(acceptTap('b')).toBe(true)
  vi.setSystemTime(1e12 - 3_600_000)
  expect(acceptTap('a')).toBe(true)
})
