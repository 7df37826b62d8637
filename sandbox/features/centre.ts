import type { OrderCounts } from '@/domain/centre/records'
import { paginate, reject, defineEndpoints, requireUser, customReply } from '../core/endpoints'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { allProducts, products, findProduct, toProductSummary, yuan } from './products'
import { collected, detailParts } from './productDetails'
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
  products.value
    .filter(({ saleType }, place) => saleType <= 1 && place % 11 === 4)
    .slice(0, 14)
    .map(({ id }, place) => ({ id: nextId(), goodsId: id, addTime: now() - (place + 1) * 7 * HOUR }))

/** Goods that each user has looked at, the last one first, by user id. */
export const footprints = createState(() => new Map([[1, seenBefore()]]))

detailParts.push(({ id: goodsId }, { user }) => {
  if (!user) return
  const others = (footprints.value.get(user.id) ?? []).filter((one) => one.goodsId !== goodsId)
  footprints.value.set(user.id, [{ id: nextId(), goodsId, addTime: now() }, ...others])
})

const joinedLots = (userId: number) =>
  allProducts().filter(({ lot }) => lot?.bids.some((bid) => bid.userId === userId))

defineEndpoints({
  'user/index': requireUser(({ user, origin }) => {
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

  'collect/list': requireUser(({ input, user, origin }) => {
    const mine = collected.value.get(user.id) ?? []
    const { rows, totalPages } = paginate(mine, input)
    const collectList = rows.map(({ valueId, addTime }) => ({
      ...toProductSummary(findProduct(valueId)!, origin),
      id: valueId,
      valueId,
      addTime: formatServerTime(addTime),
    }))
    return { collectList, totalPages }
  }),

  'footprint/list': requireUser(({ input, user, origin }) => {
    const mine = footprints.value.get(user.id)?.filter(({ addTime }) => addTime > now() - 7 * DAY) ?? []
    const { rows, totalPages } = paginate(mine, input)
    const footprintList = rows.map(({ id, goodsId, addTime }) => ({
      ...toProductSummary(findProduct(goodsId)!, origin),
      id,
      goodsId,
      addTime: formatServerTime(addTime),
    }))
    return { footprintList, totalPages }
  }),
  'footprint/delete': requireUser(({ input, user }) => {
    const mine = footprints.value.get(user.id) ?? []
    const others = mine.filter(({ id }) => id !== Number(input.id))
    if (others.length === mine.length) return reject(700, '足迹不存在')
    footprints.value.set(user.id, others)
  }),

  'order/orderListNumber'({ user }) {
    if (!user) return reject(501, '请登录')
    const [PendingPayment, PendingSend, PendingReceiving, PendingAppraise] = [1, 2, 3, 4].map(
      (tab) => ordersIn(user.id, tab).length,
    )
    return customReply({
      PendingPayment,
      PendingSend,
      PendingReceiving,
      PendingAppraise,
    } satisfies OrderCounts)
  },
})
