import { DepositStatus, type DepositRow } from '@/domain/deposit/records'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { now, formatServerTime } from '../core/state'
import { deposits, isHeld, type Deposit } from './deposits'
import { allProducts, artUrl, currentPrice, findProduct, yuan } from './products'
import { orders, OrderType } from './order'
import { auctionById } from './auctions'

/** A deposit is in one of them: held, deducted, or returned. */
const isIn: Record<number, (deposit: Deposit) => boolean> = {
  1: isHeld,
  2: ({ deductTime }) => !!deductTime,
  3: ({ refundTime, deductTime }) => !!refundTime && !deductTime,
}

const textOrNull = (time?: number) => (time ? formatServerTime(time) : null)

const wonOrder = (userId: number, goodsIds: number[]) =>
  orders.value.find(
    (order) =>
      order.userId === userId &&
      order.orderType === OrderType.auction &&
      goodsIds.includes(order.goods[0].goodsId),
  )

function depositRow(deposit: Deposit, origin: string): DepositRow {
  const { id, userId, goodsId, sceneId, amount, payTime, refundTime, deductTime } = deposit
  const one = findProduct(goodsId)
  const scene = auctionById(sceneId)
  const endTime = scene?.endTime ?? one?.lot?.endTime ?? 0
  const won = wonOrder(userId, scene?.goodsIds ?? [goodsId!])
  return {
    id,
    takeName: scene?.name ?? null,
    auctionUrl: scene ? artUrl(origin, `scene-${scene.art}`) : null,
    takeEndTime: scene ? formatServerTime(endTime) : null,
    // only who has won can lose it
    hasTakeOrder: !!scene && (!!won || !!deductTime),
    name: one?.name ?? null,
    picUrl: one ? artUrl(origin, one.work.art) : null,
    bidUserId: (endTime <= now() && one?.lot?.bids[0]?.userId) || null,
    orderTime: one && won ? formatServerTime(won.addTime) : null,
    deposit: yuan(amount),
    payTime: formatServerTime(payTime),
    refundStatus: refundTime ? DepositStatus.returned : DepositStatus.held,
    refundTime: textOrNull(refundTime),
    deductTime: textOrNull(deductTime),
    failTime: null,
    endTime: formatServerTime(endTime),
  }
}

const depositsOf = (userId: number) => deposits.value.filter((deposit) => deposit.userId === userId)

defineEndpoints({
  'deposit/list': requireUser(({ input: { status }, user, origin }) => {
    const isShown = Number(status) ? (isIn[Number(status)] ?? (() => false)) : () => true
    return depositsOf(user.id)
      .filter(isShown)
      .map((deposit) => depositRow(deposit, origin))
  }),
  'deposit/detail': requireUser(({ input: { depositId }, user, origin }) => {
    const deposit = depositsOf(user.id).find(({ id }) => id === Number(depositId))
    return deposit ? { depositDVO: depositRow(deposit, origin) } : reject(404, '保证金记录不存在')
  }),
  'auction/getMyJoinedAuction': requireUser(({ user, origin }) =>
    allProducts()
      .filter(({ lot }) => lot?.bids.some(({ userId }) => userId === user.id))
      .map((one) => ({
        id: one.id,
        picUrl: artUrl(origin, one.work.art),
        name: one.name,
        top: one.lot!.bids[0].userId === user.id,
        bidPrice: yuan(currentPrice(one)),
        tradingPlatform: one.mall,
      })),
  ),
})
