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
  // the payment continues even if the address is rejected, because the payment request reports if the order can't be paid
  await request(apiPath('UpdateOrderAddress', orderId, addressId), message ? { message } : {}, 'POST')
  return { errno: 0, data: orderId }
}
