export const Medium = { picture: 1, audio: 2, video: 3, text: 4 } as const
export type Medium = (typeof Medium)[keyof typeof Medium]

/** How a series is sold: buyers choose an artwork (`choice`) or get a random one (`draw`). */
export const SeriesType = { choice: 1, draw: 2 } as const
export type SeriesType = (typeof SeriesType)[keyof typeof SeriesType]

/** Whether a published series consists of a single artwork or of several. */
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
  /** The artwork itself: the URL of a picture, audio or video, or the content of a text. */
  works: string
  /** The creators of the artwork. */
  nftStars: Creator[] | null
}

/** A series of artworks, which are sold as numbered copies. */
export interface Series {
  id: number
  name: string
  /** URL of the cover picture. */
  pic: string
  publishTime: string
  /** When the sale starts; null if the series has always been on sale. */
  startTime: string | null
  /** Price of one copy or one draw in yuan. */
  price: number
  /** Description as escaped HTML. */
  desc: string | null
  /** The publishers of the series. */
  nftStars: Creator[] | null
}

/** Reward for collecting all artworks of a series. */
export interface Reward {
  name: string
  /** What the user has to do for the reward. */
  rule: string
  pic: string | null
}

/** A series with the numbers that its sale page displays. */
export interface SeriesOnSale extends Series {
  seriesType: SeriesType
  /** Number of copies that are left. */
  number: number
  /** Number of copies that were issued. */
  sumNumber: number
}

export interface ArtworkOnSale extends Artwork {
  /** Price of one copy in yuan. */
  price: number
  /** Number of copies that were issued. */
  sumNumber: number
  soldNumber: number
}

export interface SeriesDetails {
  seriesDetailsVo: SeriesOnSale
  nftReward: Reward | null
  worksListVo: ArtworkOnSale[]
}

/** Details that artworks on sale and owned copies have in common. */
interface ArtworkInfo extends Omit<Artwork, 'id'> {
  seriesId: number
  /** Description as escaped HTML. */
  desc: string | null
  /** Number of copies that were issued. */
  number: number
  /** Price in yuan at which the platform sells one copy. */
  worksPrice: number
}

/** The details of an artwork that is on sale. */
export interface ArtworkDetails extends ArtworkInfo {
  id: number
  seriesType: SeriesType
  /** Labels that describe the artwork, separated by commas. */
  labels: string | null
  soldNumber: number
}

/** A numbered copy of an artwork. The number is missing, because requests for a copy already contain it. */
export interface ArtworkCopy extends ArtworkInfo {
  /** Id of the copy on the blockchain. */
  bid: string
  /** Whether the owner has put the copy on sale. */
  onSell: boolean
  /** Whether the owner is giving the copy away and has not paid the transfer fee yet. */
  onGiving: boolean
  /** Share of the price that the creators get for each sale, in per cent. */
  royalty: number
  /** The owners of the copy, latest first. `chainContent` is JSON, see `ownershipHistory.ts`. */
  blockInfo: { data: { chainContent: string }[] } | null
}

/** A series with the copies that the user owns. */
export interface OwnedSeries extends Series {
  nftReward: Reward | null
  /** The artworks. `userHaveWorks` are the ids of the copies that the user owns. */
  nftWorks: (Artwork & { userHaveWorks: number[] | null })[]
}

/**
 * An entry of the user's collection. It can contain copies from a series, a collectible from the digital mall, or both.
 */
export interface CollectionEntry {
  name: string
  /** Series id; missing for collectibles from the digital mall. */
  id?: number
  /** Cover picture of the series. */
  pic: string
  /** Number of copies that the user owns. */
  number: number
  /** Product id of the collectible; 0 if the entry only contains copies from a series. */
  goodsId: number
  goodsPic: string
  /** Serial number of the user's copy of the collectible. */
  userGoodsNum: number
  /** Key that decrypts the owner's private signature. */
  password: string
  /** The private signature: a text that the owner has attached to the copy. */
  digitalSource: string
  /** URL of the copy's page. One of its parameters is the encrypted private signature. */
  digitalCode: string
}

