import { inTime } from '@/utils/patience'
import { isVerdict, type Envelope } from '@/utils/request'

/** The reply to a request about a payment. Rejects if there is none in time, or only a server or sign-in error. */
export async function verdictOf<Data>(call: Promise<Envelope<Data>>): Promise<Envelope<Data>> {
  const reply = await inTime(call)
  return isVerdict(reply) ? reply : Promise.reject(reply)
}
