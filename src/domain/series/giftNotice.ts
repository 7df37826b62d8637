import type { Gifts } from './records'

/** Storage key of the gifts that were in the list when the user last opened that list. */
const SEEN_GIFTS_KEY = 'giftedNotice'
/** Storage key of a flag. It is set if the user dismissed the notice without ever having opened the list of gifts. */
const DISMISSED_KEY = 'neverFlag'

const readSeenGifts = () => uni.getStorageSync(SEEN_GIFTS_KEY) as Gifts | ''

export const storeSeenGifts = (gifts: Gifts) => uni.setStorageSync(SEEN_GIFTS_KEY, gifts)

/** The total number of gifts. If a reply lacks the total, the gifts in the reply are counted. */
const countGifts = ({ total, data }: Gifts) => total || data.length

/** Whether the user has received gifts since last opening the list of gifts. */
export function hasNewGifts(gifts: Gifts): boolean {
  const seenGifts = readSeenGifts()
  const count = countGifts(gifts)
  return seenGifts ? countGifts(seenGifts) < count : uni.getStorageSync(DISMISSED_KEY) !== true && count > 0
}

/**
 * Hides the notice until the user receives another gift. If the user has never opened the list of gifts, the notice
 * stays hidden until the user opens the list.
 */
export function dismissGiftNotice(gifts: Gifts) {
  if (readSeenGifts()) storeSeenGifts(gifts)
  else uni.setStorageSync(DISMISSED_KEY, true)
}
