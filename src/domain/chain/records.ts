/** Pictures of one kind of document; missing, null or empty if there are none. */
type Documents = { src: string }[] | null

/** The documents about a product, by what they prove. */
export interface Certificates {
  /** Documents of the platform: `jdzs` are appraisals, `pgzs` are valuations. */
  Other?: { jdzs?: Documents; pgzs?: Documents } | null
  /** Proofs of ownership: `owner_proof` identifies the owner, `proof` shows the possession. */
  Ownership?: { owner_proof?: Documents; proof?: Documents } | null
  /** Certificates of authenticity by third parties. */
  Truth?: { other_cert?: Documents } | null
  /** Valuations by third parties. */
  ConfirmPrice?: { other_cert?: Documents } | null
}

/** The blockchain record of a registered product. */
export interface ChainArtInfo {
  /** `artBid`: blockchain id of the product; `blockTime`: when it was registered; `subjectsId`: its subject number. */
  artworkDetailsVo: { artBid: string; blockTime: string; subjectsId: string } | null
  /** Documents about the product. */
  traceability_cert?: Certificates | null
  /** HTML that contains the picture of the blockchain certificate. */
  certificateInfo?: string | null
  /** Picture of the ownership statement. */
  book?: string | null
}

/** A warehouse in which the platform stores a product. */
export interface CustodyPlace {
  /** Picture of the warehouse. */
  whImg?: string | null
  /** Address of the warehouse. */
  addr?: string | null
}

/** Where the product is kept. If the platform stores it, `addr` lists the warehouses. Otherwise `addr` is a text. */
export type ChainTrustInfo =
  | { continueSave: true; addr: { data?: { data?: CustodyPlace[] | null } | null } | null }
  | { continueSave: false; addr: string | null }

export interface ChainExchangeRow {
  /** Blockchain id of the transaction. */
  bid: string | null
  /** Time at which the transaction was written to the blockchain. */
  createTime: string
  /** JSON of `ChainContent`. */
  chainContent: string
}

export interface ChainContent {
  /** Time of the transaction. */
  time: string
  /** Lines of text about the transaction. One of them may name the new owner. */
  content?: string[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    ChainArtInfo: ChainArtInfo | null
    /** Where the product is kept. */
    ChainArtTrust: ChainTrustInfo | null
    /** The transactions of the product. */
    ChainExchange: ChainExchangeRow[] | null
  }
}
