import { expect, test, vi } from 'vitest'
import { saveAttempt } from '@/domain/payment/attempts'
import { loadPayableOrder, orderPaymentKind, PARTLY_PAID } from './orderPayment'
import { OrderStatus } from './records'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))

const unpaid = { status: OrderStatus.unpaid, handleOption: { pay: true } }
const paid = { status: OrderStatus.paid, handleOption: {} }
const shipped = { status: OrderStatus.shipped, handleOption: {} }
const cancelled = { status: 102, orderStatusText: '已取消', handleOption: {} }

test.each([
  ['returns the total of several unpaid orders', [unpaid, unpaid], 30],
  ['returns the total of paid orders, even if one has been shipped', [paid, shipped], 30],
  ['rejects if only one of the orders is paid', [paid, unpaid], PARTLY_PAID],
  ['rejects if one of the unpaid orders is cancelled', [unpaid, cancelled], PARTLY_PAID],
])('loadPayableOrder %s', async (_, orders, expectedResult) => {
  uni.request = vi.fn(({ data, success }) => {
    const orderInfo = { ...orders[data.orderId - 1], actualPrice: data.orderId * 10 }
    success({ statusCode: 200, data: { errno: 0, data: { orderInfo } } })
  }) as never
  saveAttempt(orderPaymentKind, 7, { orderIds: [1, 2] })
  const result = await loadPayableOrder({ orderId: 7 }).then(
    ({ orderInfo }) => orderInfo.actualPrice,
    ({ errno }) => errno,
  )
  expect(result).toBe(expectedResult)
})
