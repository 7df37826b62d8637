import { inLanguage } from '@/app/language'
import { useRecord } from '@/components/record'
import { apiTable } from '@/utils/apiTable'
import { granted, request } from '@/utils/request'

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
  useRecord(async (query: { platform: number | string }) => {
    const { categoryList } = await granted(request(apiTable.CatalogList, query))
    return categoryList ?? []
  })

/** One category with its picture and its children. */
export const useCategory = () =>
  useRecord(async (query: { id: number | string }) => {
    const { currentCategory } = await granted(request(apiTable.CatalogCurrent, query))
    return currentCategory
  })

/** Every category under one, each before what hangs from it. */
export const allBelow = (category?: CategoryRow): CategoryRow[] =>
  (category?.childs ?? []).flatMap((child) => [child, ...allBelow(child)])

/** The entries of a strip: first one for all, with the id 0. */
export const withAll = (categories?: { id: number; name: string }[] | null) => [
  { id: 0, name: inLanguage('全部', 'All') },
  ...(categories ?? []),
]
