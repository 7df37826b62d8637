import type { BottomBarEntry } from './BottomBar.vue'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { errorMessageOf, request, trackEvent } from '@/utils/request'
import { showBlockingError } from './showBlockingError'

/**
 * The server keeps separate favorites: 0 for products with a price in yuan and lots, 3 for points products and group
 * buys.
 */
export type FavoriteType = 0 | 3

declare module '@/utils/apiTable' {
  interface Replies {
    CollectAddOrDelete: { type: string }
  }
}

/** Adds a product to the favorites or removes it. Resolves with the new state, or `undefined` if the request failed. */
export async function toggleFavorite(
  wantsFavorite: boolean,
  valueId: number,
  name: string,
  type: FavoriteType = 0,
): Promise<boolean | undefined> {
  const toggle = () => request(apiTable.CollectAddOrDelete, { type, valueId }, 'POST').catch(() => undefined)
  const isDone = (reply: Awaited<ReturnType<typeof toggle>>) =>
    reply?.errno !== 0 || (reply.data.type === 'add') === wantsFavorite
  let reply = await toggle()
  // the endpoint only toggles, so if the state on screen was stale, it must be toggled back
  if (!isDone(reply)) reply = await toggle()
  if (!reply) return void showToast(errorMessageOf())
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
