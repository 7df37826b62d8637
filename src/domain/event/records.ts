export interface EventRecord {
  /** Escaped HTML. */
  content: string
  /** The charity activity that belongs to it; nothing or 0 when there is none. */
  publicId?: number | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    getArtDetail: EventRecord | null
    getMusicDetail: EventRecord | null
  }
}
