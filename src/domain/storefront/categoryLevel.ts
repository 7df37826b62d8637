import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { Mall } from '@/domain/goods/records'
import { useBanners } from './banners'
import { useCategories, withAll } from './categories'

/** One category of the ancient-art mall: its banners, and a strip of what it holds. */
export function useCategoryLevel() {
  const banners = useBanners(Mall.main)
  const catalog = useCategories()
  const level = reactive({
    id: 0,
    banners,
    get levelList(): { id: number; name: string }[] {
      return withAll(catalog.data?.find(({ id }) => id === level.id)?.childs)
    },
    open({ id, navName = '' }: Record<string, string | undefined>) {
      level.id = Number(id) || 0
      if (navName) globalData.modifiyNav(navName)
      banners.reload({ position: navName })
      catalog.reload({ platform: Mall.main })
    },
  })
  return level
}
