import { loginCode, loginState, type WeixinProfile } from '@/platform/signIn'
import { apiTable } from './apiTable'
import { request, type Envelope } from './request'

export interface UserInfo {
  userId?: number
  nickName?: string
  avatarUrl?: string
  gender?: number
  phone?: string
  region?: string
}

/** The stored user; signed out it is an empty record, whichever way the sign-out left it. */
export const storedUser = {
  read(): UserInfo {
    const stored: unknown = uni.getStorageSync('userInfo')
    return typeof stored === 'object' && stored !== null ? (stored as UserInfo) : {}
  },
  patch(change: UserInfo) {
    uni.setStorageSync('userInfo', { ...storedUser.read(), ...change })
  },
}

/** Resolves while the user counts as signed in. */
export function checkLogin(): Promise<true> {
  if (!uni.getStorageSync('userInfo') || !uni.getStorageSync('token')) return Promise.reject(false)
  return loginState().then(
    () => true,
    () => Promise.reject(false),
  )
}

export interface ShareRecord {
  type?: string
  userId?: string | number
  channelUsers?: string | number
}

/** Exchanges a WeChat login code for the app's token and stores who signed in. */
export async function loginByWeixin(
  profile: WeixinProfile,
  share?: ShareRecord,
): Promise<Envelope<{ token: string; userInfo: UserInfo }>> {
  const code = await loginCode()
  const reply = await request<{ token: string; userInfo: UserInfo }>(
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
  uni.setStorageSync('userInfo', reply.data.userInfo)
  uni.setStorageSync('token', reply.data.token)
  return reply
}
