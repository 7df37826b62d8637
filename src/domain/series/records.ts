/** Medium of an artwork. */
export const Medium = { picture: 1, audio: 2, video: 3, text: 4 } as const
export type Medium = (typeof Medium)[keyof typeof Medium]

/** How a series is sold: each artwork separately, or as a random draw. */
export const SeriesType = { works: 1, draw: 2 } as const
export type SeriesType = (typeof SeriesType)[keyof typeof SeriesType]

/** Whether an issue consists of a single artwork or a series of several. */
export const IssueType = { single: 1, series: 2 } as const
export type IssueType = (typeof IssueType)[keyof typeof IssueType]

/** A person or institution that creates artworks or publishes series. */
export interface Creator {
  id: number
  name: string
  pic: string
  desc: string
}

export interface Artwork {
  id: number
  name: string
  type: Medium
  /** URL of the picture, audio or video; for a text artwork, the text itself. */
  works: string
  nftStars: Creator[] | null
}

export interface Series {
  id: number
  name: string
  pic: string
  publishTime: string
  /** Start of the sale; null if it has always been on sale. */
  startTime: string | null
  /** Price of one copy or one draw. */
  price: number
  /** Escaped HTML. */
  desc: string | null
  nftStars: Creator[] | null
}

/** Reward for collecting all artworks of a series. */
export interface Reward {
  name: string
  rule: string
  pic: string | null
}

export interface SeriesOnSale extends Series {
  seriesType: SeriesType
  /** Copies left. */
  number: number
  /** Copies issued. */
  sumNumber: number
}

export interface ArtworkOnSale extends Artwork {
  price: number
  sumNumber: number
  soldNumber: number
}

export interface SeriesDetails {
  /** The series itself. */
  seriesDetailsVo: SeriesOnSale
  nftReward: Reward | null
  /** The artworks of the series. */
  worksListVo: ArtworkOnSale[]
}

/** Details that artworks on sale and owned copies have in common. */
interface ArtworkInfo extends Omit<Artwork, 'id'> {
  seriesId: number
  /** Escaped HTML. */
  desc: string | null
  /** Copies issued. */
  number: number
  /** Issue price of one copy. */
  worksPrice: number
}

export interface ArtworkDetails extends ArtworkInfo {
  id: number
  seriesType: SeriesType
  /** Separated by commas. */
  labels: string | null
  /** Copies sold. */
  soldNumber: number
}

/** A numbered copy of an artwork. Its number is the id it was requested by. */
export interface ArtworkCopy extends ArtworkInfo {
  /** Id on the blockchain. */
  bid: string
  /** The copy is on sale. */
  onSell: boolean
  /** The owner is giving it away and has not paid the fee for the transfer yet. */
  onGiving: boolean
  /** Percentage of each sale that goes to the creators. */
  royalty: number
  /** Ownership history, latest first; `chainContent` is JSON. */
  blockInfo: { data: { chainContent: string }[] } | null
}

/** A series with the copies that the user owns. */
export interface OwnedSeries extends Series {
  nftReward: Reward | null
  nftWorks: (Artwork & { userHaveWorks: number[] | null })[]
}

/** Entry of the user's collection: copies from a series, a collectible from the digital mall, or both in one row. */
export interface CollectionEntry {
  name: string
  /** Series id; missing for collectibles from the digital mall. */
  id?: number
  pic: string
  /** Copies that the user owns. */
  number: number
  /** Product id of the collectible; 0 if the entry is only a series. */
  goodsId: number
  goodsPic: string
  /** Serial number of the user's copy of the collectible. */
  userGoodsNum: number
  /** Key that decrypts the signature. */
  password: string
  /** The owner's private signature. */
  digitalSource: string
  /** URL of the copy's page, which contains the encrypted signature. */
  digitalCode: string
}

export interface MarketConsignment {
  /** Consignment id. */
  id: number
  /** Id of the artwork copy. */
  userWorksId: number
  /** Id of the seller. */
  userId: number
  name: string
  /** Names of the creators. */
  starName: string
  seriesPic: string
  price: number
}

/** An artwork copy that the user has put on sale. */
export interface Consignment {
  id: number
  userWorksId: number
  name: string
  type: Medium
  pic: string
  seriesPic: string
  price: number
  onSell: boolean
  createTime: string
}

/** A completed sale of a consigned copy. */
export interface SoldConsignment extends Consignment {
  seller: string
  buyer: string
  /** Avatar of the other user, whether buyer or seller. */
  sellerPic: string
}

/** A gift. Despite their names, `seller` is the recipient of a sent gift, and `buyer` the sender of a received one. */
export interface Gift {
  id: number
  name: string
  seriesPic: string
  createTime: string
  seller?: string
  sellerPic?: string
  buyer?: string
  buyerPic?: string
}

export interface Gifts {
  data: Gift[]
  total: number
}

export interface GiftRecipient {
  id: number
  nickname: string
  avatar: string
}

export interface CreatedArtwork extends Omit<Artwork, 'nftStars'> {
  seriesCoverImg: string
  number: number
  soldNumber: number
  worksPrice: number
}

export interface PublishedSeries {
  id: number
  name: string
  pic: string
  /** 1: publicly visible. */
  published: number
  issueType: IssueType
  nftWorks: Pick<Artwork, 'id' | 'type' | 'works'>[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    getSeriesDetail: SeriesDetails
    workDetail: { works: ArtworkDetails }
    givulgeDetail: ArtworkCopy
    uerHaveDetail: OwnedSeries
    xlUerHave: CollectionEntry[]
    /** These four return the id of the order to pay. */
    buySystemWorks: number
    buyWork: number
    buyPersonalWorks: number
    transToUser: number
    getStartsWorks: CreatedArtwork[]
    getIssued: PublishedSeries[]
    getDivulge: MarketConsignment[]
    sellingWorks: Consignment[]
    soldWorks: SoldConsignment[]
    gotWorks: SoldConsignment[]
    getGifted: Gifts
    getMyGifts: Gifts
    getUserOfMobile: GiftRecipient[]
  }
}
