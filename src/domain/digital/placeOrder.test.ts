import { expect, test, vi } from 'vitest'
import { OrderStatus } from '@/domain/order/records'
import { orderPaymentKind } from '@/domain/order/orderPayment'
import { saveAttempt } from '@/domain/payment/attempts'
import { NOTHING_LEFT_TO_PAY } from '@/domain/payment/kinds'
import { apiTable } from '@/utils/apiTable'
import { placeCollectibleOrder, type CollectibleOrder } from './placeOrder'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))

test('a collectible can be ordered once, but not paid twice, while the order list keeps failing', async () => {
  const ORDER_ID = 7
  const paidOrder = { id: ORDER_ID, status: OrderStatus.paid, handleOption: {}, actualPrice: 99 }
  const replies: Record<string, object> = {
    [apiTable.OrderList]: { errno: 700 },
    [apiTable.submitDigitalTrading]: { errno: 0, data: { orderId: ORDER_ID } },
    [apiTable.OrderDetail]: { errno: 0, data: { orderInfo: paidOrder } },
  }
  uni.request = vi.fn(({ url, success }) => success({ statusCode: 200, data: replies[url] })) as never
  const order = { goodsId: 1, goodsPrice: 99, couponId: [] as number[] } as CollectibleOrder
  const placeOrder = () => placeCollectibleOrder(order, { source: '松', password: '1' })

  expect(await placeOrder()).toMatchObject({ errno: 0, data: ORDER_ID })
  // the user pays, but closes the app before it learns the outcome
  saveAttempt(orderPaymentKind, ORDER_ID, { openedAt: Date.now() })
  expect(await placeOrder()).toMatchObject({ errno: NOTHING_LEFT_TO_PAY, data: ORDER_ID })
})
