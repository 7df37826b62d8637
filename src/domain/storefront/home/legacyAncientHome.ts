import { onLoad } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { NavType, resolveNavType } from '@/domain/mall/tabs'
import { fetchBanners, type BannerRow } from '../banners'
import { useCategories } from '../category/categories'

/** The mall id in the requests of this old page. All other pages use the ids of `Mall`. */
const LEGACY_MALL_ID = 1

/** The previous home page of the ancient-art mall, which old links still open. */
export function useLegacyAncientHome() {
  const home = reactive({
    banners: undefined as BannerRow[] | undefined,
    categories: useCategories(),
    tabBarMall: '' as number | string,
  })
  onLoad(({ navtype }: { navtype?: string } = {}) => {
    fetchBanners('首页', LEGACY_MALL_ID).then((rows) => (home.banners = rows))
    home.categories.reload({ platform: LEGACY_MALL_ID })
    home.tabBarMall = resolveNavType(navtype, NavType.ancient)
  })
  return home
}
