import { useAsyncData } from '@/components/asyncData'
import { openLink } from '@/app/openPage'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'

export interface BannerRow {
  id: number
  /** Text in the picture. */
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

/** The banners for a position. Any reply without a list counts as empty. */
export async function fetchBanners(position: string, platform: number): Promise<BannerRow[]> {
  const data = await dataOrUndefined(request(apiTable.getBannerList, { position, platform }))
  return Array.isArray(data) ? data : []
}

/** Sorts banners by descending `order`. */
export const sortBanners = (banners: BannerRow[]) => [...banners].sort((a, b) => b.order - a.order)

/** Opens the link of a banner on a home page, and tracks the tap. `position` counts from 1. */
export function openBanner(link: string, position: number) {
  trackEvent('功能相关', '点击Banner', 'Click', 'homepage_banner_click', `首页banner${position}`)
  openLink(link)
}

/** Loads the banners for a position. */
export const useBanners = (platform: number) =>
  useAsyncData(({ position }: { position: string }) => fetchBanners(position, platform))
