import { onLoad, onReachBottom } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { useClock } from '@/app/clock'
import { useAsyncData } from '@/components/asyncData'
import { useProductList } from '@/domain/product/productList'
import { allKindsExceptPoints } from '@/domain/product/productRoute'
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
  /** URL of the logo. */
  picUrl: string
  desc: string
  goodsNumber: number
  /** Despite its name, 0 means that the brand is active. */
  usable: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    BrandList: { brandList: BrandRow[] | null }
  }
}

/** Returns the brands that have products. If no brand has any, returns all active brands. */
function filterBrands(brands: BrandRow[]): BrandRow[] {
  const brandsWithProducts = brands.filter(({ goodsNumber }) => goodsNumber > 0)
  return brandsWithProducts.length ? brandsWithProducts : brands.filter(({ usable }) => usable === 0)
}

interface BrandPageOptions {
  mall: Mall
  channelId: number
  /** Replaces `channelId` for users who came through the QR code or link of a brand. */
  invitationChannelId: number
}

/** The brands of a mall, and the products of the selected brand, which can be filtered by category. */
export function useBrands(pageOptions: BrandPageOptions) {
  const { mall, channelId, invitationChannelId } = pageOptions
  const products = useProductList({ kindBySaleType: allKindsExceptPoints, hidesSold: true, endText: '' })
  const invitation = useInvitation({ closesOnLeave: true })
  /** Id of the brand in the link that opened the page. */
  let requestedBrandId: string | undefined

  const brandSelection = reactive({
    brandId: '' as number | string,
    /** Id of the selected category; 0 for all categories. */
    categoryId: 0,
    isIntroExpanded: false,
    banners: useBanners(mall),
    brands: useAsyncData(async ({ id }: { id: number }) => {
      const { channels } = await dataOrThrow(request(apiTable.catalogChannel, { id }))
      const subChannelId = channels[0]?.child?.[0]?.id
      if (!subChannelId) return []
      const query = { page: 1, size: 100, channeId: subChannelId, platform: mall }
      const { brandList } = await dataOrThrow(request(apiTable.BrandList, query))
      return filterBrands(brandList ?? [])
    }),
    categories: useAsyncData(async (query: { brandId: number | string }) => {
      const fields = { ...query, tradingPlatform: mall }
      return (await dataOrThrow(request(apiTable.GoodsList, fields))).filterCategoryList ?? []
    }),

    get currentBrand(): BrandRow | undefined {
      return brandSelection.brands.data?.find(({ id }) => String(id) === String(brandSelection.brandId))
    },
    openBrand(id: number | string) {
      Object.assign(brandSelection, { brandId: id, categoryId: 0 })
      void brandSelection.categories.reload({ brandId: id })
      brandSelection.loadProducts()
    },
    selectBrand(id: number) {
      const { name } = brandSelection.brands.data!.find((brand) => brand.id === id)!
      trackEvent('功能相关', '查看品牌相关', 'Click', 'brandpage_brand_click', name)
      brandSelection.openBrand(id)
    },
    toggleIntro() {
      brandSelection.isIntroExpanded = !brandSelection.isIntroExpanded
    },
    selectCategory(id: number) {
      brandSelection.categoryId = id
      // starts the list from its top, even if the category is already selected
      products.list.clear()
      brandSelection.loadProducts()
    },
    loadProducts() {
      void products.load({
        brandId: brandSelection.brandId || undefined,
        sort: 'add_time',
        order: 'desc',
        tradingPlatform: mall,
        categoryId: brandSelection.categoryId || undefined,
      })
    },
  })

  watch(
    () => brandSelection.brands.data,
    (brands) => brands?.length && brandSelection.openBrand(requestedBrandId ?? brands[0].id),
  )

  onLoad(({ brandId, scene, recommendId }: Record<string, string | undefined> = {}) => {
    requestedBrandId = brandId
    let inviterId = recommendId
    if (scene) [requestedBrandId, inviterId] = decodeScene(scene).split('-')
    if (scene || recommendId) {
      session.forgetUser()
      requestedBrandId ??= ''
      if (inviterId)
        void invitation.handleSharedLink(inviterId, { inviterType: 'brand', source: requestedBrandId })
    }
    void brandSelection.banners.reload({ position: '品牌专区' })
    void brandSelection.brands.reload({ id: scene || recommendId ? invitationChannelId : channelId })
  })
  onReachBottom(products.onReachBottom)

  return { pageOptions, brandSelection, products, invitation, clock: useClock() }
}

export type Brands = ReturnType<typeof useBrands>
