import { withTimeout } from '@/utils/timeouts'
import { isDefinitiveReply, type ApiReply } from '@/utils/request'

/** The platform's word on a payment. Rejects as long as it says nothing about it. */
export async function verdictOf<Data>(question: Promise<ApiReply<Data>>): Promise<ApiReply<Data>> {
  const reply = await withTimeout(question)
  return isDefinitiveReply(reply) ? reply : Promise.reject(reply)
}
