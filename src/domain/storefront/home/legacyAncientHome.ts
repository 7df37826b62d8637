import { onLoad } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { NavType, resolveNavType } from '@/domain/mall/tabs'
import { fetchBanners, type BannerRow } from '../banners'
import { useCategories } from '../category/categories'

/** The mall id that this old page sends in its requests. It differs from the id in `Mall`. */
const PLATFORM = 1

/** The previous home page of the ancient-art mall, which old links still open. */
export function useLegacyAncientHome() {
  const home = reactive({
    banners: undefined as BannerRow[] | undefined,
    categories: useCategories(),
    navtype: '' as number | string,
  })
  onLoad(({ navtype }: { navtype?: string } = {}) => {
    fetchBanners('首页', PLATFORM).then((rows) => (home.banners = rows))
    home.categories.reload({ platform: PLATFORM })
    home.navtype = resolveNavType(navtype, NavType.ancient)
  })
  return home
}
