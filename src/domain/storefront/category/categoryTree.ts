import { onLoad } from '@dcloudio/uni-app'
import { computed, reactive, watch } from 'vue'
import { localized, textsFor } from '@/app/language'
import { openPage, type PagePath } from '@/app/openPage'
import { resolveNavType } from '@/domain/mall/tabs'
import { commonTexts } from '@/lang/commonTexts'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'
import { useCategories, useCategory, type CategoryRow } from './categories'

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsCount: { goodsCount: number }
  }
}

export interface CategoryTreeOptions {
  /** Id of the mall. */
  platform: number
  /** Shows the second level as a strip above the third level. */
  hasSecondLevel?: boolean
  /** Also loads the details of the selected category, which are its picture and subcategories. */
  loadsCurrentCategory?: boolean
  /** Shows the number of products in the search field. */
  showsProductCount?: boolean
  /** Taps on the category that is already selected are not reported to the analytics service. */
  ignoresActiveTap?: boolean
}

/** State of the tab that shows the categories of a mall: the category tree and the selected categories. */
export function useCategoryTree(options: CategoryTreeOptions) {
  const categories = useCategories()
  const currentCategory = useCategory()

  const getChildren = (rows: CategoryRow[], id: number | string) =>
    rows.find((category) => category.id === id)?.childs ?? []
  const secondLevel = computed((): CategoryRow[] => getChildren(categories.data ?? [], tree.categoryId))
  const thirdLevel = computed((): CategoryRow[] => getChildren(secondLevel.value, tree.subcategoryId))

  const tree = reactive({
    options,
    categories,
    currentCategory,
    categoryId: '' as number | string,
    subcategoryId: '' as number | string,
    secondLevel,
    thirdLevel,
    /** Undefined until the server has replied. */
    productCount: undefined as number | undefined,
    /** Id of the mall whose tab bar the page shows, see `NavType`. */
    tabBarMall: '' as number | string,

    get searchText(): string {
      const { search, totalPrefix, productsUnit } = textsFor(commonTexts)
      return tree.productCount !== undefined
        ? `${search}, ${[totalPrefix, tree.productCount, productsUnit].join(localized('', ' '))}`
        : search
    },
    selectCategory({ id, name }: CategoryRow) {
      if (id === tree.categoryId && options.ignoresActiveTap) return
      trackEvent('藏品相关', '点击一级分类', 'Click', 'categorypage_categoryI_click', name)
      if (id !== tree.categoryId) tree.openCategory(id)
    },
    selectSubcategory(id: number | string) {
      tree.subcategoryId = id
    },
    openCategory(id: number | string) {
      tree.categoryId = id
      tree.subcategoryId = tree.secondLevel[0]?.id ?? ''
      if (options.loadsCurrentCategory) currentCategory.reload({ id })
    },
    openSearch(path: PagePath, tradingType: number) {
      trackEvent('功能相关', '点击搜索', 'Click', 'homepage_search_click', '分类页搜索')
      openPage(path, { tradingType })
    },
  })

  watch(
    () => categories.data,
    (rows) => rows?.length && tree.openCategory(rows[0].id),
  )
  onLoad(({ navtype }: { navtype?: string } = {}) => {
    categories.reload({ platform: options.platform })
    if (options.showsProductCount)
      dataOrUndefined(request(apiTable.GoodsCount)).then((data) => {
        if (data) tree.productCount = data.goodsCount
      })
    tree.tabBarMall = resolveNavType(navtype)
  })
  return tree
}

export type CategoryTree = ReturnType<typeof useCategoryTree>
