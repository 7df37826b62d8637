import { onShareAppMessage, onShareTimeline } from '@dcloudio/uni-app'
import type { PagePath } from '@/app/openPage'
import { shareCard } from '@/platform/share'
import { getThumbnailUrl } from '@/utils/mediaUrls'
import { trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import type { CardRow } from '../records'

/** Handles the share menu of the system. Returns the function for the page's own share button. */
export function useProductSharing(path: PagePath, getProduct: () => CardRow | undefined): () => void {
  const trackSharing = () =>
    trackEvent('藏品相关', '分享藏品', 'Click', 'detailspage_share_click', getProduct()?.name ?? '')

  onShareAppMessage(() => {
    trackSharing()
    return {}
  })
  onShareTimeline((event?: { from?: string }) => {
    const { id = 0, name = '', picUrl = '' } = getProduct() ?? {}
    const { avatarUrl = '', nickName = '', userId = '' } = session.user
    const queryValues = {
      id,
      recommand: 'recommend',
      from: event?.from ?? '',
      avatar: avatarUrl,
      nickname: nickName,
      recommandId: userId,
    }
    const query = Object.entries(queryValues).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    return { title: name, imageUrl: getThumbnailUrl(picUrl), query: query.join('&') }
  })

  return () => {
    const product = getProduct()
    if (!product) return
    trackSharing()
    void shareCard({
      title: product.name,
      imageUrl: product.picUrl,
      path: `${path}?id=${product.id}`,
    })
  }
}
