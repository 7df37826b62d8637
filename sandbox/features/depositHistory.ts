import { DepositStatus, type DepositRow } from '@/domain/deposit/records'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { now, formatServerTime } from '../core/state'
import { deposits, isHeld, type Deposit } from './deposits'
import { listAllProducts, getArtUrl, getCurrentPrice, findProduct, toYuan } from './products'
import { orders, OrderType } from './order'
import { auctionById } from './auctions'

/** Selects the deposits for each value of the request field `status`. 1: held, 2: deducted, 3: returned. */
const statusFilters: Record<number, (deposit: Deposit) => boolean> = {
  1: isHeld,
  2: ({ deductTime }) => !!deductTime,
  3: ({ refundTime, deductTime }) => !!refundTime && !deductTime,
}

const formatTimeOrNull = (time?: number) => (time ? formatServerTime(time) : null)

const findWonOrder = (userId: number, goodsIds: number[]) =>
  orders.value.find(
    (order) =>
      order.userId === userId &&
      order.orderType === OrderType.auction &&
      goodsIds.includes(order.lines[0].goodsId),
  )

function toDepositRow(deposit: Deposit, origin: string): DepositRow {
  const { id, userId, goodsId, auctionId, amount, payTime, refundTime, deductTime } = deposit
  const product = findProduct(goodsId)
  const auction = auctionById(auctionId)
  const endTime = auction?.endTime ?? product?.lot?.endTime ?? 0
  const wonOrder = findWonOrder(userId, auction?.goodsIds ?? [goodsId!])
  return {
    id,
    takeName: auction?.name ?? null,
    auctionUrl: auction ? getArtUrl(origin, `scene-${auction.exhibitionIndex}`) : null,
    takeEndTime: auction ? formatServerTime(endTime) : null,
    // only winners who don't pay lose their deposit, so a deducted deposit shows that there was an order
    hasTakeOrder: !!auction && (!!wonOrder || !!deductTime),
    name: product?.name ?? null,
    picUrl: product ? getArtUrl(origin, product.artwork.imageKey) : null,
    bidUserId: (endTime <= now() && product?.lot?.bids[0]?.userId) || null,
    orderTime: product && wonOrder ? formatServerTime(wonOrder.addTime) : null,
    deposit: toYuan(amount),
    payTime: formatServerTime(payTime),
    refundStatus: refundTime ? DepositStatus.returned : DepositStatus.held,
    refundTime: formatTimeOrNull(refundTime),
    deductTime: formatTimeOrNull(deductTime),
    failTime: null,
    endTime: formatServerTime(endTime),
  }
}

const findDeposits = (userId: number) => deposits.value.filter((deposit) => deposit.userId === userId)

defineEndpoints({
  'deposit/list': requireUser(({ input: { status }, user, origin }) => {
    const matchesFilter = Number(status) ? (statusFilters[Number(status)] ?? (() => false)) : () => true
    return findDeposits(user.id)
      .filter(matchesFilter)
      .map((deposit) => toDepositRow(deposit, origin))
  }),
  'deposit/detail': requireUser(({ input: { depositId }, user, origin }) => {
    const deposit = findDeposits(user.id).find(({ id }) => id === Number(depositId))
    return deposit ? { depositDVO: toDepositRow(deposit, origin) } : reject(404, '保证金记录不存在')
  }),
  'auction/getMyJoinedAuction': requireUser(({ user, origin }) =>
    listAllProducts()
      .filter(({ lot }) => lot?.bids.some(({ userId }) => userId === user.id))
      .map((product) => ({
        id: product.id,
        picUrl: getArtUrl(origin, product.artwork.imageKey),
        name: product.name,
        top: product.lot!.bids[0].userId === user.id,
        bidPrice: toYuan(getCurrentPrice(product)),
        tradingPlatform: product.mall,
      })),
  ),
})
