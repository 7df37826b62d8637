/** A category of live rooms. */
export interface LiveCategoryRow {
  /** 0 is the category of the rooms that the user follows. */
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

/** The `type` of rooms whose video WeChat's live player shows. The app itself shows all other rooms. */
export const WECHAT_PLAYER = 0

/** A live room, in which a brand shows and sells products in a video stream. */
export interface LiveRoomRow {
  /** Id that opens the page of the room. */
  id: number
  /** Id used for following, likes and viewer counts. */
  roomId: number
  /** Title of the broadcast. */
  name: string
  /** The brand that hosts the broadcast. */
  brandName: string
  /** Logo of the brand. */
  brandPic: string
  /** URL of the cover picture. */
  feedsImg: string
  /** Whether the room is marked as popular. */
  hot?: boolean | null
  /** `WECHAT_PLAYER` if WeChat's live player shows the room. The app shows all other rooms itself. */
  type: number
  /** URL of the video stream; empty for rooms of WeChat's live player. */
  playDomain?: string | null
  /** One of `LiveStatus`. */
  status: number
  /** Number of viewers. */
  count: number
  /** Start of the broadcast, as a timestamp in seconds. */
  startTime: number
  /** Name of the host. */
  anchorName?: string
  /** URL of the recording. */
  replayAddress?: string
}

/** A product offered in a live room. */
export interface LiveProductRow {
  goodsId: number
  /** URL of the picture. */
  coverImgUrl: string
  name: string
  /** Id on the blockchain; empty if there is none. */
  goodsSn: string
  price: number
  /** Path and query of the product page, without the leading slash. */
  url: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The categories of live rooms. */
    getLiveCate: LiveCategoryRow[]
    /** The rooms of a category. */
    getLiveInfo: LiveRoomRow[]
    /** A single room. */
    LivesDetail: LiveRoomRow | null
    /** Number of likes of a room. */
    getDzLive: number
    /** Adds a like. */
    dzLive: null
    /** Counts the user as a viewer of the room. */
    addPeople: null
    /** Counts the user as a viewer of a room in WeChat's live player. */
    addLiveCount: null
    /** Number of viewers of a room. */
    getPeople: number
    /** The products that are offered in a room. */
    liveCart: LiveProductRow[]
    /** Words that may not be used in the chat. */
    liveKeyWord: string[]
    /** Follows or unfollows a room. `type` is missing if nothing has changed. */
    followLive: { type?: 'add' | 'delete' }
  }
}
