/**
 * Values of the `type` field in socket messages. The meaning of the notices 7, 8 and 10 is unknown; the app only stores
 * them.
 */
export const SocketMessageType = {
  newBid: 1,
  bidList: 2,
  heartbeat: 3,
  /** The user enters or leaves the page of a lot. */
  enter: 5,
  leave: 6,
  notice7: 7,
  notice8: 8,
  outbid: 9,
  notice10: 10,
  /** Confirms that the user has seen the notice about being outbid. */
  outbidSeen: 12,
} as const

/** The type of each message's `data`, by message name. Features add their messages by declaration merging. */
export interface SocketMessageData {
  heartbeat: null
}

export type SocketMessageDataByType = {
  [
    Name in keyof typeof SocketMessageType as (typeof SocketMessageType)[Name]
  ]: Name extends keyof SocketMessageData ? SocketMessageData[Name] : unknown
}

export type SocketMessage = {
  [Type in keyof SocketMessageDataByType]: { type: Type; data: SocketMessageDataByType[Type] }
}[keyof SocketMessageDataByType]
