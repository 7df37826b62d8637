import type { OrderCounts } from '@/domain/userCenter/records'
import {
  REJECTED,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  createCustomReply,
} from '../core/endpoints'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { listAllProducts, products, findProduct, toProductSummary, toYuan } from './products'
import { favoritesByUserId, detailExtensions } from './productDetails'
import { findActivityBanner } from './invitations'
import { findOrdersInTab } from './myOrders'
import { calculateResaleBalance } from './resaleBalance'

/** A product that a user has viewed. */
export interface Footprint {
  id: number
  goodsId: number
  addTime: number
}

const createDemoFootprints = (): Footprint[] =>
  products.value
    .filter(({ saleType }, index) => saleType <= 1 && index % 11 === 4)
    .slice(0, 14)
    .map(({ id }, index) => ({ id: nextId(), goodsId: id, addTime: now() - (index + 1) * 7 * HOUR }))

/** Recently viewed products by user id, the latest first. */
export const footprintsByUserId = createState(() => new Map([[1, createDemoFootprints()]]))

detailExtensions.push(({ id: goodsId }, { user }) => {
  if (!user) return
  const ownFootprints = footprintsByUserId.value.get(user.id) ?? []
  // keeps the id, so that the user can open a product from the browsing history, return and then delete it
  const { id } = ownFootprints.find((footprint) => footprint.goodsId === goodsId) ?? { id: nextId() }
  const otherFootprints = ownFootprints.filter((footprint) => footprint.id !== id)
  footprintsByUserId.value.set(user.id, [{ id, goodsId, addTime: now() }, ...otherFootprints])
})

const findJoinedLots = (userId: number) =>
  listAllProducts().filter(({ lot }) => lot?.bids.some((bid) => bid.userId === userId))

defineEndpoints({
  'user/index': requireUser(({ user, origin }) => {
    const { id, validateLevel, couponUser = false } = user
    return {
      validateLevel,
      couponUser,
      couponSpecial: couponUser,
      balance: toYuan(calculateResaleBalance(id)),
      auctionCount: findJoinedLots(id).length,
      collectCount: favoritesByUserId.value.get(id)?.length ?? 0,
      footprintTotal: footprintsByUserId.value.get(id)?.length ?? 0,
      newActivity: findActivityBanner(origin),
    }
  }),

  'collect/list': requireUser(({ input, user, origin }) => {
    const ownFavorites = favoritesByUserId.value.get(user.id) ?? []
    const { rows, totalPages } = paginate(ownFavorites, input)
    const collectList = rows.map(({ valueId, addTime }) => ({
      ...toProductSummary(findProduct(valueId)!, origin),
      id: valueId,
      valueId,
      addTime: formatServerTime(addTime),
    }))
    return { collectList, totalPages }
  }),

  'footprint/list': requireUser(({ input, user, origin }) => {
    const ownFootprints =
      footprintsByUserId.value.get(user.id)?.filter(({ addTime }) => addTime > now() - 7 * DAY) ?? []
    const { rows, totalPages } = paginate(ownFootprints, input)
    const footprintList = rows.map(({ id, goodsId, addTime }) => ({
      ...toProductSummary(findProduct(goodsId)!, origin),
      id,
      goodsId,
      addTime: formatServerTime(addTime),
    }))
    return { footprintList, totalPages }
  }),
  'footprint/delete': requireUser(({ input, user }) => {
    const ownFootprints = footprintsByUserId.value.get(user.id) ?? []
    const otherFootprints = ownFootprints.filter(({ id }) => id !== Number(input.id))
    if (otherFootprints.length === ownFootprints.length) return reject(REJECTED, '足迹不存在')
    footprintsByUserId.value.set(user.id, otherFootprints)
  }),

  'order/orderListNumber'({ user }) {
    if (!user) return reject(501, '请登录')
    const [PendingPayment, PendingSend, PendingReceiving, PendingAppraise] = [1, 2, 3, 4].map(
      (tab) => findOrdersInTab(user.id, tab).length,
    )
    return createCustomReply({
      PendingPayment,
      PendingSend,
      PendingReceiving,
      PendingAppraise,
    } satisfies OrderCounts)
  },
})
