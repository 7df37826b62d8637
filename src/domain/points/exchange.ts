import { loadOrders } from '@/domain/order/lists'
import { OrderType, type OrderRow } from '@/domain/order/records'
import { apiTable } from '@/utils/apiTable'
import { inTime, whenever } from '@/utils/patience'
import { pollUntil } from '@/utils/poll'
import { request, type Envelope } from '@/utils/request'
import { session } from '@/utils/session'

export interface ExchangeWish {
  goodsId: number
  productId: number
  number: number
  addressId: number
  message: string
  /** For one piece. */
  points: number
  /** Yuan for all of them. */
  money: number
}

interface Attempt {
  /** Exchanges of the same goods from before. */
  earlier: ReadonlySet<number>
  /** Its call may still arrive. */
  isOnItsWay: boolean
}

/** Exchanges of which nobody knows what became of them. They outlive the page: whoever comes back must not pay twice. */
const open = new Map<string, Attempt>()

const keyOf = (goodsId: number) => `${session.user.userId} ${goodsId}`

async function exchangesOf(goodsId: number): Promise<OrderRow[]> {
  const { rows } = await inTime(loadOrders({ showType: 0 }, 1))
  return rows.filter(
    ({ orderType, goodsList }) =>
      orderType === OrderType.points && goodsList.some((line) => line.goodsId === goodsId),
  )
}

/**
 * What became of the last exchange of a goods: its order; 'none' when there is none and none can come any more;
 * nothing while it may still arrive. Rejects when the server can't be asked.
 */
async function fateOf(goodsId: number): Promise<OrderRow | 'none' | undefined> {
  const attempt = open.get(keyOf(goodsId))
  if (!attempt) return 'none'
  const { isOnItsWay } = attempt
  const order = (await exchangesOf(goodsId)).find(({ id }) => !attempt.earlier.has(id))
  return order ?? (isOnItsWay ? undefined : 'none')
}

/** Asks until that is known, or nobody waits any more. */
export async function followExchange(goodsId: number, goesOn: () => boolean) {
  const fate = await pollUntil(() => fateOf(goodsId), Boolean, { every: 1500, patience: 90_000, goesOn })
  if (fate) open.delete(keyOf(goodsId))
  return fate
}

/** Takes the points once: an exchange without an answer is looked for before another one is sent. */
export async function exchange(wish: ExchangeWish): Promise<Envelope<number>> {
  const { goodsId } = wish
  const fate = await fateOf(goodsId)
  if (!fate) throw 'not known yet'
  open.delete(keyOf(goodsId))
  if (fate !== 'none') return { errno: 0, data: fate.id }

  const earlier = new Set((await exchangesOf(goodsId)).map(({ id }) => id))
  const attempt: Attempt = { earlier, isOnItsWay: true }
  open.set(keyOf(goodsId), attempt)
  const call = whenever(request(apiTable.pointsExchange, { ...wish }, 'POST'))
  const end = () => void (attempt.isOnItsWay = false)
  call.then(end, end)
  const reply = await inTime(call).catch(() => Promise.reject('no answer'))
  open.delete(keyOf(goodsId))
  return reply
}
