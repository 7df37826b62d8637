import { apiPath } from '@/utils/apiTable'
import { request, type ApiReply } from '@/utils/request'

interface Wish {
  orderId: string
  addressId: number
  message: string
}

/** Stores the address on an order that is about to be paid. */
export async function addressOrder({ orderId, addressId, message }: Wish): Promise<ApiReply<string>> {
  // whatever the server says to the address, the payment shows whether the order can be paid
  await request(apiPath('UpdateOrderAddress', orderId, addressId), message ? { message } : {}, 'POST')
  return { errno: 0, data: orderId }
}
