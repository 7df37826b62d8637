import { onShareAppMessage, onShareTimeline } from '@dcloudio/uni-app'
import type { PagePath } from '@/app/openPage'
import { shareCard } from '@/platform/share'
import { thumbnailUrl } from '@/utils/mediaUrls'
import { trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import type { CardRow } from '../records'

/** Answers the platform's own share controls; the result is what the page's control does. */
export function usePieceShare(path: PagePath, piece: () => CardRow | undefined): () => void {
  const track = () =>
    trackEvent('藏品相关', '分享藏品', 'Click', 'detailspage_share_click', piece()?.name ?? '')

  onShareAppMessage(() => {
    track()
    return {}
  })
  onShareTimeline((event?: { from?: string }) => {
    const { id = 0, name = '', picUrl = '' } = piece() ?? {}
    const { avatarUrl = '', nickName = '', userId = '' } = session.user
    const values = {
      id,
      recommand: 'recommend',
      from: event?.from ?? '',
      avatar: avatarUrl,
      nickname: nickName,
      recommandId: userId,
    }
    const query = Object.entries(values).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    return { title: name, imageUrl: thumbnailUrl(picUrl), query: query.join('&') }
  })

  return () => {
    const goods = piece()
    if (!goods) return
    track()
    void shareCard({
      title: goods.name,
      imageUrl: thumbnailUrl(goods.picUrl),
      path: `${path}?id=${goods.id}`,
    })
  }
}
