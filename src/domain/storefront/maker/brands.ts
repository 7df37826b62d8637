import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { useClock } from '@/app/clock'
import { useAsyncData } from '@/components/asyncData'
import { useProductList } from '@/domain/product/productList'
import { exceptPoints } from '@/domain/product/productRoute'
import type { Mall } from '@/domain/product/records'
import { useInvitation } from '@/domain/referral/invitation'
import { decodeScene } from '@/domain/referral/inviter'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import { useBanners } from '../banners'

export interface BrandRow {
  id: number
  name: string
  simpleName: string
  picUrl: string
  desc: string
  goodsNumber: number
  /** 0: in use. */
  usable: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    BrandList: { brandList: BrandRow[] | null }
  }
}

/** Brands with goods; where none has any, those in use. */
function shownBrands(brands: BrandRow[]): BrandRow[] {
  const full = brands.filter(({ goodsNumber }) => goodsNumber > 0)
  return full.length ? full : brands.filter(({ usable }) => usable === 0)
}

interface BrandForm {
  mall: Mall
  channel: number
  /** For who comes by a code or link of a brand. */
  invitedTo: number
}

/** The brands of a mall, and the goods of the chosen one by their categories. */
export function useBrands(page: BrandForm) {
  const { mall, channel, invitedTo } = page
  const feed = useProductList({ kinds: exceptPoints, unsold: true, end: '' })
  const invitation = useInvitation({ once: true })
  /** The brand that the page was opened for. */
  let asked: string | undefined

  const shop = reactive({
    switchId: '' as number | string,
    /** 0 stands for all. */
    categoryId: 0,
    isOpen: false,
    banner: useBanners(mall),
    brands: useAsyncData(async ({ id }: { id: number }) => {
      const { channels } = await dataOrThrow(request(apiTable.catalogChannel, { id }))
      const channeId = channels[0]?.child?.[0]?.id
      if (!channeId) return []
      const query = { page: 1, size: 100, channeId, platform: mall }
      const { brandList } = await dataOrThrow(request(apiTable.BrandList, query))
      return shownBrands(brandList ?? [])
    }),
    categories: useAsyncData(async (query: { brandId: number | string }) => {
      const fields = { ...query, tradingPlatform: mall }
      return (await dataOrThrow(request(apiTable.GoodsList, fields))).filterCategoryList ?? []
    }),

    get current(): BrandRow | undefined {
      return shop.brands.data?.find(({ id }) => String(id) === String(shop.switchId))
    },
    choose(id: number | string) {
      Object.assign(shop, { switchId: id, categoryId: 0 })
      void shop.categories.reload({ brandId: id })
      shop.getGoodsList()
    },
    switchBrand(id: number) {
      const { name } = shop.brands.data!.find((brand) => brand.id === id)!
      trackEvent('功能相关', '查看品牌相关', 'Click', 'brandpage_brand_click', name)
      shop.choose(id)
    },
    openDesc() {
      shop.isOpen = !shop.isOpen
    },
    changeCata(id: number) {
      shop.categoryId = id
      shop.getGoodsList()
    },
    getGoodsList() {
      void feed.getGoodsList({
        brandId: shop.switchId || undefined,
        sort: 'add_time',
        order: 'desc',
        tradingPlatform: mall,
        categoryId: shop.categoryId || undefined,
      })
    },
  })

  watch(
    () => shop.brands.data,
    (brands) => brands?.length && shop.choose(asked ?? brands[0].id),
  )

  onLoad(({ brandId, scene, recommendId }: Record<string, string | undefined> = {}) => {
    asked = brandId
    let inviter = recommendId
    if (scene) [asked, inviter] = decodeScene(scene).split('-')
    if (scene || recommendId) {
      session.forgetUser()
      asked ??= ''
      if (inviter) void invitation.fromUser(inviter, { sign: 'brand', source: asked })
    }
    void shop.banner.reload({ position: '品牌专区' })
    void shop.brands.reload({ id: scene || recommendId ? invitedTo : channel })
  })
  onReachBottom(feed.onReachBottom)

  return { page, shop, feed, invitation, clock: useClock() }
}

export type Brands = ReturnType<typeof useBrands>
