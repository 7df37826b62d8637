/** Pictures of one kind of paper; what the piece lacks may be absent, null or empty. */
type Papers = { src: string }[] | null

export interface Certificates {
  Other?: { jdzs?: Papers; pgzs?: Papers } | null
  Ownership?: { owner_proof?: Papers; proof?: Papers } | null
  Truth?: { other_cert?: Papers } | null
  ConfirmPrice?: { other_cert?: Papers } | null
}

/** What the chain holds about a piece since its registration. */
export interface ChainArtInfo {
  artworkDetailsVo: { artBid: string; blockTime: string; subjectsId: string } | null
  traceability_cert?: Certificates | null
  /** HTML around the picture of the chain's certificate. */
  certificateInfo?: string | null
  /** Picture of the statement of ownership. */
  book?: string | null
}

export interface CustodyPlace {
  whImg?: string | null
  addr?: string | null
}

/** In the platform's custody the place is told, else a sentence. */
export type ChainTrustInfo =
  | { continueSave: true; addr: { data?: { data?: CustodyPlace[] | null } | null } | null }
  | { continueSave: false; addr: string | null }

export interface ChainExchangeRow {
  /** Chain id of the transaction. */
  bid: string | null
  /** When it was written to the chain. */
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
