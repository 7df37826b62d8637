import type { GoodsRow, Product, SpecificationGroup } from '../records'

/** The goods itself, as the detail reply has it: the row of the lists and what only its page shows. */
export interface GoodsInfo extends GoodsRow {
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

export interface GoodsBrand {
  id: number
  name: string
  simpleName?: string
  picUrl: string
  /** 1: not to be shown. */
  usable: number | null
}

export interface GoodsDetail {
  info: GoodsInfo
  attribute: { attribute: string; value: string }[]
  issue: Question[] | null
  brand: GoodsBrand | null
  author?: GoodsRow['author']
  specificationList: SpecificationGroup[]
  productList: Product[]
  userHasCollect: 0 | 1
}

declare module '@/utils/apiTable' {
  interface Replies {
    GoodsDetail: GoodsDetail
  }
}

const isVideo = (url: string) => url.slice(url.lastIndexOf('.') + 1) === 'mp4'

/** The gallery's videos and pictures, each in their order. */
export function splitGallery(gallery: readonly string[] | null | undefined) {
  const files = (gallery ?? []).filter(Boolean)
  return { videos: files.filter(isVideo), pictures: files.filter((url) => !isVideo(url)) }
}

/** The same of a piece; its main picture stands for a gallery that is not there, or not yet. */
export const galleryOf = (piece?: Pick<GoodsRow, 'picUrl'> & { gallery?: string[] }) =>
  splitGallery(piece?.gallery?.length ? piece.gallery : [piece?.picUrl ?? ''])

/** Questions that are about one kind of goods. */
export const questionsAbout = (kind: number, issue: GoodsDetail['issue'] | undefined): Question[] =>
  (issue ?? []).filter(({ goodsType }) => goodsType?.includes(kind))

/** Whether a channel counts its goods down: it lists the goods, and the page was opened from no other one. */
export const countsDownIn = (channel: number, { offShelvesTime, channels }: GoodsInfo, openedFrom: string) =>
  Boolean(offShelvesTime) &&
  channels?.includes(channel) === true &&
  (!openedFrom || Number(openedFrom) === channel)
