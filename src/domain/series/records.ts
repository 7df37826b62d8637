/** What a work is made of. */
export const Medium = { picture: 1, audio: 2, video: 3, text: 4 } as const
export type Medium = (typeof Medium)[keyof typeof Medium]

/** How a series is sold: each work by itself, or by drawing lots. */
export const SeriesType = { works: 1, draw: 2 } as const
export type SeriesType = (typeof SeriesType)[keyof typeof SeriesType]

/** How a series came out: one work alone, or several together. */
export const IssueType = { single: 1, series: 2 } as const
export type IssueType = (typeof IssueType)[keyof typeof IssueType]

/** Who creates works or publishes series. */
export interface Star {
  id: number
  name: string
  pic: string
  desc: string
}

export interface Work {
  id: number
  name: string
  type: Medium
  /** The address of the picture, sound or film; of a text the text itself. */
  works: string
  nftStars: Star[] | null
}

export interface Series {
  id: number
  name: string
  pic: string
  publishTime: string
  /** When its sale starts; nothing: it has always been on sale. */
  startTime: string | null
  /** Of one copy, or of one draw. */
  price: number
  /** Escaped HTML. */
  desc: string | null
  nftStars: Star[] | null
}

/** For whoever has the whole series. */
export interface Reward {
  name: string
  rule: string
  pic: string | null
}

export interface SeriesOnSale extends Series {
  seriesType: SeriesType
  /** Copies that are left, and copies that were issued. */
  number: number
  sumNumber: number
}

export interface WorkOnSale extends Work {
  price: number
  sumNumber: number
  soldNumber: number
}

export interface SeriesRecord {
  seriesDetailsVo: SeriesOnSale
  nftReward: Reward | null
  worksListVo: WorkOnSale[]
}

/** What is told of a work whoever has it. */
interface WorkFacts extends Omit<Work, 'id'> {
  seriesId: number
  /** Escaped HTML. */
  desc: string | null
  /** Copies issued. */
  number: number
  /** Of one copy, when it came out. */
  worksPrice: number
}

export interface NewWork extends WorkFacts {
  id: number
  seriesType: SeriesType
  /** Separated by commas. */
  labels: string | null
  /** How many of the copies. */
  soldNumber: number
}

/** One numbered copy of a work; whoever asks for it knows its number. */
export interface Copy extends WorkFacts {
  /** On the chain. */
  bid: string
  onSell: boolean
  /** It is being given away, and the gift is not paid yet. */
  onGiving: boolean
  /** Percent of each sale that go to the creators. */
  royalty: number
  /** What has become of it, the latest first; `chainContent` is JSON. */
  blockInfo: { data: { chainContent: string }[] } | null
}

/** A series with the copies that the user has of it. */
export interface OwnedSeries extends Series {
  nftReward: Reward | null
  nftWorks: (Work & { userHaveWorks: number[] | null })[]
}

/** A line of the collection: a series that the user has copies of, or a piece in the museum, or both in one. */
export interface Collected {
  name: string
  /** Of the series; a collectible from the digital section has none. */
  id?: number
  pic: string
  /** Copies that the user has. */
  number: number
  /** Of the piece; 0 where only the series is told. */
  goodsId: number
  goodsPic: string
  userGoodsNum: number
  password: string
  /** The private signature. */
  digitalSource: string
  digitalCode: string
}

export interface MarketRow {
  /** Of the consignment. */
  id: number
  /** Of the copy. */
  userWorksId: number
  userId: number
  name: string
  starName: string
  seriesPic: string
  price: number
}

/** A consignment of the user's own. */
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

/** A consigned work that found its buyer; the picture is that of the other side. */
export interface Trade extends Consignment {
  seller: string
  buyer: string
  sellerPic: string
}

/** A gift: who got what was given is its `seller`, who gave what was received its `buyer`. */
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

export interface Receiver {
  id: number
  nickname: string
  avatar: string
}

export interface CreatedWork extends Omit<Work, 'nftStars'> {
  seriesCoverImg: string
  number: number
  soldNumber: number
  worksPrice: number
}

export interface PublishedSeries {
  id: number
  name: string
  pic: string
  /** 1: for everybody to see. */
  published: number
  issueType: IssueType
  nftWorks: Pick<Work, 'id' | 'type' | 'works'>[]
}

declare module '@/utils/apiTable' {
  interface Replies {
    getSeriesDetail: SeriesRecord
    workDetail: { works: NewWork }
    givulgeDetail: Copy
    uerHaveDetail: OwnedSeries
    xlUerHave: Collected[]
    /** Ids of the orders that are paid next. */
    buySystemWorks: number
    buyWork: number
    buyPersonalWorks: number
    transToUser: number
    getStartsWorks: CreatedWork[]
    getIssued: PublishedSeries[]
    getDivulge: MarketRow[]
    sellingWorks: Consignment[]
    soldWorks: Trade[]
    gotWorks: Trade[]
    getGifted: Gifts
    getMyGifts: Gifts
    getUserOfMobile: Receiver[]
  }
}
