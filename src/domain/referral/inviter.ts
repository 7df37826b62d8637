import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'

/**
 * The user, brand or marketing channel that has invited the user to the app. Stored on the phone when the user opens
 * the sign-in page from the invitation.
 */
export interface Inviter {
  nickname: string
  avatar: string
  /** Type of the inviter, such as "recommend" for a user, "brand" or "channelCode". */
  recommandSign: string
  userId?: string | number
}

/**
 * Decodes the text of a QR code, which the page receives as the query parameter `scene`. Returns a text that can't be
 * decoded, such as "100%", unchanged.
 */
export function decodeScene(scene: string): string {
  try {
    return decodeURIComponent(scene)
  } catch {
    return scene
  }
}

/** How the user was invited to the app. */
export interface VisitSource {
  /** "recommend" for a user, "brand", or the type of a marketing channel, such as "channelCode". */
  inviterType: string
  /** Id of the user, brand or marketing channel whose link or QR code was opened. Stored on the phone. */
  source: string | number
  /** Displayed instead of the name if the inviter has not set one. */
  fallbackName?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getRecommandInfo: { nickname?: string; avatar?: string }
    getchannelCodeUrl: { channelUrl: string }
  }
}

/** Loads the name and avatar of the inviter, and stores the source of the visit. */
export async function recordInviter(
  userId: string | number,
  { inviterType, source, fallbackName = '测试账号1' }: VisitSource,
): Promise<Inviter | undefined> {
  const user = await dataOrUndefined(request(apiTable.getRecommandInfo, { userId }))
  if (!user) return undefined
  uni.setStorageSync('channelUsers', source)
  const { nickname, avatar } = user
  return { nickname: nickname || fallbackName, avatar: avatar || '', recommandSign: inviterType, userId }
}

/**
 * Stores who has invited the user. `channel` is "recommend" or 0 if a user has shared the link; otherwise, it is the id
 * of a marketing channel. `channelType` is the inviter type of marketing channels, which differs between the pages.
 */
export function recordInviterOrChannel(userId: string, channel: string | number, channelType: string) {
  const isFromUser = channel === 'recommend' || Number(channel) === 0
  return recordInviter(userId, {
    inviterType: isFromUser ? 'recommend' : channelType,
    source: isFromUser ? userId : channel,
  })
}

/** Stores that the user came from a marketing channel, for example through a link in a text message. */
export async function recordChannel(id: string): Promise<Inviter | undefined> {
  uni.setStorageSync('channelUsers', id)
  const channel = await dataOrUndefined(request(apiTable.getchannelCodeUrl, { id }))
  if (!channel) return undefined
  uni.setStorageSync('channelUrl', channel.channelUrl)
  return { nickname: 'Velmora', avatar: '/static/static/images/vlmrlogo.png', recommandSign: 'channelCode' }
}

/**
 * Stores the inviter whose QR code has opened the home tab. The code contains either "…,userId,channel", with the
 * parameters of `recordInviterOrChannel`, or "channelId-mall" for a marketing channel. The second form also signs the
 * user out.
 */
export async function recordHomeQrCode(scene: string): Promise<Inviter | undefined> {
  const code = decodeScene(scene)
  if (code.includes('-')) {
    session.forgetUser()
    return recordChannel(code.split('-')[0])
  }
  const [, userId, channel = ''] = code.split(',')
  return userId ? recordInviterOrChannel(userId, channel, 'channelCode') : undefined
}
