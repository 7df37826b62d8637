import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'

/**
 * The user or marketing channel that has invited the user to the app. Stored until the user signs in, and then sent to
 * the server.
 */
export interface Inviter {
  nickname: string
  /** URL of the avatar. */
  avatar: string
  /** Type of the inviter, such as "recommend" for a user, "brand" or "channelCode". */
  recommandSign: string
  userId?: string | number
}

/** Decodes the text of a QR code; returns it unchanged if it is not URL-encoded. */
export function decodeScene(scene: string): string {
  try {
    return decodeURIComponent(scene)
  } catch {
    return scene
  }
}

/** How a user came to the app. */
export interface Visit {
  /** Type of the inviter, sent to the server at the sign-in. */
  sign: string
  /** Id of the user, brand or channel that the statistics attribute the visit to. */
  source: string | number
  /** Displayed for inviters who have not set a name. */
  fallbackName?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    /** Name and avatar of an inviter. */
    getRecommandInfo: { nickname?: string; avatar?: string }
    /** URL of a marketing channel. */
    getchannelCodeUrl: { channelUrl: string }
  }
}

/** Loads the name and avatar of the inviter, and stores the source of the visit. */
export async function recordInviter(
  userId: string | number,
  { sign, source, fallbackName = '测试账号1' }: Visit,
): Promise<Inviter | undefined> {
  const user = await dataOrUndefined(request(apiTable.getRecommandInfo, { userId }))
  if (!user) return undefined
  uni.setStorageSync('channelUsers', source)
  const { nickname, avatar } = user
  return { nickname: nickname || fallbackName, avatar: avatar || '', recommandSign: sign, userId }
}

/**
 * Handles links that were shared by a user or belong to a marketing channel. `sign` is "recommend" or 0 for a user;
 * otherwise it is the id of the channel. `channelType` is the type of the inviter that is stored for a channel.
 */
export function recordInviterOrChannel(userId: string, sign: string | number, channelType: string) {
  const isFromUser = sign === 'recommend' || Number(sign) === 0
  return recordInviter(userId, {
    sign: isFromUser ? 'recommend' : channelType,
    source: isFromUser ? userId : sign,
  })
}

/** Handles links of a marketing channel, for example in a text message. */
export async function recordChannel(id: string): Promise<Inviter | undefined> {
  uni.setStorageSync('channelUsers', id)
  const channel = await dataOrUndefined(request(apiTable.getchannelCodeUrl, { id }))
  if (!channel) return undefined
  uni.setStorageSync('channelUrl', channel.channelUrl)
  return { nickname: 'Velmora', avatar: '/static/static/images/vlmrlogo.png', recommandSign: 'channelCode' }
}

/**
 * Handles QR codes that open the home tab. They contain "…,userId,sign" if a user shared them, or "channelId-mall" if
 * they belong to a marketing channel.
 */
export async function recordHomeCode(scene: string): Promise<Inviter | undefined> {
  const code = decodeScene(scene)
  if (code.includes('-')) {
    session.forgetUser()
    return recordChannel(code.split('-')[0])
  }
  const [, userId, sign = ''] = code.split(',')
  return userId ? recordInviterOrChannel(userId, sign, 'channelCode') : undefined
}
