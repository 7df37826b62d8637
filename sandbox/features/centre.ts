import type { OrderCounts } from '@/domain/centre/records'
import { page, refuse, serve, signedIn, whole } from '../core/endpoints'
import { DAY, held, HOUR, nextId, now, timeText } from '../core/world'
import { allGoods, goods, goodsById, goodsCard, yuan } from './goods'
import { collected, detailParts } from './goodsDetail'
import { currentActivity } from './invitations'
import { ordersIn } from './myOrders'
import { resaleBalance } from './resaleBalance'

export interface Footprint {
  id: number
  goodsId: number
  addTime: number
}

/** The first user has looked around for some days. */
const seenBefore = (): Footprint[] =>
  goods.value
    .filter(({ saleType }, place) => saleType <= 1 && place % 11 === 4)
    .slice(0, 14)
    .map(({ id }, place) => ({ id: nextId(), goodsId: id, addTime: now() - (place + 1) * 7 * HOUR }))

/** Goods that each user has looked at, the last one first, by user id. */
export const footprints = held(() => new Map([[1, seenBefore()]]))

detailParts.push(({ id: goodsId }, { user }) => {
  if (!user) return
  const others = (footprints.value.get(user.id) ?? []).filter((one) => one.goodsId !== goodsId)
  footprints.value.set(user.id, [{ id: nextId(), goodsId, addTime: now() }, ...others])
})

const joinedLots = (userId: number) =>
  allGoods().filter(({ lot }) => lot?.bids.some((bid) => bid.userId === userId))

serve({
  'user/index': signedIn(({ user, origin }) => {
    const { id, validateLevel, couponUser = false } = user
    return {
      validateLevel,
      couponUser,
      couponSpecial: couponUser,
      balance: yuan(resaleBalance(id)),
      auctionCount: joinedLots(id).length,
      collectCount: collected.value.get(id)?.length ?? 0,
      footprintTotal: footprints.value.get(id)?.length ?? 0,
      newActivity: currentActivity(origin),
    }
  }),

  'collect/list': signedIn(({ input, user, origin }) => {
    const mine = collected.value.get(user.id) ?? []
    const { rows, totalPages } = page(mine, input)
    const collectList = rows.map(({ valueId, addTime }) => ({
      ...goodsCard(goodsById(valueId)!, origin),
      id: valueId,
      valueId,
      addTime: timeText(addTime),
    }))
    return { collectList, totalPages }
  }),

  'footprint/list': signedIn(({ input, user, origin }) => {
    const mine = footprints.value.get(user.id)?.filter(({ addTime }) => addTime > now() - 7 * DAY) ?? []
    const { rows, totalPages } = page(mine, input)
    const footprintList = rows.map(({ id, goodsId, addTime }) => ({
      ...goodsCard(goodsById(goodsId)!, origin),
      id,
      goodsId,
      addTime: timeText(addTime),
    }))
    return { footprintList, totalPages }
  }),
  'footprint/delete': signedIn(({ input, user }) => {
    const mine = footprints.value.get(user.id) ?? []
    const others = mine.filter(({ id }) => id !== Number(input.id))
    if (others.length === mine.length) return refuse(700, '足迹不存在')
    footprints.value.set(user.id, others)
  }),

  'order/orderListNumber'({ user }) {
    if (!user) return refuse(501, '请登录')
    const [PendingPayment, PendingSend, PendingReceiving, PendingAppraise] = [1, 2, 3, 4].map(
      (tab) => ordersIn(user.id, tab).length,
    )
    return whole({ PendingPayment, PendingSend, PendingReceiving, PendingAppraise } satisfies OrderCounts)
  },
})
