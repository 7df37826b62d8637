import type { Gifts } from './records'

/** The received gifts as the user has last seen them. */
const SEEN = 'giftedNotice'
/** The notice was closed by a user who has never looked at the gifts themselves. */
const NEVER = 'neverFlag'

const seen = () => uni.getStorageSync(SEEN) as Gifts | ''

export const keepSeen = (gifts: Gifts) => uni.setStorageSync(SEEN, gifts)

export function isNews({ total }: Gifts): boolean {
  const last = seen()
  return last ? last.total < total : uni.getStorageSync(NEVER) !== true && total > 0
}

export function acknowledge(gifts: Gifts) {
  if (seen()) keepSeen(gifts)
  else uni.setStorageSync(NEVER, true)
}
