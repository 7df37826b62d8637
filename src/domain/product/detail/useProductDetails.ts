import { onLoad, onShow } from '@dcloudio/uni-app'
import { shallowReactive, watch } from 'vue'
import { openPage } from '@/app/openPage'
import { useSubmit } from '@/app/submit'
import { useInvitation } from '@/domain/referral/invitation'
import { decodeScene } from '@/domain/referral/inviter'
import { afterNextFrame } from '@/platform/frame'
import { apiTable } from '@/utils/apiTable'
import { isUnknownAmount } from '@/utils/money'
import { dataOrUndefined, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import type { CardRow } from '../records'
import { getCachedPreview } from '../cardPreviewCache'
import { toggleFavorite } from './favorite'
import type { ProductPageBaseConfig } from './pageConfig'
import { useVisitDuration } from './visitDuration'
import type { ProductDetails } from './details'
import { openCustomerService } from './customerService'
import { useProductSharing } from './useProductSharing'

/** A product's QR code contains the product id, such as "123", or "123-1" if it also invites new users. */
const INVITATION_FLAG = '1'
const PRICE_HIDDEN_TEXT = '敬请期待'
const MAX_RELATED_PRODUCTS = 6

/**
 * Query parameters of the page. `scene` is the text of a scanned QR code. Links that a user has shared have
 * `recommand` set to "recommend", and that user's id in `recommandId`.
 */
type Query = Record<'id' | 'scene' | 'recommand' | 'recommandId', string | undefined>

/**
 * Whether the server has sent a price for the product or at least one of its variants. Always true for lots, whose
 * price is the highest bid.
 */
const isPriced = ({ info, productList, auction_info: lot }: ProductDetails): boolean =>
  lot !== undefined || ![info.retailPrice, ...productList.map(({ price }) => price)].every(isUnknownAmount)

/**
 * The product of a page, its favorite state, sharing, related products and invitations, for all sale types. Registers
 * page lifecycle hooks, so it must be called in the `setup` of the page itself.
 */
export function useProductDetails<Config extends ProductPageBaseConfig>(config: Config) {
  const favoriteSubmission = useSubmit()

  const product = shallowReactive({
    config,
    texts: config.createTexts() as ReturnType<Config['createTexts']>,
    invitation: useInvitation({
      fallbackName: config.defaultInviterName,
      closesOnLeave: config.closesInvitationOnLeave,
      hidesProductInvitation: config.hidesProductInvitation,
    }),

    id: 0,
    /** Data of the tapped card, shown until the details have loaded. */
    preview: undefined as CardRow | undefined,
    details: undefined as ProductDetails | undefined,
    isFavorite: false,
    relatedProducts: [] as CardRow[],

    get summary(): CardRow | undefined {
      return product.details?.info ?? product.preview
    },
    get name(): string {
      return product.summary?.name ?? ''
    },
    /** Whether the price has not been announced yet, or is missing in the server's reply. */
    get hasNoPrice(): boolean {
      return (
        product.formatProductPrice(0) === PRICE_HIDDEN_TEXT ||
        (product.details !== undefined && !isPriced(product.details))
      )
    },
    formatProductPrice: (price: number): string => config.formatProductPrice(price, product.id),

    showDetails(details: ProductDetails) {
      // when the details are loaded again, the user may have tapped the favorite button since the request
      if (!product.details) product.isFavorite = details.userHasCollect === 1
      product.details = details
      trackEvent('藏品相关', '访问藏品详情页', 'PageView', 'DetailsPage_View', product.name)
    },
    toggleFavorite: () =>
      favoriteSubmission.run(async () => {
        if (!product.id) return
        const isFavorite = await toggleFavorite(
          !product.isFavorite,
          product.id,
          product.name,
          config.favoriteType,
        )
        product.isFavorite = isFavorite ?? product.isFavorite
      }),
    contactService() {
      if (!product.summary) return openPage('/myService/pages/myService/myService')
      const { id, name, picUrl, retailPrice: price, counterPrice } = product.summary
      openCustomerService({ id, name, picUrl, price, counterPrice, path: `${config.servicePath}?id=${id}` })
    },
    share: useProductSharing(config.path, (): CardRow | undefined => product.summary),
  })

  async function loadRelatedProducts() {
    const data = await dataOrUndefined(request(apiTable.GoodsRelated, { id: product.id }))
    if (data) product.relatedProducts = data.goodsList.slice(0, MAX_RELATED_PRODUCTS)
  }

  onLoad((query) => {
    const { id = '', scene, recommand, recommandId } = (query ?? {}) as Query
    const [scannedProductId = '', invitationFlag] = scene ? decodeScene(scene).split('-') : []
    product.id = parseInt(scannedProductId) || parseInt(id) || 0
    product.preview = getCachedPreview(product.id)
    if (invitationFlag === INVITATION_FLAG && !config.ignoresInvitations)
      void product.invitation.handleProductScan(scannedProductId)
    if (recommand === 'recommend' && recommandId && !session.isSignedIn) {
      void product.invitation.handleSharedLink(recommandId)
    }
  })
  onShow(() => {
    if (product.id) afterNextFrame(loadRelatedProducts)
  })
  // a guest who signs in on this page may already have the product in their favorites
  watch(
    () => session.isSignedIn,
    async (isSignedIn) => {
      if (!isSignedIn || !product.id) return
      const details = await dataOrUndefined(request(apiTable.GoodsDetail, { id: product.id }))
      if (details?.userHasCollect) product.isFavorite = true
    },
  )
  useVisitDuration('藏品详情页', () => product.name)

  return product
}

export type PageProduct<Config extends ProductPageBaseConfig = ProductPageBaseConfig> = ReturnType<
  typeof useProductDetails<Config>
>
