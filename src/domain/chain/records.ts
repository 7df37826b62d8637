/** Pictures of the documents of one kind; missing, null or empty if there are none. */
type DocumentPictures = { src: string }[] | null

/** The documents about a product, grouped by what they prove. */
export interface Certificates {
  /** Documents of the platform: `jdzs` are appraisals, `pgzs` are valuations. */
  Other?: { jdzs?: DocumentPictures; pgzs?: DocumentPictures } | null
  /**
   * Proofs of ownership: `owner_proof` identifies the owner, `proof` shows that the product is in the owner's
   * possession.
   */
  Ownership?: { owner_proof?: DocumentPictures; proof?: DocumentPictures } | null
  /** Certificates of authenticity by third parties. */
  Truth?: { other_cert?: DocumentPictures } | null
  /** Valuations by third parties. */
  ConfirmPrice?: { other_cert?: DocumentPictures } | null
}

/** The blockchain record of a registered product. */
export interface ChainArtInfo {
  artworkDetailsVo: {
    /** Blockchain id of the product. */
    artBid: string
    /** When the product was registered on the blockchain. */
    blockTime: string
    /** Number under which the product is registered. On the page, it is labelled 标的 ("subject"). */
    subjectsId: string
  } | null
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
  addr?: string | null
}

/**
 * Where a product is kept. `continueSave` is true if the platform stores the product, and `addr` then lists the
 * warehouses. Otherwise, `addr` is a text that names the place.
 */
export type ChainTrustInfo =
  | { continueSave: true; addr: { data?: { data?: CustodyPlace[] | null } | null } | null }
  | { continueSave: false; addr: string | null }

/** A transaction of a product, as recorded on the blockchain. */
export interface ChainExchangeRow {
  /** Blockchain id of the transaction. */
  bid: string | null
  /** Time at which the transaction was written to the blockchain. */
  createTime: string
  /** A `ChainContent` as JSON. */
  chainContent: string
}

export interface ChainContent {
  time: string
  /** Lines of text about the transaction. One of them may name the new owner. */
  content?: string[] | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    ChainArtInfo: ChainArtInfo | null
    ChainArtTrust: ChainTrustInfo | null
    ChainExchange: ChainExchangeRow[] | null
  }
}
