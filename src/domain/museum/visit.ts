import { openPage } from '@/app/openPage'
import type { OwnRoom, Room } from './records'

/**
 * Opens each virtual tour on its own page, one on top of the other. The user sees the last tour first, and the earlier
 * tours after going back.
 */
export function openTours(...urls: (string | null | undefined)[]) {
  const [url, ...remainingUrls] = urls.filter(Boolean)
  if (url) openPage('/pages/webView/webView', { url }, 'push', () => openTours(...remainingUrls))
}

export const openRoomTour = ({ roomOrderUrl, roomUrl }: Room | OwnRoom) => openTours(roomOrderUrl, roomUrl)
