/**
 * Constants and types of the cloud chat SDK, under the SDK's own names. The chat service of the sandbox uses the same
 * ones.
 */

export const TYPES = {
  MSG_TEXT: 'TIMTextElem',
  MSG_CUSTOM: 'TIMCustomElem',
  MSG_GRP_TIP: 'TIMGroupTipElem',
  MSG_GRP_SYS_NOTICE: 'TIMGroupSystemNoticeElem',
  CONV_GROUP: 'GROUP',
  GRP_AVCHATROOM: 'AVChatRoom',
  GENDER_MALE: 'Gender_Type_Male',
  ALLOW_TYPE_ALLOW_ANY: 'AllowType_Type_AllowAny',
  JOIN_STATUS_SUCCESS: 'JoinedSuccess',
  JOIN_STATUS_ALREADY_IN_GROUP: 'AlreadyInGroup',
  JOIN_STATUS_WAIT_APPROVAL: 'WaitAdminApproval',
  KICKED_OUT_MULT_ACCOUNT: 'multipleAccount',
  KICKED_OUT_MULT_DEVICE: 'multipleDevice',
  KICKED_OUT_USERSIG_EXPIRED: 'userSigExpired',
  KICKED_OUT_REST_API: 'REST_API_Kick',
} as const

export const EVENT = {
  SDK_READY: 'sdkStateReady',
  SDK_NOT_READY: 'sdkStateNotReady',
  MESSAGE_RECEIVED: 'onMessageReceived',
  KICKED_OUT: 'kickedOut',
} as const

export type ChatEvent = (typeof EVENT)[keyof typeof EVENT]

/** Text messages and tips have `text`, custom messages (gifts and likes) the other fields. */
export interface MessagePayload {
  text?: string
  /** Kind of the custom message: `gift` or `like`. */
  data?: string
  /** For a gift, its index in the list of gifts. */
  description?: string
  /** Always empty. */
  extension?: string
}

export interface ChatMessage {
  type: string
  payload: MessagePayload
  nick: string
  avatar: string
  /** A random number that the SDK adds to each message. */
  random: number
  /** The time at which the message was sent, in seconds since 1970. */
  time: number
}

export interface OutgoingMessage {
  /** Id of the chat group that receives the message. */
  to: string
  conversationType: string
  payload: MessagePayload
}

export interface Profile {
  nick: string
  avatar: string
  gender?: string
  /** A short text with which users introduce themselves. */
  selfSignature?: string
  /** Who may add the user as a friend. */
  allowType?: string
}

export interface Credentials {
  userID: string
  userSig: string
}

/** Methods of the chat service that the app uses, with their results. */
export interface ChatCalls {
  login(credentials: Credentials): { code: number; data: { repeatLogin?: boolean } }
  updateMyProfile(profile: Profile): { code: number }
  joinGroup(group: { groupID: string; type: string }): { code: number; data: { status: string } }
  sendMessage(message: OutgoingMessage & { type: string }): { code: number; data: { message: ChatMessage } }
}

export type ChatService = {
  [Name in keyof ChatCalls]: (...args: Parameters<ChatCalls[Name]>) => Promise<ReturnType<ChatCalls[Name]>>
}

export type EmitChatEvent = (name: ChatEvent, event: { data: unknown }) => void
