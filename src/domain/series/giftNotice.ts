import type { Gifts } from './records'

/** Storage key of the gifts that were in the list when the user last viewed it. */
const SEEN_GIFTS_KEY = 'giftedNotice'
/** Storage key of a flag: the user dismissed the notice without ever having viewed the list. */
const DISMISSED_KEY = 'neverFlag'

const readSeenGifts = () => uni.getStorageSync(SEEN_GIFTS_KEY) as Gifts | ''

export const storeSeenGifts = (gifts: Gifts) => uni.setStorageSync(SEEN_GIFTS_KEY, gifts)

/** Counts the gifts themselves if a reply lacks the total. */
const countGifts = ({ total, data }: Gifts) => total || data.length

/** Whether to tell the user about gifts received since the list was last viewed. */
export function hasNewGifts(gifts: Gifts): boolean {
  const seenGifts = readSeenGifts()
  const count = countGifts(gifts)
  return seenGifts ? countGifts(seenGifts) < count : uni.getStorageSync(DISMISSED_KEY) !== true && count > 0
}

/** Hides the notice until the user receives another gift. If the list was never viewed, hides it forever. */
export function dismissGiftNotice(gifts: Gifts) {
  if (readSeenGifts()) storeSeenGifts(gifts)
  else uni.setStorageSync(DISMISSED_KEY, true)
}
