/** An event that the platform takes part in. */
export interface EventRecord {
  /** The description as escaped HTML. */
  content: string
  /** Id of the related charity activity; missing or 0 if there is none. */
  publicId?: number | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    getArtDetail: EventRecord | null
    getMusicDetail: EventRecord | null
  }
}
