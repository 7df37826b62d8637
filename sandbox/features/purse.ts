import { DepositStatus, type DepositRow } from '@/domain/deposit/records'
import { refuse, serve, signedIn } from '../core/endpoints'
import { now, timeText } from '../core/world'
import { deposits, isHeld, type Deposit } from './deposits'
import { allGoods, artUrl, currentPrice, goodsById, yuan } from './goods'
import { orders, OrderType } from './order'
import { sceneById } from './scenes'

/** A deposit is in one of them: held, deducted, or returned. */
const isIn: Record<number, (deposit: Deposit) => boolean> = {
  1: isHeld,
  2: ({ deductTime }) => !!deductTime,
  3: ({ refundTime, deductTime }) => !!refundTime && !deductTime,
}

const textOrNull = (time?: number) => (time ? timeText(time) : null)

const wonOrder = (userId: number, goodsIds: number[]) =>
  orders.value.find(
    (order) =>
      order.userId === userId &&
      order.orderType === OrderType.auction &&
      goodsIds.includes(order.goods[0].goodsId),
  )

function depositRow(deposit: Deposit, origin: string): DepositRow {
  const { id, userId, goodsId, sceneId, amount, payTime, refundTime, deductTime } = deposit
  const one = goodsById(goodsId)
  const scene = sceneById(sceneId)
  const endTime = scene?.endTime ?? one?.lot?.endTime ?? 0
  const won = wonOrder(userId, scene?.goodsIds ?? [goodsId!])
  return {
    id,
    takeName: scene?.name ?? null,
    auctionUrl: scene ? artUrl(origin, `scene-${scene.art}`) : null,
    takeEndTime: scene ? timeText(endTime) : null,
    // only who has won can lose it
    hasTakeOrder: !!scene && (!!won || !!deductTime),
    name: one?.name ?? null,
    picUrl: one ? artUrl(origin, one.work.art) : null,
    bidUserId: (endTime <= now() && one?.lot?.bids[0]?.userId) || null,
    orderTime: one && won ? timeText(won.addTime) : null,
    deposit: yuan(amount),
    payTime: timeText(payTime),
    refundStatus: refundTime ? DepositStatus.returned : DepositStatus.held,
    refundTime: textOrNull(refundTime),
    deductTime: textOrNull(deductTime),
    failTime: null,
    endTime: timeText(endTime),
  }
}

const depositsOf = (userId: number) => deposits.value.filter((deposit) => deposit.userId === userId)

serve({
  'deposit/list': signedIn(({ input: { status }, user, origin }) => {
    const isShown = Number(status) ? (isIn[Number(status)] ?? (() => false)) : () => true
    return depositsOf(user.id)
      .filter(isShown)
      .map((deposit) => depositRow(deposit, origin))
  }),
  'deposit/detail': signedIn(({ input: { depositId }, user, origin }) => {
    const deposit = depositsOf(user.id).find(({ id }) => id === Number(depositId))
    return deposit ? { depositDVO: depositRow(deposit, origin) } : refuse(404, '保证金记录不存在')
  }),
  'auction/getMyJoinedAuction': signedIn(({ user, origin }) =>
    allGoods()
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
