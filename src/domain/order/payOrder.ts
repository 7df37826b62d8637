import { onThisPage } from '@/app/onThisPage'
import { pay, type PayWay } from '@/domain/payment/pay'
import { apiPath } from '@/utils/apiTable'
import { kdqLoadHide } from '@/utils/feedback'
import { request } from '@/utils/request'

interface Payment {
  orderId: string
  addressId: number
  message: string
  way: PayWay
}

interface Paid {
  isPaid: boolean
  /** There was nothing left to pay. */
  isSettledBefore: boolean
}

/**
 * Stores the address on an order and pays it. Without an answer nothing has been paid, and there is
 * no outcome; neither is there one for a user who has gone on to another page.
 */
export async function payOrder({ orderId, addressId, message, way }: Payment): Promise<Paid | undefined> {
  const isHere = onThisPage()
  let isOpened = false
  function prepared() {
    kdqLoadHide()
    return (isOpened = isHere())
  }
  try {
    // whatever the server says to the address, the payment shows whether the order can be paid
    await request(apiPath('UpdateOrderAddress', orderId, addressId), message ? { message } : {}, 'POST')
    const result = await pay({ orderId }, { way, prepared })
    const isUnanswered = result.outcome === 'refused' && result.errno === undefined
    if (isUnanswered || !isHere()) return undefined
    const isPaid = result.outcome === 'paid'
    return { isPaid, isSettledBefore: isPaid && !isOpened }
  } catch {
    return undefined
  } finally {
    if (!isOpened) kdqLoadHide()
  }
}
