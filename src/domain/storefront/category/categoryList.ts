import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { useAsyncData } from '@/components/asyncData'
import { useProductList, type ProductListOptions } from '@/domain/product/productList'
import { channels } from '@/settings/channels'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

interface StripCategory {
  id: number
  name: string
}

/** A category and the other categories of its level. */
interface CategorySiblings {
  /** All categories of the level, including the current one. */
  brotherCategory: StripCategory[]
  currentCategory: Pick<StripCategory, 'id'>
  /** Null for top-level categories. */
  parentCategory: StripCategory | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsCategory: CategorySiblings
  }
}

/** Loads the products of a category or channel, and the other categories of the same level for the strip above them. */
export function useCategoryList(options: ProductListOptions) {
  const products = useProductList(options)
  const siblings = useAsyncData((query: { id?: number }) =>
    dataOrThrow(request(apiTable.GoodsCategory, query)),
  )

  const category = reactive({
    id: 0,
    /** If this text is not empty, `id` is the id of a channel instead of a category. */
    type: '',
    /** Id of the mall. */
    platform: '',
    entries: [] as StripCategory[],
    bannerPictures: [] as string[],
    siblings,

    selectCategory(id: number) {
      if (id === category.id) return
      category.id = id
      updateBanner()
      products.list.clear()
      siblings.reload({ id })
    },
  })

  /** Shows the banner of the chosen channel. Categories and most channels have none. */
  function updateBanner() {
    const hasBanner = category.type === 'indexNav' && channels.withOwnBanner.includes(category.id)
    category.bannerPictures = Array<string>(hasBanner ? 3 : 0).fill(`/static/first/channel${category.id}.jpg`)
  }

  /**
   * Shows the categories in the strip. If the requested category has subcategories, the server returns these instead of
   * the categories of the same level. The first subcategory is then selected.
   */
  watch(
    () => siblings.data,
    (data) => {
      if (!data) return
      const { brotherCategory, currentCategory } = data
      const parentCategory =
        data.parentCategory ?? brotherCategory.find(({ id }) => id === currentCategory.id)
      if (parentCategory?.id === category.id) category.id = currentCategory.id
      category.entries = brotherCategory
      if (parentCategory) globalData.setPageTitle(parentCategory.name)
      void products.load({
        tradingPlatform: category.platform,
        ...(category.type ? { channelId: category.id, categoryId: '' } : { categoryId: category.id }),
      })
    },
  )

  onLoad(({ id, type = '', platform = '' }: Record<string, string | undefined> = {}) => {
    if (id) {
      Object.assign(category, { id: parseInt(id) || 0, type, platform })
      updateBanner()
    }
    siblings.reload({ id: category.id })
  })
  onReachBottom(products.onReachBottom)

  return { category, products }
}

export type CategoryList = ReturnType<typeof useCategoryList>
