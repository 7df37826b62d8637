export interface Gift {
  id: number
  name: string
  img: string
  /** The gift's worth, and what a banner shows behind the "X". */
  count: number
}

export const giftlist: readonly Gift[] = [1, 8, 66, 88, 520, 2022].map((count, index) => ({
  id: index + 1,
  name: '',
  img: `/static/liveRooms/static/gift/giftImg/${index + 1}.png`,
  count,
}))
