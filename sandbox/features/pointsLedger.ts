import { RefundStatus } from '@/domain/afterSale/records'
import { Mall } from '@/domain/product/records'
import { PointsKind, type PointsBalance } from '@/domain/points/records'
import { brands } from '../catalogue'
import { paginate, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { artUrl, yuan } from './products'
import { orders, OrderStatus, OrderType, payments, type Order } from './order'

/** One line of the only book of points: every balance and every history is read from here. */
export interface PointsEntry {
  id: number
  userId: number
  /** The shop that keeps them; 0 for the platform's own. */
  brandId: number
  kind: PointsKind
  /** With its sign. */
  points: number
  /** Fen of the order or refund behind it. */
  money: number
  time: number
  /** Earned by this order, and locked until its goods have arrived. */
  orderId?: number
}

const gains: ReadonlySet<PointsKind> = new Set([
  PointsKind.orderPaid,
  PointsKind.groupBuyReturned,
  PointsKind.balancePaid,
  PointsKind.bought,
  PointsKind.returned,
])

const hasArrived = ({ status, tradingType, refund }: Order) =>
  status === OrderStatus.received || tradingType === Mall.digital || refund?.status === RefundStatus.refunded

/** A yuan brings a point; what is paid in points brings none. */
const earnedBy = ({ orderType }: Order, money: number) =>
  orderType === OrderType.points ? 0 : Math.floor(money / 100)

const earlier = (userId: number, points: number, days: number, brandId = 0): PointsEntry => ({
  id: nextId(),
  userId,
  brandId,
  kind: PointsKind.orderPaid,
  points,
  money: points * 100,
  time: now() - days * DAY,
})

/** What the orders that are there at the start have moved. */
const ofOrder = (order: Order): PointsEntry[] => {
  const { id: orderId, userId, orderType, goodsPrice, payTime: time, money } = order
  if (!time) return []
  const entry = { id: nextId(), userId, brandId: 0, time }
  if (orderType === OrderType.points)
    return [{ ...entry, kind: PointsKind.exchanged, points: -goodsPrice, money: 0 }]
  const kind = PointsKind.orderPaid
  return money.map((amount) => ({ ...entry, kind, points: earnedBy(order, amount), money: amount, orderId }))
}

const inOrder = (book: PointsEntry[]) => book.sort((one, other) => other.time - one.time)

/** Newest first. */
export const pointsLedger = createState((): PointsEntry[] =>
  inOrder([
    ...orders.value.filter((order) => order.payTime && !hasArrived(order)).flatMap(ofOrder),
    ...orders.value.filter(({ orderType }) => orderType === OrderType.points).flatMap(ofOrder),
    earlier(1, 26_000, 9),
    earlier(1, 30_600, 33),
    earlier(2, 30_000, 12),
    earlier(1, 1680, 16, brands[0].id),
    earlier(1, 920, 40, brands[0].id),
    earlier(1, 460, 24, brands[2].id),
  ]),
)

function isLocked({ orderId }: PointsEntry) {
  if (orderId === undefined) return false
  const order = orders.value.find(({ id }) => id === orderId)
  return !order || !hasArrived(order)
}

export function pointsOf(userId: number, brandId = 0): PointsBalance {
  const balance = { activePoints: 0, lockedPoints: 0 }
  for (const entry of pointsLedger.value)
    if (entry.userId === userId && entry.brandId === brandId)
      balance[isLocked(entry) ? 'lockedPoints' : 'activePoints'] += entry.points
  return balance
}

interface More {
  brandId?: number
  money?: number
  orderId?: number
  /** When, if not now. */
  time?: number
}

/** Writes a move into the book; false, and nothing moves, when there are not enough points to take. */
export function movePoints(userId: number, kind: PointsKind, points: number, more: More = {}): boolean {
  const isGain = gains.has(kind)
  if (!isGain && pointsOf(userId, more.brandId).activePoints < points) return false
  const entry = { id: nextId(), userId, brandId: 0, kind, money: 0, time: now(), ...more }
  pointsLedger.value.unshift({ ...entry, points: isGain ? points : -points })
  inOrder(pointsLedger.value)
  return true
}

payments.push((order, money) => {
  const points = earnedBy(order, money)
  const kind = order.money.length > 1 ? PointsKind.balancePaid : PointsKind.orderPaid
  if (points) movePoints(order.userId, kind, points, { money, orderId: order.id })
})

/** A refund takes back what its money had brought, as far as the user still has it. */
export function takeBack({ id: orderId, userId }: Order, money: number) {
  const earned = pointsLedger.value
    .filter((entry) => entry.orderId === orderId)
    .reduce((total, { points }) => total + points, 0)
  const points = Math.min(earned, Math.floor(money / 100), pointsOf(userId).activePoints)
  if (points > 0) movePoints(userId, PointsKind.refunded, points, { money, orderId })
}

const SHOPS = 1

defineEndpoints({
  'userCredit/getUserCredit': requireUser(({ input, user, origin }) => {
    if (Number(input.type ?? 0) < SHOPS) return [pointsOf(user.id)]
    return brands.flatMap(({ id: brandId, name, logo }) => {
      if (!pointsLedger.value.some((entry) => entry.userId === user.id && entry.brandId === brandId))
        return []
      const balance = pointsOf(user.id, brandId)
      return {
        brandId,
        brand: { name, picUrl: artUrl(origin, logo) },
        ...balance,
        freezePoints: balance.lockedPoints,
      }
    })
  }),
  'userCredit/getPointsItem': requireUser(({ input, user }) => {
    const mine = pointsLedger.value.filter(
      ({ userId, brandId }) => userId === user.id && brandId === (Number(input.brandId) || 0),
    )
    const { rows, totalPages } = paginate(mine, { ...input, size: input.pageSize })
    return {
      pointsItems: rows.map(({ kind, money, points, time }) => ({
        operateType: kind,
        money: yuan(money),
        points: Math.abs(points),
        createTime: formatServerTime(time),
      })),
      totalPages,
    }
  }),
})
