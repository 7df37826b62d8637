export const RoomType = { onShow: 1, forSale: 2 } as const
export type RoomType = (typeof RoomType)[keyof typeof RoomType]

/** A room of the digital museum. */
export interface Room {
  id: number
  name: string
  profiles: string
  coverPic: string
  /** Yuan. */
  price: number
  /** Where it can be walked through … */
  roomUrl?: string | null
  /** … and where its owner does. */
  roomOrderUrl?: string | null
}

/** A room of the user's own. */
export interface OwnRoom extends Omit<Room, 'price' | 'profiles'> {
  /** The name that its owner has given it. */
  custName: string | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    pavilion: { list: Room[] }
    myMuseum: { list: OwnRoom[] }
    pavilionDetail: Room
    /** The order to pay; with a `type` there is nothing to pay. */
    buyPavilion: { id: number; type?: number | null }
    upDateRomeName: void
    toSaveImg: void
  }
}
