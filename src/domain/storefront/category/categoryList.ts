import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { useAsyncData } from '@/components/asyncData'
import { useProductList, type ProductListOptions } from '@/domain/product/productList'
import { channels } from '@/settings/channels'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request } from '@/utils/request'

interface Entry {
  id: number
  name: string
}

interface Neighbours {
  brotherCategory: Entry[]
  currentCategory: Pick<Entry, 'id'>
  /** A first-level category has none. */
  parentCategory: Entry | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsCategory: Neighbours
  }
}

/** The goods of a category, or of a channel, with a strip of its neighbours. */
export function useCategoryList(form: ProductListOptions) {
  const feed = useProductList(form)
  const neighbours = useAsyncData((query: { id?: number }) =>
    dataOrThrow(request(apiTable.GoodsCategory, query)),
  )

  const category = reactive({
    id: 0,
    /** Any text: `id` is a channel. */
    type: '',
    platform: '',
    navList: [] as Entry[],
    /** Pictures of the channel's carousel. */
    bannerList: [] as string[],
    neighbours,

    switchCate(id: number) {
      if (id === category.id) return
      category.id = id
      feed.list.clear()
      neighbours.reload({ id })
    },
  })

  /** A category with children comes with their strip, and the first one is listed. */
  watch(
    () => neighbours.data,
    (data) => {
      if (!data) return
      const { brotherCategory, currentCategory } = data
      const parentCategory =
        data.parentCategory ?? brotherCategory.find(({ id }) => id === currentCategory.id)
      if (parentCategory?.id === category.id) category.id = currentCategory.id
      category.navList = brotherCategory
      if (parentCategory) globalData.modifiyNav(parentCategory.name)
      void feed.getGoodsList({
        tradingPlatform: category.platform,
        ...(category.type ? { channelId: category.id, categoryId: '' } : { categoryId: category.id }),
      })
    },
  )

  onLoad(({ id, type = '', platform = '' }: Record<string, string | undefined> = {}) => {
    if (id) {
      Object.assign(category, { id: parseInt(id) || 0, type, platform })
      const copies = type === 'indexNav' && channels.pictured.includes(Number(id)) ? 3 : 0
      category.bannerList = Array<string>(copies).fill(`/static/first/channel${id}.jpg`)
    }
    neighbours.reload({ id: category.id })
  })
  onReachBottom(feed.onReachBottom)

  return { category, feed }
}

export type CategoryList = ReturnType<typeof useCategoryList>
