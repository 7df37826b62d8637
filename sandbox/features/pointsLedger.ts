import { RefundStatus } from '@/domain/order/refundStatus'
import { Mall } from '@/domain/product/records'
import { PointsEntryType, type PointsBalance } from '@/domain/points/records'
import { brands } from '../catalogue'
import { paginate, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { getArtUrl, toYuan } from './products'
import { isReturned, orders, OrderStatus, OrderType, paymentListeners, type Order } from './order'

/** An entry in the points ledger, from which all balances and histories are calculated. */
export interface PointsEntry {
  id: number
  userId: number
  /** The brand that issued the points, or 0 for the platform. */
  brandId: number
  kind: PointsEntryType
  /** Negative if points were spent. */
  points: number
  /** Amount of the related payment or refund, in fen. */
  money: number
  time: number
  /** The order with which the user has earned the points. These points are locked until the order is delivered. */
  orderId?: number
}

const creditKinds: ReadonlySet<PointsEntryType> = new Set([
  PointsEntryType.orderPaid,
  PointsEntryType.groupBuyReturned,
  PointsEntryType.remainingAmountPaid,
  PointsEntryType.bought,
  PointsEntryType.returned,
])

const areEarnedPointsFinal = ({ status, tradingType, refund }: Order) =>
  status === OrderStatus.received || tradingType === Mall.digital || refund?.status === RefundStatus.refunded

/** Buyers earn one point per yuan, but none for orders paid with points. */
const calculateEarnedPoints = ({ orderType }: Order, money: number) =>
  orderType === OrderType.points ? 0 : Math.floor(money / 100)

const createPurchaseEntry = (userId: number, points: number, daysAgo: number, brandId = 0): PointsEntry => ({
  id: nextId(),
  userId,
  brandId,
  kind: PointsEntryType.bought,
  points,
  money: points * 100,
  time: now() - daysAgo * DAY,
})

const createOrderEntries = (order: Order): PointsEntry[] => {
  const { id: orderId, userId, orderType, goodsPrice, payTime: time, receivedAmounts } = order
  if (!time) return []
  const commonFields = { id: nextId(), userId, brandId: 0, time }
  if (orderType === OrderType.points)
    return [{ ...commonFields, kind: PointsEntryType.exchanged, points: -goodsPrice, money: 0 }]
  const kind = PointsEntryType.orderPaid
  return receivedAmounts.map((amount) => ({
    ...commonFields,
    kind,
    points: calculateEarnedPoints(order, amount),
    money: amount,
    orderId,
  }))
}

const sortNewestFirst = (entries: PointsEntry[]) => entries.sort((a, b) => b.time - a.time)

export const pointsLedger = createState((): PointsEntry[] =>
  sortNewestFirst([
    ...orders.value.filter((order) => !isReturned(order)).flatMap(createOrderEntries),
    createPurchaseEntry(1, 10_000, 10),
    createPurchaseEntry(1, 2_600, 35),
    createPurchaseEntry(2, 30_000, 12),
    createPurchaseEntry(1, 1680, 16, brands[0].id),
    createPurchaseEntry(1, 920, 40, brands[0].id),
    createPurchaseEntry(1, 460, 24, brands[2].id),
  ]),
)

function isLocked({ orderId }: PointsEntry) {
  if (orderId === undefined) return false
  const order = orders.value.find(({ id }) => id === orderId)
  return !order || !areEarnedPointsFinal(order)
}

export function calculatePointsBalance(userId: number, brandId = 0): PointsBalance {
  const balance = { activePoints: 0, lockedPoints: 0 }
  for (const entry of pointsLedger.value)
    if (entry.userId === userId && entry.brandId === brandId)
      balance[isLocked(entry) ? 'lockedPoints' : 'activePoints'] += entry.points
  return balance
}

interface EntryOptions {
  brandId?: number
  /** Amount of the related payment or refund, in fen. */
  money?: number
  orderId?: number
  /** Default: the current time. */
  time?: number
}

/** Adds or deducts points, depending on `kind`. Returns false if the user has too few points. */
export function recordPoints(
  userId: number,
  kind: PointsEntryType,
  points: number,
  options: EntryOptions = {},
): boolean {
  const isCredit = creditKinds.has(kind)
  if (!isCredit && calculatePointsBalance(userId, options.brandId).activePoints < points) return false
  const entry = { id: nextId(), userId, brandId: 0, kind, money: 0, time: now(), ...options }
  pointsLedger.value.unshift({ ...entry, points: isCredit ? points : -points })
  sortNewestFirst(pointsLedger.value)
  return true
}

paymentListeners.push((order, money) => {
  const points = calculateEarnedPoints(order, money)
  const kind =
    order.receivedAmounts.length > 1 ? PointsEntryType.remainingAmountPaid : PointsEntryType.orderPaid
  if (points) recordPoints(order.userId, kind, points, { money, orderId: order.id })
})

/** After a refund, deducts the points that the buyer has earned with the refunded amount and not spent yet. */
export function revokeEarnedPoints({ id: orderId, userId }: Order, money: number) {
  const earnedPoints = pointsLedger.value
    .filter((entry) => entry.orderId === orderId)
    .reduce((total, { points }) => total + points, 0)
  const points = Math.min(earnedPoints, Math.floor(money / 100), calculatePointsBalance(userId).activePoints)
  if (points > 0) recordPoints(userId, PointsEntryType.refunded, points, { money, orderId })
}

/** The app requests the points issued by brands with this `type`, and the platform's own points with 0. */
const BRAND_POINTS = 1

defineEndpoints({
  'userCredit/getUserCredit': requireUser(({ input, user, origin }) => {
    if (Number(input.type ?? 0) < BRAND_POINTS) return [calculatePointsBalance(user.id)]
    return brands.flatMap(({ id: brandId, name, logo }) => {
      if (!pointsLedger.value.some((entry) => entry.userId === user.id && entry.brandId === brandId))
        return []
      const balance = calculatePointsBalance(user.id, brandId)
      return {
        brandId,
        brand: { name, picUrl: getArtUrl(origin, logo) },
        ...balance,
        freezePoints: balance.lockedPoints,
      }
    })
  }),
  'userCredit/getPointsItem': requireUser(({ input, user }) => {
    const ownEntries = pointsLedger.value.filter(
      ({ userId, brandId }) => userId === user.id && brandId === (Number(input.brandId) || 0),
    )
    const { rows, totalPages } = paginate(ownEntries, { ...input, size: input.pageSize })
    return {
      pointsItems: rows.map(({ kind, money, points, time }) => ({
        operateType: kind,
        money: toYuan(money),
        points: Math.abs(points),
        createTime: formatServerTime(time),
      })),
      totalPages,
    }
  }),
})
