import { inLanguage } from '@/app/language'
import type { Envelope } from '@/utils/request'
import { CHANGED } from './calls'

/**
 * Orders at the price that the buyer has seen, and at no other: an order takes whatever is asked by then. `now`
 * resolves with nothing for what is not on sale any more, and rejects while nobody can say.
 */
export async function atPrice<Reply extends Envelope<number>>(
  seen: number,
  now: () => Promise<number | undefined>,
  order: () => Promise<Reply>,
): Promise<Reply | Envelope<number>> {
  const price = await now()
  if (price === seen) return order()
  const errmsg =
    price === undefined
      ? inLanguage('已售出或下架', 'it is sold or taken down')
      : inLanguage('价格已变化，请确认', 'the price has changed')
  return { errno: CHANGED, errmsg, data: 0 }
}
