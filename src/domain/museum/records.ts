export const RoomType = { openToVisitors: 1, forSale: 2 } as const
export type RoomType = (typeof RoomType)[keyof typeof RoomType]

/** A room of the digital museum. */
export interface Room {
  id: number
  name: string
  /** Short description. */
  profiles: string
  coverPic: string
  /** Price in yuan. */
  price: number
  /** URL of the virtual tour for visitors. */
  roomUrl?: string | null
  /** URL of the virtual tour for the owner. */
  roomOrderUrl?: string | null
}

export interface OwnRoom extends Omit<Room, 'price' | 'profiles'> {
  /** Name that the owner has given the room. */
  custName: string | null
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** The rooms of the museum, which the server calls "pavilions". */
    pavilion: { list: Room[] }
    myMuseum: { list: OwnRoom[] }
    pavilionDetail: Room
    /** Orders a room. `id` is the id of the order to pay. `type` is only set if the room costs nothing. */
    buyPavilion: { id: number; type?: number | null }
    upDateRomeName: void
    /** Saves the nameplate of a room. */
    toSaveImg: void
  }
}
