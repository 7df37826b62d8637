import { inTime } from '@/utils/patience'
import { isVerdict, type Envelope } from '@/utils/request'

/** The platform's word on a payment. Rejects as long as it says nothing about it. */
export async function verdictOf<Data>(question: Promise<Envelope<Data>>): Promise<Envelope<Data>> {
  const reply = await inTime(question)
  return isVerdict(reply) ? reply : Promise.reject(reply)
}
