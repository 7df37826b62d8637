import { loginCode, type WeixinProfile } from '@/platform/signIn'
import { apiTable } from './apiTable'
import { request, type ApiReply } from './request'
import { session, type UserInfo } from './session'

export interface ShareSource {
  type?: string
  userId?: string | number
  channelUsers?: string | number
}

/** Exchanges a WeChat login code for the app's token and stores who signed in. */
export async function loginByWeixin(
  profile: WeixinProfile,
  share?: ShareSource,
): Promise<ApiReply<{ token: string; userInfo: UserInfo }>> {
  const code = await loginCode()
  const reply = await request(
    apiTable.AuthLoginByWeixin,
    {
      code,
      userInfo: profile,
      channel: share?.channelUsers,
      shareUserId: share?.type === 'recommend' ? share.userId || share.channelUsers : share?.userId,
      type: share?.type,
      userId: share?.userId ? Number(share.userId) : undefined,
    },
    'POST',
  )
  if (reply.errno !== 0) throw reply
  session.begin(reply.data)
  return reply
}
