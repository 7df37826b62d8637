import { onLoad } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { Mall } from '@/domain/product/records'
import type { ProductQuery } from '@/domain/product/productList'
import { allBelow, useCategories, withAll } from '../category/categories'
import type { Zone } from '../zone'
import { toggled, useFilterChoice } from './filterChoice'

/** Chooses the goods of a zone by a category of its mall, or by some of those below it. */
export function useCategoryFilter({ zone, feed }: Zone) {
  const catalog = useCategories()
  /** Parent 0 stands for all categories. */
  const filter = useFilterChoice({ parentId: 0, checkedId: [] as number[] })
  onLoad(() => void catalog.reload({ platform: Mall.modern }))

  const choice = shallowReactive({
    filter,
    feed,
    get navList() {
      return withAll(catalog.data)
    },
    get chips() {
      return allBelow(catalog.data?.find(({ id }) => id === filter.draft.parentId))
    },
    /** The choice that the list is asked by. */
    get chosen(): ProductQuery {
      const { parentId, checkedId } = filter.applied
      if (checkedId.length) return { categoryId: checkedId.join(',') }
      return parentId ? { parentCategoryId: parentId } : {}
    },
    checkAllCate() {
      feed.forgetSort()
      filter.toggle()
    },
    switchCate(parentId: number) {
      if (parentId !== filter.draft.parentId) Object.assign(filter.draft, { parentId, checkedId: [] })
      if (!parentId) choice.submitQuery()
    },
    checkCate(id: number) {
      filter.draft.checkedId = toggled(filter.draft.checkedId, id)
    },
    resetCate() {
      filter.draft.checkedId = []
    },
    submitQuery() {
      filter.confirm()
      feed.list.clear()
      void zone.getGoodsList(choice.chosen)
    },
    /** All categories again, before another list is asked for. */
    forget() {
      filter.reset()
      filter.confirm()
    },
  })
  return choice
}

export type CategoryFilter = ReturnType<typeof useCategoryFilter>
