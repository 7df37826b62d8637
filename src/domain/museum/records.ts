export const RoomType = { openToVisitors: 1, forSale: 2 } as const
export type RoomType = (typeof RoomType)[keyof typeof RoomType]

/** A room of the digital museum. */
export interface Room {
  id: number
  name: string
  /** Short description. */
  profiles: string
  coverPic: string
  /** Yuan. */
  price: number
  /** URL of the virtual tour for visitors. */
  roomUrl?: string | null
  /** URL of the virtual tour for the owner. */
  roomOrderUrl?: string | null
}

/** A room that belongs to the user. */
export interface OwnRoom extends Omit<Room, 'price' | 'profiles'> {
  /** Custom name given by the owner. */
  custName: string | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The server calls a room of the museum "pavilion". */
    pavilion: { list: Room[] }
    myMuseum: { list: OwnRoom[] }
    pavilionDetail: Room
    /** `id` is the order to pay. If `type` is set, the room is free. */
    buyPavilion: { id: number; type?: number | null }
    upDateRomeName: void
    toSaveImg: void
  }
}
