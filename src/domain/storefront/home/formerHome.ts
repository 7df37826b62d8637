import { onLoad } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { NavType, navtypeOf } from '@/domain/mall/tabs'
import { loadBanners, type BannerRow } from '../banners'
import { useCategories } from '../category/categories'

const PLATFORM = 1

/** The ancient-art home as it was; links to it are still about. */
export function useFormerHome() {
  const home = reactive({
    banner: undefined as BannerRow[] | undefined,
    categories: useCategories(),
    navtype: '' as number | string,
  })
  onLoad(({ navtype }: { navtype?: string } = {}) => {
    loadBanners('首页', PLATFORM).then((rows) => (home.banner = rows))
    home.categories.reload({ platform: PLATFORM })
    home.navtype = navtypeOf(navtype, NavType.ancient)
  })
  return home
}
