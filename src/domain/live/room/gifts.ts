/** A virtual gift that viewers can send to the host. */
export interface Gift {
  id: number
  name: string
  pictureUrl: string
  /** The value of the gift, displayed after the "X" in a banner. */
  count: number
}

export const gifts: readonly Gift[] = [1, 8, 66, 88, 520, 2022].map((count, index) => ({
  id: index + 1,
  name: '',
  pictureUrl: `/static/liveRooms/static/gift/giftImg/${index + 1}.png`,
  count,
}))
