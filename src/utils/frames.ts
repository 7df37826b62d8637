/** What the socket carries, by the number that says so in a frame. */
export const FrameType = {
  newBid: 1,
  bidList: 2,
  heartbeat: 3,
  enter: 5,
  leave: 6,
  notice7: 7,
  notice8: 8,
  outbid: 9,
  notice10: 10,
  outbidSeen: 12,
} as const

/** The `data` of each frame: each trade declares its own beside its records. */
export interface Frames {
  heartbeat: null
}

export type FramesByType = {
  [Name in keyof typeof FrameType as (typeof FrameType)[Name]]: Name extends keyof Frames
    ? Frames[Name]
    : unknown
}

export type Frame = {
  [Type in keyof FramesByType]: { type: Type; data: FramesByType[Type] }
}[keyof FramesByType]
