import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { useProductList, type ProductListOptions, type ProductQuery } from '@/domain/product/productList'
import { Mall } from '@/domain/product/records'
import { showEndOfListToast } from '@/utils/feedback'
import { useBanners } from './banners'
import { useSubChannels } from './channels'

/** A zone of a mall: banners, and the goods of one part of its channel, the first one at first. */
export function useZone(
  position: string,
  form: ProductListOptions,
  /** Nothing: pieces of all malls, under banners of the main one. */
  mall: Mall | null = Mall.modern,
  /** Goes along with every question. */
  always: ProductQuery = {},
  /** The part that shows where the platform names none. */
  usual = 0,
) {
  const feed = useProductList(form)
  const platform = mall ?? undefined
  const zone = reactive({
    channelId: 0,
    banners: useBanners(mall ?? Mall.main),
    parts: useSubChannels(),

    getGoodsList(fields: ProductQuery = {}) {
      return feed.getGoodsList({ tradingPlatform: platform, channelId: zone.channelId, ...always, ...fields })
    },
  })

  watch(
    () => zone.parts.data,
    (parts) => {
      if (!parts) return
      zone.channelId ||= parts[0]?.id ?? usual
      if (zone.channelId) void zone.getGoodsList()
    },
  )
  onLoad(({ id = '', channelId }: Record<string, string | undefined> = {}) => {
    zone.channelId = Number(channelId) || 0
    void zone.banners.reload({ position })
    void zone.parts.reload({ id, platform })
  })
  // a channel without parts has nothing to ask for
  onReachBottom(() => (zone.parts.empty && !zone.channelId ? showEndOfListToast() : feed.onReachBottom()))

  return { zone, feed }
}

export type Zone = ReturnType<typeof useZone>
