import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'

/** The user or channel that brought the user to the app. Stored until the sign-in, which sends it to the server. */
export interface Inviter {
  nickname: string
  avatar: string
  /** Type of the inviter, such as a user, a brand or a channel. */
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

export interface Visit {
  /** Type of the inviter, sent to the server at the sign-in. */
  sign: string
  /** Source under which the visit is counted. */
  source: string | number
  /** Name for inviters who have none. */
  fallbackName?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getRecommandInfo: { nickname?: string; avatar?: string }
    getchannelCodeUrl: { channelUrl: string }
  }
}

/** Looks up the inviter and stores the source of the visit. */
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

/** For links whose `sign` is either "recommend" or 0, for a user's invitation, or the id of a channel. */
export function recordInviterOrChannel(userId: string, sign: string | number, channel: string) {
  const isPersonal = sign === 'recommend' || Number(sign) === 0
  return recordInviter(userId, {
    sign: isPersonal ? 'recommend' : channel,
    source: isPersonal ? userId : sign,
  })
}

/** For links of a marketing channel, such as a text message. */
export async function recordChannel(id: string): Promise<Inviter | undefined> {
  uni.setStorageSync('channelUsers', id)
  const channel = await dataOrUndefined(request(apiTable.getchannelCodeUrl, { id }))
  if (!channel) return undefined
  uni.setStorageSync('channelUrl', channel.channelUrl)
  return { nickname: 'Velmora', avatar: '/static/static/images/vlmrlogo.png', recommandSign: 'channelCode' }
}

/** For QR codes that open the home tab: "…,userId,sign" for inviters, or "channelId-mall" for channels. */
export async function recordHomeCode(scene: string): Promise<Inviter | undefined> {
  const code = decodeScene(scene)
  if (code.includes('-')) {
    session.forgetUser()
    return recordChannel(code.split('-')[0])
  }
  const [, userId, sign = ''] = code.split(',')
  return userId ? recordInviterOrChannel(userId, sign, 'channelCode') : undefined
}
