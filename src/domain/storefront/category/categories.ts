import { localized } from '@/app/language'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

/** A category without its subcategories. */
export interface CategoryEntry {
  id: number
  name: string
  iconUrl: string
}

export interface CategoryRow extends CategoryEntry {
  childs: CategoryRow[] | null
}

interface Category {
  id: number
  picUrl: string
  childs: CategoryEntry[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The category tree of a mall. */
    CatalogList: { categoryList: CategoryRow[] | null }
    CatalogCurrent: { currentCategory: Category }
  }
}

/** `platform` is the id of the mall. */
export const useCategories = () =>
  useAsyncData(async (query: { platform: number | string }) => {
    const { categoryList } = await dataOrThrow(request(apiTable.CatalogList, query))
    return categoryList ?? []
  })

/** Loads the details of a category: its picture and subcategories. */
export const useCategory = () =>
  useAsyncData(async (query: { id: number | string }) => {
    const { currentCategory } = await dataOrThrow(request(apiTable.CatalogCurrent, query))
    return currentCategory
  })

/** Returns all categories below a category. Each is followed by its own subcategories. */
export const flattenChildren = (category?: CategoryRow): CategoryRow[] =>
  (category?.childs ?? []).flatMap((child) => [child, ...flattenChildren(child)])

export const prependAllEntry = (categories?: { id: number; name: string }[] | null) => [
  { id: 0, name: localized('全部', 'All') },
  ...(categories ?? []),
]
