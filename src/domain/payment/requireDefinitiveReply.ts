import { withTimeout } from '@/utils/timeouts'
import { isDefinitiveReply, type ApiReply } from '@/utils/request'

/** Waits for the reply to a request about a payment. Rejects after a timeout, a server error or an expired session. */
export async function requireDefinitiveReply<Data>(
  pendingReply: Promise<ApiReply<Data>>,
): Promise<ApiReply<Data>> {
  const reply = await withTimeout(pendingReply)
  return isDefinitiveReply(reply) ? reply : Promise.reject(reply)
}
