import { openPage } from '@/app/openPage'
import type { OwnRoom, Room } from './records'

/** Opens pages of the museum's own site; the last one lies on top. */
export function visit(...addresses: (string | null | undefined)[]) {
  const [url, ...others] = addresses.filter(Boolean)
  if (url) openPage('/pages/webView/webView', { url }, 'push', () => visit(...others))
}

export const visitRoom = ({ roomOrderUrl, roomUrl }: Room | OwnRoom) => visit(roomOrderUrl, roomUrl)