/** An artwork copy that any user has put on sale. */
export interface MarketConsignment {
  id: number
  /** Id of the artwork copy. */
  userWorksId: number
  /** Id of the seller. */
  userId: number
  /** Name of the artwork. */
  name: string
  /** Names of the creators. */
  starName: string
  seriesPic: string
  /** Price in yuan. */
  price: number
}

/** An artwork copy that the user has put on sale. */
export interface Consignment {
  id: number
  /** Id of the artwork copy. */
  userWorksId: number
  /** Name of the artwork. */
  name: string
  type: Medium
  /** URL of the artwork itself. */
  pic: string
  seriesPic: string
  /** Price in yuan. */
  price: number
  onSell: boolean
  /** When the copy was put on sale or, if it has been sold, when it was sold. */
  createTime: string
}

/** A completed sale of a consigned copy. */
export interface SoldConsignment extends Consignment {
  /** Name of the seller. */
  seller: string
  /** Name of the buyer. */
  buyer: string
  /** Avatar of the seller or, if the signed-in user is the seller, of the buyer. */
  sellerPic: string
}

/** An artwork copy that was given to another user. */
export interface Gift {
  id: number
  /** Name of the artwork. */
  name: string
  seriesPic: string
  /** When the user gave or received the gift. */
  createTime: string
  /** Despite its name: the user who has received the gift. Only set for gifts that the user has sent. */
  seller?: string
  /** Avatar of the user in `seller`. */
  sellerPic?: string
  /** Despite its name: the user who has sent the gift. Only set for gifts that the user has received. */
  buyer?: string
  /** Avatar of the user in `buyer`. */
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

export interface CreatorPageArtwork extends Omit<Artwork, 'nftStars'> {
  seriesCoverImg: string
  /** Number of copies that were issued. */
  number: number
  soldNumber: number
  /** Price in yuan at which the platform sells one copy. */
  worksPrice: number
}

export interface PublishedSeries {
  id: number
  name: string
  /** URL of the cover picture. */
  pic: string
  /** 1 if all users can see the series. */
  published: number
  /** `single` if the series consists of only one artwork. */
  issueType: IssueType
  nftWorks: Pick<Artwork, 'id' | 'type' | 'works'>[]
}

/** A purchase of digital artworks from a series. */
export interface SeriesOrder {
  seriesPic: string
  seriesName: string
  /** Quantity. */
  number: number
  payTime: string
  orderSn: string
  /** Total price, in yuan. */
  price: number
  seriesId: number
}

declare module '@/utils/apiTable' {
  interface Replies {
    getSeriesDetail: SeriesDetails
    /** An artwork that is on sale. The field `works` contains only this one artwork. */
    workDetail: { works: ArtworkDetails }
    givulgeDetail: ArtworkCopy
    uerHaveDetail: OwnedSeries
    xlUerHave: CollectionEntry[]
    seriesOrder: SeriesOrder[]
    /** Orders copies of a series or, if it is sold by draws, random ones. Returns the id of the order to pay. */
    buySystemWorks: number
    /** Orders copies of an artwork. Returns the id of the order to pay. */
    buyWork: number
    /** Orders a copy that another user sells. Returns the id of the order to pay. */
    buyPersonalWorks: number
    /** Gives a copy to another user. Returns the id of the order for the transfer fee. */
    transToUser: number
    getStartsWorks: CreatorPageArtwork[]
    getIssued: PublishedSeries[]
    getDivulge: MarketConsignment[]
    /** Copies that the signed-in user has put on sale. */
    sellingWorks: Consignment[]
    /** Copies that the user has sold to other users. */
    soldWorks: SoldConsignment[]
    /** Copies that the user has bought from other users. */
    gotWorks: SoldConsignment[]
    /** Gifts that the user has sent. */
    getGifted: Gifts
    /** Gifts that the user has received. */
    getMyGifts: Gifts
    /** Users with a given phone number. */
    getUserOfMobile: GiftRecipient[]
  }
}
