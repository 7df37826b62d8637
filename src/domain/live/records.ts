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

/** The `type` of a room that is played by WeChat's live player. */
export const WECHAT_PLAYER = 0

/** A live room, in which a brand shows and sells products in a video stream. */
export interface LiveRoomRow {
  /** Id that opens the page of the room. */
  id: number
  /** Id used for following, likes and viewer counts. */
  roomId: number
  /** Title of the broadcast. */
  name: string
  brandName: string
  /** Logo of the brand. */
  brandPic: string
  /** URL of the cover picture. */
  feedsImg: string
  /** Whether the room is marked as popular. */
  hot?: boolean | null
  /** `WECHAT_PLAYER`, or any other value for a room that is played by the app itself. */
  type: number
  /** URL of the video stream. Rooms of WeChat's live player may have none. */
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

export interface LiveProductRow {
  goodsId: number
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
    getLiveCate: LiveCategoryRow[]
    getLiveInfo: LiveRoomRow[]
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
    liveCart: LiveProductRow[]
    /** Words that may not be used in the chat. */
    liveKeyWord: string[]
    /** Follows or unfollows a room. `type` is missing if nothing has changed. */
    followLive: { type?: 'add' | 'delete' }
  }
}
