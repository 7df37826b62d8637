import { ref } from 'vue'
import type { BottomBarEntry } from './BottomBar.vue'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { getErrorMessage, request, trackEvent } from '@/utils/request'
import { showBlockingError } from './showBlockingError'

/**
 * The server keeps two lists of favorites: 3 contains group buys, and 0 all other products.
 */
export type FavoriteType = 0 | 3

declare module '@/utils/apiTable' {
  interface Replies {
    /** `type` is "add" if the product is now a favorite. */
    CollectAddOrDelete: { type: string }
  }
}

/** Counts the taps on favorite buttons, so that the list of favorites is only loaded again if it may have changed. */
export const favoriteToggleCount = ref(0)

/**
 * Adds a product to the favorites or removes it. Resolves with true if it is a favorite now, with false if it isn't,
 * and with undefined if the request failed.
 */
export async function toggleFavorite(
  wantsFavorite: boolean,
  productId: number,
  name: string,
  favoriteType: FavoriteType = 0,
): Promise<boolean | undefined> {
  const sendToggle = () =>
    request(apiTable.CollectAddOrDelete, { type: favoriteType, valueId: productId }, 'POST').catch(
      () => undefined,
    )
  const isDone = (reply: Awaited<ReturnType<typeof sendToggle>>) =>
    reply?.errno !== 0 || (reply.data.type === 'add') === wantsFavorite
  let reply = await sendToggle()
  // The endpoint only toggles the state. If the state on screen was stale, the first request has done the opposite of
  // what the user wanted, so it is sent again.
  if (!isDone(reply)) reply = await sendToggle()
  favoriteToggleCount.value++
  if (!reply) return void showToast(getErrorMessage())
  if (reply.errno !== 0) return void showApiError(reply, showBlockingError)
  const isFavorite = reply.data.type === 'add'
  trackEvent('藏品相关', isFavorite ? '藏品收藏' : '取消收藏', 'Click', 'detailspage_collection_click', name)
  showToast(isFavorite ? '收藏成功，可在个人中心查看' : '已取消收藏')
  return isFavorite
}

/** Creates the favorite button of the bottom bar. `labels` are its texts before and after adding the product. */
export const toFavoriteEntry = (
  isFavorite: boolean,
  labels: [string, string],
  onTap: () => void,
): BottomBarEntry => ({
  icon: `/static/static/images/icon_like${isFavorite ? '_checked' : ''}.png`,
  text: labels[Number(isFavorite)],
  isActive: isFavorite,
  onTap,
})
