import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'

/** Who or what brought the visitor here. */
export interface Inviter {
  nickname: string
  avatar: string
  recommandSign: string
  userId?: string | number
}

/** The text of a QR code; a code that cannot be decoded is taken as it is. */
export function decodeScene(scene: string): string {
  try {
    return decodeURIComponent(scene)
  } catch {
    return scene
  }
}

export interface Visit {
  /** What the sign-in later tells about the inviter. */
  sign: string
  /** What the visit is counted under. */
  source: string | number
  /** Stands for an inviter without a name. */
  unnamed?: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    getRecommandInfo: { nickname?: string; avatar?: string }
    getchannelCodeUrl: { channelUrl: string }
  }
}

/** Looks up the user who brought the visitor, and remembers the source of the visit. */
export async function takeInviter(
  userId: string | number,
  { sign, source, unnamed = '测试账号1' }: Visit,
): Promise<Inviter | undefined> {
  const user = await dataOrUndefined(request(apiTable.getRecommandInfo, { userId }))
  if (!user) return undefined
  uni.setStorageSync('channelUsers', source)
  const { nickname, avatar } = user
  return { nickname: nickname || unnamed, avatar: avatar || '', recommandSign: sign, userId }
}

/** By a sign: that of the inviting user, or of a channel, which the visit is counted under. */
export function takeSigned(userId: string, sign: string | number, channel: string) {
  const isPersonal = sign === 'recommend' || Number(sign) === 0
  return takeInviter(userId, {
    sign: isPersonal ? 'recommend' : channel,
    source: isPersonal ? userId : sign,
  })
}

/** By a channel of the platform's own, as in a text message. */
export async function takeChannel(id: string): Promise<Inviter | undefined> {
  uni.setStorageSync('channelUsers', id)
  const channel = await dataOrUndefined(request(apiTable.getchannelCodeUrl, { id }))
  if (!channel) return undefined
  uni.setStorageSync('channelUrl', channel.channelUrl)
  return { nickname: 'Velmora', avatar: '/static/static/images/vlmrlogo.png', recommandSign: 'channelCode' }
}

/** By a code for the home tab: an inviter's "…,user,sign", or a channel's "channel-mall". */
export async function takeHomeCode(scene: string): Promise<Inviter | undefined> {
  const code = decodeScene(scene)
  if (code.includes('-')) {
    session.forgetUser()
    return takeChannel(code.split('-')[0])
  }
  const [, userId, sign = ''] = code.split(',')
  return userId ? takeSigned(userId, sign, 'channelCode') : undefined
}
