import { localized } from '@/app/language'
import { useAsyncData } from '@/components/asyncData'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

export interface CategoryEntry {
  id: number
  name: string
  iconUrl: string
}

export interface CategoryRow extends CategoryEntry {
  childs: CategoryRow[] | null
}

/** The details of a category. */
interface Category {
  id: number
  picUrl: string
  childs: CategoryEntry[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    CatalogList: { categoryList: CategoryRow[] | null }
    CatalogCurrent: { currentCategory: Category }
  }
}

/** The category tree of a mall. */
export const useCategories = () =>
  useAsyncData(async (query: { platform: number | string }) => {
    const { categoryList } = await dataOrThrow(request(apiTable.CatalogList, query))
    return categoryList ?? []
  })

/** The details of a category: its picture and children. */
export const useCategory = () =>
  useAsyncData(async (query: { id: number | string }) => {
    const { currentCategory } = await dataOrThrow(request(apiTable.CatalogCurrent, query))
    return currentCategory
  })

/** All descendants of a category, each followed by its own. */
export const flattenChildren = (category?: CategoryRow): CategoryRow[] =>
  (category?.childs ?? []).flatMap((child) => [child, ...flattenChildren(child)])

/** Prepends the entry "All" with the id 0. */
export const prependAll = (categories?: { id: number; name: string }[] | null) => [
  { id: 0, name: localized('全部', 'All') },
  ...(categories ?? []),
]
