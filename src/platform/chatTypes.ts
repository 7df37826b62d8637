/** Constants and records of the cloud chat, under its own names; the sandbox speaks the same. */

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

/** `text` of texts and tips, the rest of custom messages. */
export interface Payload {
  text?: string
  data?: string
  description?: string
  extension?: string
}

export interface ChatMessage {
  type: string
  payload: Payload
  nick: string
  avatar: string
  random: number
  time: number
}

export interface Outgoing {
  to: string
  conversationType: string
  payload: Payload
}

export interface Profile {
  nick: string
  avatar: string
  gender?: string
  selfSignature?: string
  allowType?: string
}

export interface Credentials {
  userID: string
  userSig: string
}

/** The calls that a chat service answers. */
export interface ChatCalls {
  login(credentials: Credentials): { code: number; data: { repeatLogin?: boolean } }
  updateMyProfile(profile: Profile): { code: number }
  joinGroup(group: { groupID: string; type: string }): { code: number; data: { status: string } }
  sendMessage(message: Outgoing & { type: string }): { code: number; data: { message: ChatMessage } }
}

export type ChatService = {
  [Name in keyof ChatCalls]: (...args: Parameters<ChatCalls[Name]>) => Promise<ReturnType<ChatCalls[Name]>>
}

export type Emit = (name: ChatEvent, event: { data: unknown }) => void
