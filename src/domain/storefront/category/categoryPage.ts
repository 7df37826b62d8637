import { reactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { Mall } from '@/domain/product/records'
import { useBanners } from '../banners'
import { useCategories, prependAllEntry } from './categories'

/**
 * State of a page that shows one category of the ancient-art mall, with its banners and subcategories. The requests
 * contain `Mall.main`, because the ancient-art mall shares the id of the main mall.
 */
export function useCategoryPage() {
  const banners = useBanners(Mall.main)
  const catalog = useCategories()
  const categoryPage = reactive({
    id: 0,
    banners,
    /** The subcategories, after the entry "All". */
    get entries(): { id: number; name: string }[] {
      return prependAllEntry(catalog.data?.find(({ id }) => id === categoryPage.id)?.childs)
    },
    open({ id, navName = '' }: Record<string, string | undefined>) {
      categoryPage.id = Number(id) || 0
      setTitleAndBanners(navName)
      catalog.reload({ platform: Mall.main })
    },
  })
  /** Called with the category name in the link, and again with the current name when the category has loaded. */
  function setTitleAndBanners(name?: string) {
    if (!name) return
    globalData.setPageTitle(name)
    void banners.reload({ position: name })
  }
  watch(
    () => catalog.data?.find(({ id }) => id === categoryPage.id)?.name,
    (loadedName) => setTitleAndBanners(loadedName),
  )
  return categoryPage
}
