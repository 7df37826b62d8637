/** Pictures of one kind of document; missing, null or empty if there are none. */
type Documents = { src: string }[] | null

export interface Certificates {
  /** `jdzs` are appraisals, `pgzs` valuations. */
  Other?: { jdzs?: Documents; pgzs?: Documents } | null
  Ownership?: { owner_proof?: Documents; proof?: Documents } | null
  Truth?: { other_cert?: Documents } | null
  ConfirmPrice?: { other_cert?: Documents } | null
}

/** The blockchain record of a registered product. */
export interface ChainArtInfo {
  artworkDetailsVo: { artBid: string; blockTime: string; subjectsId: string } | null
  traceability_cert?: Certificates | null
  /** HTML that contains the picture of the blockchain certificate. */
  certificateInfo?: string | null
  /** Picture of the ownership statement. */
  book?: string | null
}

export interface CustodyPlace {
  /** Picture of the warehouse. */
  whImg?: string | null
  /** Address of the warehouse. */
  addr?: string | null
}

/** Where the product is kept: storage places if the platform stores it, otherwise a text. */
export type ChainTrustInfo =
  | { continueSave: true; addr: { data?: { data?: CustodyPlace[] | null } | null } | null }
  | { continueSave: false; addr: string | null }

export interface ChainExchangeRow {
  /** Blockchain id of the transaction. */
  bid: string | null
  /** Time at which it was written to the blockchain. */
  createTime: string
  /** JSON of `ChainContent`. */
  chainContent: string
}

export interface ChainContent {
  time: string
  content?: string[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    ChainArtInfo: ChainArtInfo | null
    ChainArtTrust: ChainTrustInfo | null
    ChainExchange: ChainExchangeRow[] | null
  }
}
