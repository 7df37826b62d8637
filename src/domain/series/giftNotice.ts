import type { Gifts } from './records'

/** Storage key: the received gifts when the user last viewed the list. */
const SEEN_GIFTS_KEY = 'giftedNotice'
/** Storage key: the user dismissed the notice without ever having viewed the list. */
const DISMISSED_KEY = 'neverFlag'

const readSeenGifts = () => uni.getStorageSync(SEEN_GIFTS_KEY) as Gifts | ''

export const storeSeenGifts = (gifts: Gifts) => uni.setStorageSync(SEEN_GIFTS_KEY, gifts)

/** Some replies lack the total. */
const countGifts = ({ total, data }: Gifts) => total || data.length

export function hasNewGifts(gifts: Gifts): boolean {
  const seenGifts = readSeenGifts()
  const count = countGifts(gifts)
  return seenGifts ? countGifts(seenGifts) < count : uni.getStorageSync(DISMISSED_KEY) !== true && count > 0
}

export function dismissGiftNotice(gifts: Gifts) {
  if (readSeenGifts()) storeSeenGifts(gifts)
  else uni.setStorageSync(DISMISSED_KEY, true)
}
