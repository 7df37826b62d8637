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

/** One category by itself. */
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

/** One category with its picture and its children. */
export const useCategory = () =>
  useAsyncData(async (query: { id: number | string }) => {
    const { currentCategory } = await dataOrThrow(request(apiTable.CatalogCurrent, query))
    return currentCategory
  })

/** Every category under one, each before what hangs from it. */
export const allBelow = (category?: CategoryRow): CategoryRow[] =>
  (category?.childs ?? []).flatMap((child) => [child, ...allBelow(child)])

/** The entries of a strip: first one for all, with the id 0. */
export const withAll = (categories?: { id: number; name: string }[] | null) => [
  { id: 0, name: localized('全部', 'All') },
  ...(categories ?? []),
]
