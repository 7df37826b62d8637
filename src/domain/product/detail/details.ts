import type { ProductSummary, Mall, ProductVariant, SpecificationGroup } from '../records'

type SharedField = 'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType' | 'sold'
type SaleField = 'retailPrice' | 'counterPrice' | 'onSellTime' | 'offShelvesTime'

/**
 * The data of a product that all sale types have in common. The bids and times of a lot are in
 * `ProductDetails.auction_info`. The times of a group buy are only in the product lists.
 */
export interface ProductInfo extends Pick<ProductSummary, SharedField | SaleField> {
  /** The mall that sells the product. Defaults to the mall whose page is open. */
  tradingPlatform?: Mall
  /** Pictures and videos. */
  gallery: string[]
  /** One-line description. */
  brief?: string
  /** Description in HTML. */
  detail: string | null
  /** Identity verification level that buyers need. */
  validateLevel?: number | null
  threeDSpaceLink?: string | null
  aRLink?: string | null
  /** Ids of the channels that list the product. */
  channels?: number[] | null
}

export interface Question {
  id: number
  question: string
  answer: string
  /** Product types that the question applies to. */
  goodsType?: number[] | null
}

export interface ProductBrand {
  id: number
  name: string
  simpleName?: string
  picUrl: string
  /** 1: the product page must hide the brand. 0: it may show the brand. `null`: unknown. */
  usable: number | null
}

export interface ProductDetails {
  info: ProductInfo
  /** Properties of the product, such as its material. */
  attribute: { attribute: string; value: string }[]
  /** Frequently asked questions. */
  issue: Question[] | null
  brand: ProductBrand | null
  /** The artist. `on`: the artist has a public profile. */
  author?: { id: number; pic: string; name: string; on: boolean } | null
  specificationList: SpecificationGroup[]
  productList: ProductVariant[]
  /** 1 if the product is one of the user's favorites. */
  userHasCollect: 0 | 1
}

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsDetail: ProductDetails
  }
}

const isVideo = (url: string) => url.slice(url.lastIndexOf('.') + 1) === 'mp4'

export function splitGallery(gallery: readonly string[] | null | undefined) {
  const files = (gallery ?? []).filter(Boolean)
  return { videos: files.filter(isVideo), pictures: files.filter((url) => !isVideo(url)) }
}

/**
 * Returns the product's videos and pictures, or only its main picture if its gallery is missing or hasn't loaded yet.
 */
export const getGallery = (product?: { picUrl: string; gallery?: string[] }) =>
  splitGallery(product?.gallery?.length ? product.gallery : [product?.picUrl ?? ''])

export const filterQuestions = (
  productType: number,
  questions: ProductDetails['issue'] | undefined,
): Question[] => (questions ?? []).filter(({ goodsType }) => goodsType?.includes(productType))

/**
 * Whether to show the countdown of a channel. The channel must list the product, and the page must not have been opened
 * from another channel.
 */
export const showsChannelCountdown = (
  channelId: number,
  { offShelvesTime, channels }: ProductInfo,
  sourceChannelId: string,
) =>
  Boolean(offShelvesTime) &&
  channels?.includes(channelId) === true &&
  (!sourceChannelId || Number(sourceChannelId) === channelId)
