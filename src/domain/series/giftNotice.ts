import type { Gifts } from './records'

/** The received gifts as the user has last seen them. */
const SEEN = 'giftedNotice'
/** The notice was closed by a user who has never looked at the gifts themselves. */
const NEVER = 'neverFlag'

const seen = () => uni.getStorageSync(SEEN) as Gifts | ''

export const keepSeen = (gifts: Gifts) => uni.setStorageSync(SEEN, gifts)

/** Some replies are the gifts alone. */
const countOf = ({ total, data }: Gifts) => total || data.length

export function isNews(gifts: Gifts): boolean {
  const [last, count] = [seen(), countOf(gifts)]
  return last ? countOf(last) < count : uni.getStorageSync(NEVER) !== true && count > 0
}

export function acknowledge(gifts: Gifts) {
  if (seen()) keepSeen(gifts)
  else uni.setStorageSync(NEVER, true)
}
