import { onLoad, onReachBottom, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { useGoodsFeed, type FeedForm } from '@/domain/goods/goodsFeed'
import { apiTable } from '@/utils/apiTable'
import { dataOf, request } from '@/utils/request'

interface Entry {
  id: number
  name: string
}

interface Neighbours {
  brotherCategory: Entry[]
  currentCategory: Entry
  parentCategory: Entry
}

/** Channels that carry a picture of their own. */
const pictured = ['100101', '100103', '100108']

/** The goods of a category, or of a channel, with a strip of its neighbours. */
export function useCategoryList(form: FeedForm) {
  const feed = useGoodsFeed({ covers: true, ...form })
  let newest = 0

  const category = reactive({
    id: 0,
    /** Any text: `id` is a channel. */
    type: '',
    platform: '',
    navList: [] as Entry[],
    /** Pictures of the channel's carousel. */
    bannerList: [] as string[],
    failed: false,

    /** Also the strip of the children, when the category has any: then the first one is listed. */
    async getCategoryInfo() {
      const mine = ++newest
      category.failed = false
      const data = await dataOf(request<Neighbours>(apiTable.GoodsCategory, { id: category.id }))
      if (mine !== newest) return
      category.failed = !data
      if (!data) return
      const { brotherCategory, currentCategory, parentCategory } = data
      if (parentCategory.id === category.id) category.id = currentCategory.id
      category.navList = brotherCategory
      globalData.modifiyNav(parentCategory.name)
      await feed.getGoodsList({
        tradingPlatform: category.platform,
        ...(category.type ? { channelId: category.id, categoryId: '' } : { categoryId: category.id }),
      })
    },
    switchCate(id: number) {
      if (id === category.id) return
      category.id = id
      feed.list.clear()
      category.getCategoryInfo()
    },
  })

  onLoad(({ id, type = '', platform = '' }: Record<string, string | undefined> = {}) => {
    if (id) {
      Object.assign(category, { id: parseInt(id) || 0, type, platform })
      const copies = type === 'indexNav' && pictured.includes(id) ? 3 : 0
      category.bannerList = Array<string>(copies).fill(`/static/first/channel${id}.jpg`)
    }
    category.getCategoryInfo()
  })
  onReachBottom(feed.onReachBottom)
  // a late reply would put its title on the page below
  onUnload(() => void newest++)

  return { category, feed }
}

export type CategoryList = ReturnType<typeof useCategoryList>
