export interface LiveCategoryRow {
  /** 0: the rooms that the user follows. */
  id: number
  name: string
}

export const LiveStatus = {
  live: 101,
  ahead: 102,
  replay: 103,
  paused: 105,
  expired: 107,
} as const

/** Type of the rooms that WeChat's live player shows. */
export const PLAYER = 0

export interface LiveRoomRow {
  id: number
  /** The number that following and counting go by. */
  roomId: number
  name: string
  /** The shop or institution that broadcasts. */
  brandName: string
  brandPic: string
  /** Cover picture. */
  feedsImg: string
  hot?: boolean | null
  /** `PLAYER`, or a room of this app's own. */
  type: number
  /** Address of the stream; empty for rooms of that player. */
  playDomain?: string | null
  status: number
  /** Viewers. */
  count: number
  /** Seconds. */
  startTime: number
  anchorName?: string
  replayAddress?: string
}

/** A piece that the room offers. */
export interface LiveGoodsRow {
  goodsId: number
  coverImgUrl: string
  name: string
  /** Its serial on the chain; empty: none. */
  goodsSn: string
  price: number
  /** Its page with the query, without the leading slash. */
  url: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getLiveCate: LiveCategoryRow[]
    getLiveInfo: LiveRoomRow[]
    LivesDetail: LiveRoomRow | null
    /** Likes. */
    getDzLive: number
    dzLive: null
    addPeople: null
    addLiveCount: null
    /** Viewers. */
    getPeople: number
    liveCart: LiveGoodsRow[]
    /** Words that the chat does not take. */
    liveKeyWord: string[]
    /** What has become of the user's following; nothing when it was so already. */
    followLive: { type?: 'add' | 'delete' }
  }
}
