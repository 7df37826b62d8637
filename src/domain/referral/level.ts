const levels = [
  { name: '普通会员', from: 0 },
  { name: '银质会员', from: 10 },
  { name: '金质会员', from: 20 },
  { name: '铂金会员', from: 30 },
  { name: '钻石会员', from: 50 },
]

export interface Level {
  name: string
  /** Index of the level, from 0. */
  rank: number
  /** Undefined at the top level. */
  next?: { name: string; missing: number }
  /** Progress to the next level, in per cent. */
  progress: number
}

/** The member's level. It depends on the number of invitees who have bought something. */
export function levelOf(buyers: number): Level {
  const rank = Math.max(0, levels.filter(({ from }) => buyers >= from).length - 1)
  const { name, from } = levels[rank]
  const above: (typeof levels)[number] | undefined = levels[rank + 1]
  if (!above) return { name, rank, progress: 100 }
  // at the lowest level, the bar is already full with one buyer missing
  const steps = rank === 0 ? above.from - 1 : above.from - from
  return {
    name,
    rank,
    next: { name: above.name, missing: above.from - buyers },
    progress: ((buyers - from) / steps) * 100,
  }
}
