import { onLoad } from '@dcloudio/uni-app'
import { computed, reactive, watch } from 'vue'
import { localized, textsFor } from '@/app/language'
import { openPage, type PagePath } from '@/app/openPage'
import { navtypeOf } from '@/domain/mall/tabs'
import { first } from '@/lang/first'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'
import { useCategories, useCategory, type CategoryRow } from './categories'

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsCount: { goodsCount: number }
  }
}

export interface CategoryTreeOptions {
  platform: number
  /** A second level stands in a strip above the third. */
  deep?: boolean
  /** The record of the chosen category is asked for as well: its picture, its children. */
  withCurrent?: boolean
  /** The search entry tells how many goods there are. */
  counts?: boolean
  /** The category that is open already is no tap to record. */
  quiet?: boolean
}

/** The tab "分类" of a mall: its categories, and what hangs from the chosen one. */
export function useCategoryTree(form: CategoryTreeOptions) {
  const categoryList = useCategories()
  const currentCategory = useCategory()

  const childs = (rows: CategoryRow[], id: number | string) => rows.find((row) => row.id === id)?.childs ?? []
  const secondLlevelList = computed((): CategoryRow[] => childs(categoryList.data ?? [], tree.parentid))
  const threeLlevelList = computed((): CategoryRow[] => childs(secondLlevelList.value, tree.secondid))

  const tree = reactive({
    form,
    categoryList,
    currentCategory,
    parentid: '' as number | string,
    secondid: '' as number | string,
    secondLlevelList,
    threeLlevelList,
    goodsCount: 0,
    navtype: '' as number | string,

    get searchText(): string {
      const { search, altogether, commodity } = textsFor(first)
      return form.counts
        ? `${search}, ${[altogether, tree.goodsCount, commodity].join(localized('', ' '))}`
        : search
    },
    switchCate({ id, name }: CategoryRow) {
      if (id === tree.parentid && form.quiet) return
      trackEvent('藏品相关', '点击一级分类', 'Click', 'categorypage_categoryI_click', name)
      if (id !== tree.parentid) tree.open(id)
    },
    switchCate1(id: number | string) {
      tree.secondid = id
    },
    open(id: number | string) {
      tree.parentid = id
      tree.secondid = tree.secondLlevelList[0]?.id ?? ''
      if (form.withCurrent) currentCategory.reload({ id })
    },
    goPages(path: PagePath, tradingType: number) {
      trackEvent('功能相关', '点击搜索', 'Click', 'homepage_search_click', '分类页搜索')
      openPage(path, { tradingType })
    },
  })

  watch(
    () => categoryList.data,
    (rows) => rows?.length && tree.open(rows[0].id),
  )
  onLoad(({ navtype }: { navtype?: string } = {}) => {
    categoryList.reload({ platform: form.platform })
    if (form.counts)
      dataOrUndefined(request(apiTable.GoodsCount)).then((data) => {
        if (data) tree.goodsCount = data.goodsCount
      })
    tree.navtype = navtypeOf(navtype)
  })
  return tree
}

export type CategoryTree = ReturnType<typeof useCategoryTree>
