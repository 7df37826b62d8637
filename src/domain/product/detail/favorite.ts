import type { FootEntry } from './BottomBar.vue'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { errorMessageOf, request, trackEvent } from '@/utils/request'
import { showBlockingError } from './showBlockingError'

/** Collections are kept by kind: shop goods and lots, points goods and group buys. */
export type CollectType = 0 | 3

declare module '@/utils/apiTable' {
  interface Replies {
    CollectAddOrDelete: { type: string }
  }
}

/** Collects a goods, or takes it out again. Resolves with the new state; with nothing when it stays as it was. */
export async function toggleFavorite(
  isWanted: boolean,
  valueId: number,
  name: string,
  type: CollectType = 0,
): Promise<boolean | undefined> {
  const toggle = () => request(apiTable.CollectAddOrDelete, { type, valueId }, 'POST').catch(() => undefined)
  const isAsWanted = (reply: Awaited<ReturnType<typeof toggle>>) =>
    reply?.errno !== 0 || (reply.data.type === 'add') === isWanted
  let reply = await toggle()
  // the call only toggles, and the heart on screen can be out of date
  if (!isAsWanted(reply)) reply = await toggle()
  if (!reply) return void showToast(errorMessageOf())
  if (reply.errno !== 0) return void showApiError(reply, showBlockingError)
  const isCollected = reply.data.type === 'add'
  trackEvent('藏品相关', isCollected ? '藏品收藏' : '取消收藏', 'Click', 'detailspage_collection_click', name)
  showToast(isCollected ? '收藏成功，可在个人中心查看' : '已取消收藏')
  return isCollected
}

/** The heart at the foot of a piece, with its words before and after. */
export const collectEntry = (marked: boolean, words: [string, string], tap: () => void): FootEntry => ({
  icon: `/static/static/images/icon_like${marked ? '_checked' : ''}.png`,
  text: words[Number(marked)],
  marked,
  tap,
})
