import { getWeixinLoginCode, type WeixinProfile } from '@/platform/signIn'
import { apiTable } from './apiTable'
import { request, type ApiReply } from './request'
import { session, type UserInfo } from './session'

/** Query fields of the shared link through which the user opened the app. */
export interface ShareSource {
  /** Type of the inviter, such as "recommend" for a user, see `Inviter`. */
  type?: string
  /** Id of the user who shared the link. */
  userId?: string | number
  /** Id of the sales channel whose link was shared. */
  channelUsers?: string | number
}

/** Signs the user in with WeChat. Rejects with the reply if the server rejects the sign-in. */
export async function loginByWeixin(
  profile: WeixinProfile,
  shareSource?: ShareSource,
): Promise<ApiReply<{ token: string; userInfo: UserInfo }>> {
  const code = await getWeixinLoginCode()
  const reply = await request(
    apiTable.AuthLoginByWeixin,
    {
      code,
      userInfo: profile,
      channel: shareSource?.channelUsers,
      shareUserId:
        shareSource?.type === 'recommend'
          ? shareSource.userId || shareSource.channelUsers
          : shareSource?.userId,
      type: shareSource?.type,
      userId: shareSource?.userId ? Number(shareSource.userId) : undefined,
    },
    'POST',
  )
  if (reply.errno !== 0) throw reply
  session.start(reply.data)
  return reply
}
