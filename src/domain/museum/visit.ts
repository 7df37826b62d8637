import { openPage } from '@/app/openPage'
import type { OwnRoom, Room } from './records'

/** Opens virtual tours on the museum website, one above the other; the last one ends up on top. */
export function openTours(...urls: (string | null | undefined)[]) {
  const [url, ...others] = urls.filter(Boolean)
  if (url) openPage('/pages/webView/webView', { url }, 'push', () => openTours(...others))
}

export const openRoomTour = ({ roomOrderUrl, roomUrl }: Room | OwnRoom) => openTours(roomOrderUrl, roomUrl)
