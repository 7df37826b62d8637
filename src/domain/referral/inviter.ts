import { apiTable } from '@/utils/apiTable'
import { dataOf, request } from '@/utils/request'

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

/**
 * Looks up the user who invited the visitor and remembers the source of the visit.
 * A sign of "recommend" or 0 marks a user's own invitation, any other the `channelSign` of the page.
 */
export async function takeInviter(
  userId: string | number | undefined,
  sign: string | number,
  channelSign: string,
): Promise<Inviter | undefined> {
  if (!userId) return undefined
  const user = await dataOf(
    request<{ nickname?: string; avatar?: string }>(apiTable.getRecommandInfo, { userId }),
  )
  if (!user) return undefined
  const isPersonal = sign === 'recommend' || Number(sign) === 0
  uni.setStorageSync('channelUsers', isPersonal ? userId : sign)
  return {
    nickname: user.nickname || '测试账号1',
    avatar: user.avatar || '',
    recommandSign: isPersonal ? 'recommend' : channelSign,
    userId,
  }
}
