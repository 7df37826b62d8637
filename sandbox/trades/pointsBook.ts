import { PointsKind, type PointsBalance } from '@/domain/points/records'
import { DAY, held, nextId, now } from '../core/world'
import { orders, OrderStatus } from './order'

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

const earlier = (userId: number, points: number, money: number, days: number): PointsEntry => ({
  id: nextId(),
  userId,
  brandId: 0,
  kind: PointsKind.orderPaid,
  points,
  money,
  time: now() - days * DAY,
})

/** Newest first. */
export const pointsBook = held((): PointsEntry[] => [
  earlier(1, 26_000, 2_600_000, 9),
  earlier(1, 12_800, 1_280_000, 33),
  earlier(2, 30_000, 3_000_000, 12),
])

const isLocked = ({ orderId }: PointsEntry) =>
  orderId !== undefined && orders.value.find(({ id }) => id === orderId)?.status !== OrderStatus.received

export function pointsOf(userId: number, brandId = 0): PointsBalance {
  const balance = { activePoints: 0, lockedPoints: 0 }
  for (const entry of pointsBook.value)
    if (entry.userId === userId && entry.brandId === brandId)
      balance[isLocked(entry) ? 'lockedPoints' : 'activePoints'] += entry.points
  return balance
}

interface More {
  brandId?: number
  money?: number
  orderId?: number
}

/** Writes a move into the book; false, and nothing moves, when there are not enough points to take. */
export function movePoints(userId: number, kind: PointsKind, points: number, more: More = {}): boolean {
  const isGain = gains.has(kind)
  if (!isGain && pointsOf(userId, more.brandId).activePoints < points) return false
  const entry = { id: nextId(), userId, brandId: 0, kind, money: 0, time: now(), ...more }
  pointsBook.value.unshift({ ...entry, points: isGain ? points : -points })
  return true
}
