/** The member levels. `minBuyers` is the number of invitees who must have bought something. */
const levels = [
  { name: '普通会员', minBuyers: 0 },
  { name: '银质会员', minBuyers: 10 },
  { name: '金质会员', minBuyers: 20 },
  { name: '铂金会员', minBuyers: 30 },
  { name: '钻石会员', minBuyers: 50 },
]

export interface Level {
  name: string
  /** Index of the level, from 0. */
  rank: number
  /** The next level; undefined at the highest level. */
  next?: {
    name: string
    /** Number of invitees who still have to buy something. */
    missingBuyers: number
  }
  /** Progress to the next level, in per cent. */
  progress: number
}

/** `buyerCount` is the number of invitees who have bought something. */
export function getMemberLevel(buyerCount: number): Level {
  const rank = Math.max(0, levels.filter(({ minBuyers }) => buyerCount >= minBuyers).length - 1)
  const { name, minBuyers } = levels[rank]
  const nextLevel: (typeof levels)[number] | undefined = levels[rank + 1]
  if (!nextLevel) return { name, rank, progress: 100 }
  // members of the lowest level see a full progress bar with 9 buyers, although the next level requires 10
  const requiredBuyers = rank === 0 ? nextLevel.minBuyers - 1 : nextLevel.minBuyers - minBuyers
  return {
    name,
    rank,
    next: { name: nextLevel.name, missingBuyers: nextLevel.minBuyers - buyerCount },
    progress: ((buyerCount - minBuyers) / requiredBuyers) * 100,
  }
}
