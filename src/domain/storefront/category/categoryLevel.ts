import { reactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { Mall } from '@/domain/product/records'
import { useBanners } from '../banners'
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
      name(navName)
      catalog.reload({ platform: Mall.main })
    },
  })
  /** By the link until the category itself is there. */
  function name(name?: string) {
    if (!name) return
    globalData.modifiyNav(name)
    void banners.reload({ position: name })
  }
  watch(
    () => catalog.data?.find(({ id }) => id === level.id)?.name,
    (known) => name(known),
  )
  return level
}
