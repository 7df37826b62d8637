import { useAsyncData } from '@/components/asyncData'
import { openLink } from '@/app/openPage'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'

export interface BannerRow {
  id: number
  /** The words in the picture. */
  name: string
  url: string
  link: string
  order: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    getBannerList: BannerRow[]
  }
}

/** The banners of a slot; any reply without a list is an empty slot. */
export async function loadBanners(position: string, platform: number): Promise<BannerRow[]> {
  const data = await dataOrUndefined(request(apiTable.getBannerList, { position, platform }))
  return Array.isArray(data) ? data : []
}

/** Promotion banners: the highest `order` first. */
export const byOrder = (banners: BannerRow[]) => [...banners].sort((one, other) => other.order - one.order)

/** Records the tap on a home's banner, counted from 1 in its area, and follows its link. */
export function followBanner(link: string, place: number) {
  trackEvent('功能相关', '点击Banner', 'Click', 'homepage_banner_click', `首页banner${place}`)
  openLink(link)
}

/** The banners of one slot after another. */
export const useBanners = (platform: number) =>
  useAsyncData(({ position }: { position: string }) => loadBanners(position, platform))
