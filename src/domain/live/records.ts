export interface LiveCategoryRow {
  /** 0 stands for the rooms that the user follows. */
  id: number
  name: string
}

export const LiveStatus = {
  live: 101,
  upcoming: 102,
  replay: 103,
  paused: 105,
  expired: 107,
} as const

/** `type` of rooms that are shown by WeChat's live player. */
export const WECHAT_PLAYER = 0

export interface LiveRoomRow {
  id: number
  /** Id used for following, likes and viewer counts. */
  roomId: number
  name: string
  /** The brand that hosts the broadcast. */
  brandName: string
  brandPic: string
  /** Cover picture. */
  feedsImg: string
  hot?: boolean | null
  /** See `WECHAT_PLAYER`; the app shows all other rooms itself. */
  type: number
  /** URL of the stream; empty for rooms of WeChat's live player. */
  playDomain?: string | null
  status: number
  /** Number of viewers. */
  count: number
  /** Timestamp in seconds. */
  startTime: number
  /** Name of the host. */
  anchorName?: string
  /** URL of the recording. */
  replayAddress?: string
}

/** A product offered in a live room. */
export interface LiveProductRow {
  goodsId: number
  coverImgUrl: string
  name: string
  /** Id on the blockchain; empty if there is none. */
  goodsSn: string
  price: number
  /** Page path with query, without the leading slash. */
  url: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getLiveCate: LiveCategoryRow[]
    getLiveInfo: LiveRoomRow[]
    LivesDetail: LiveRoomRow | null
    /** Number of likes. */
    getDzLive: number
    dzLive: null
    addPeople: null
    addLiveCount: null
    /** Number of viewers. */
    getPeople: number
    liveCart: LiveProductRow[]
    /** Words that are blocked in the chat. */
    liveKeyWord: string[]
    /** Whether the user now follows the room; without `type`, nothing has changed. */
    followLive: { type?: 'add' | 'delete' }
  }
}
