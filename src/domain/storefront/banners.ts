import { useAsyncData } from '@/components/asyncData'
import { openLink } from '@/app/openPage'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'

/** A picture that opens a page or website. */
export interface BannerRow {
  id: number
  /** The text that is visible in the picture. */
  name: string
  url: string
  link: string
  /** Banners with a higher number are displayed first. */
  order: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    getBannerList: BannerRow[]
  }
}

/**
 * Loads the banners for a position, which is the name of a page or section. Returns an empty list if the request fails.
 */
export async function fetchBanners(position: string, mall: number): Promise<BannerRow[]> {
  const data = await dataOrUndefined(request(apiTable.getBannerList, { position, platform: mall }))
  return Array.isArray(data) ? data : []
}

export const sortBanners = (banners: BannerRow[]) => [...banners].sort((a, b) => b.order - a.order)

/** `bannerNumber` is 1 for the first banner. */
export function openBanner(link: string, bannerNumber: number) {
  trackEvent('功能相关', '点击Banner', 'Click', 'homepage_banner_click', `首页banner${bannerNumber}`)
  openLink(link)
}

export const useBanners = (mall: number) =>
  useAsyncData(({ position }: { position: string }) => fetchBanners(position, mall))
