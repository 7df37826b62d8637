import { onLoad } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { Mall } from '@/domain/product/records'
import type { ProductQuery } from '@/domain/product/productList'
import { flattenChildren, useCategories, prependAllEntry } from '../category/categories'
import type { ChannelPage } from '../channelPage'
import { toggleItem, useFilterChoice } from './filterChoice'

/** Filters the products of a channel by a category, or by several subcategories of one category. */
export function useCategoryFilter({ channelPage, products }: ChannelPage) {
  const catalog = useCategories()
  /** `parentId` is the selected category, or 0 for all. `checkedIds` are the selected subcategories. */
  const filter = useFilterChoice({ parentId: 0, checkedIds: [] as number[] })
  onLoad(() => void catalog.reload({ platform: Mall.modern }))

  const categoryFilter = shallowReactive({
    filter,
    products,
    get categories() {
      return prependAllEntry(catalog.data)
    },
    get subcategories() {
      return flattenChildren(catalog.data?.find(({ id }) => id === filter.draft.parentId))
    },
    get query(): ProductQuery {
      const { parentId, checkedIds } = filter.applied
      if (checkedIds.length) return { categoryId: checkedIds.join(',') }
      return parentId ? { parentCategoryId: parentId } : {}
    },
    togglePanel() {
      products.resetSort()
      filter.toggle()
    },
    selectCategory(parentId: number) {
      if (parentId !== filter.draft.parentId) Object.assign(filter.draft, { parentId, checkedIds: [] })
      if (!parentId) categoryFilter.apply()
    },
    toggleSubcategory(id: number) {
      filter.draft.checkedIds = toggleItem(filter.draft.checkedIds, id)
    },
    clearSubcategories() {
      filter.draft.checkedIds = []
    },
    apply() {
      filter.confirm()
      products.list.clear()
      void channelPage.loadProducts(categoryFilter.query)
    },
    /** Selects all categories again. Does not reload the list. */
    reset() {
      filter.reset()
      filter.confirm()
    },
  })
  return categoryFilter
}

export type CategoryFilter = ReturnType<typeof useCategoryFilter>
