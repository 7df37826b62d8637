import type { ProductSummary, Mall, ProductVariant, SpecificationGroup } from '../records'

type Shared = 'id' | 'name' | 'picUrl' | 'goodsSn' | 'brandId' | 'saleType' | 'sold'
type Priced = 'retailPrice' | 'counterPrice' | 'onSellTime' | 'offShelvesTime'

/**
 * The goods itself, as the detail reply has it. Bids and times of a lot stand beside it, those of a group buy only in
 * the lists.
 */
export interface ProductInfo extends Pick<ProductSummary, Shared | Priced> {
  /** Where it is missing, the page that was opened is the right one. */
  tradingPlatform?: Mall
  /** Pictures and videos. */
  gallery: string[]
  /** One line about it. */
  brief?: string
  /** HTML. */
  detail: string | null
  /** Verification that a buyer needs. */
  validateLevel?: number | null
  threeDSpaceLink?: string | null
  aRLink?: string | null
  channels?: number[] | null
}

export interface Question {
  id: number
  question: string
  answer: string
  /** Kinds of goods that the question is about. */
  goodsType?: number[] | null
}

export interface ProductBrand {
  id: number
  name: string
  simpleName?: string
  picUrl: string
  /** 1: not to be shown. */
  usable: number | null
}

export interface ProductDetails {
  info: ProductInfo
  attribute: { attribute: string; value: string }[]
  issue: Question[] | null
  brand: ProductBrand | null
  author?: { id: number; pic: string; name: string; on: boolean } | null
  specificationList: SpecificationGroup[]
  productList: ProductVariant[]
  userHasCollect: 0 | 1
}

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsDetail: ProductDetails
  }
}

const isVideo = (url: string) => url.slice(url.lastIndexOf('.') + 1) === 'mp4'

/** The gallery's videos and pictures, each in their order. */
export function splitGallery(gallery: readonly string[] | null | undefined) {
  const files = (gallery ?? []).filter(Boolean)
  return { videos: files.filter(isVideo), pictures: files.filter((url) => !isVideo(url)) }
}

/** The same of a piece; its main picture stands for a gallery that is not there, or not yet. */
export const galleryOf = (piece?: { picUrl: string; gallery?: string[] }) =>
  splitGallery(piece?.gallery?.length ? piece.gallery : [piece?.picUrl ?? ''])

/** Questions that are about one kind of goods. */
export const questionsAbout = (kind: number, issue: ProductDetails['issue'] | undefined): Question[] =>
  (issue ?? []).filter(({ goodsType }) => goodsType?.includes(kind))

/** Whether a channel counts its goods down: it lists the goods, and the page was opened from no other one. */
export const countsDownIn = (
  channel: number,
  { offShelvesTime, channels }: ProductInfo,
  openedFrom: string,
) =>
  Boolean(offShelvesTime) &&
  channels?.includes(channel) === true &&
  (!openedFrom || Number(openedFrom) === channel)
