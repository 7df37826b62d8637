/** An event that the platform takes part in. */
export interface EventRecord {
  /** The description as escaped HTML. */
  content: string
  /** Id of the related charity activity; missing or 0 if there is none. */
  publicId?: number | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The art event. */
    getArtDetail: EventRecord | null
    /** The music event. */
    getMusicDetail: EventRecord | null
  }
}
