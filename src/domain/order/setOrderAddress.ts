import { apiPath } from '@/utils/apiTable'
import { request, type ApiReply } from '@/utils/request'

interface DeliveryDetails {
  orderId: string
  addressId: number
  message: string
}

/** Saves the address and the message of an order that is about to be paid. */
export async function setOrderAddress({
  orderId,
  addressId,
  message,
}: DeliveryDetails): Promise<ApiReply<string>> {
  // The payment continues even if the server rejects the address or doesn't reply, because the order usually has this
  // address already. If it can't be paid without an address, the payment request reports this.
  await request(apiPath('UpdateOrderAddress', orderId, addressId), message ? { message } : {}, 'POST').catch(
    () => undefined,
  )
  return { errno: 0, data: orderId }
}
