import { timeLeft } from '@/domain/order/face'
import { DigitalTab, loadDigital } from '@/domain/order/lists'
import { inLanguage } from '@/app/language'
import { apiTable } from '@/utils/apiTable'
import { ask } from '@/utils/feedback'
import { toCents } from '@/utils/money'
import { inTime, whenever } from '@/utils/patience'
import { request, type Envelope } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import type { PayRecord } from './deal'

export type DigitalWish = Omit<PayRecord, 'goodsPrice'> & {
  /** What the buyer sees and pays. */
  goodsPrice: number | string
  couponId: number[]
}

/** The buyer's order of a piece that still waits for its money. */
async function waitingOrder(goodsId: number) {
  const { rows } = await loadDigital({ tab: DigitalTab.unpaid }, 1)
  return rows.find((row) => row.goodsId === goodsId && timeLeft(row.order!, serverNow()))?.order
}

/** Orders a digital piece. One that is ordered and not paid yet is taken up again, never ordered a second time. */
export async function placeDigital(wish: DigitalWish): Promise<Envelope<number>> {
  const waiting = await inTime(waitingOrder(wish.goodsId)).catch(() => Promise.reject('nothing was sent'))
  if (waiting) {
    const { id, actualPrice } = waiting
    const isSame = actualPrice === toCents(wish.goodsPrice)
    if (isSame || (await isTakenUp(actualPrice))) return { errno: 0, data: id }
    const cancelled = await request(apiTable.OrderCancel, { orderId: id, cancelReason: '其他' }, 'POST')
    if (cancelled.errno !== 0) return { ...cancelled, data: 0 }
  }
  const answer = whenever(request(apiTable.submitDigitalTrading, { ...wish }, 'POST'))
  return inTime(answer.then(({ data, ...reply }) => ({ ...reply, data: reply.errno ? 0 : data.orderId })))
}

const isTakenUp = (price: number) =>
  ask(
    inLanguage('待付款订单', 'Unpaid order'),
    inLanguage(
      `您已订购该藏品，订单应付￥${price}。继续付款，还是按现在的价格重新下单？`,
      `You have ordered this piece already, for ￥${price}. Pay for that order, or order anew at the present price?`,
    ),
    { confirmText: inLanguage('继续付款', 'Pay'), cancelText: inLanguage('重新下单', 'Anew') },
  )
