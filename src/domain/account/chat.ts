import { chatClient, TYPES } from '@/platform/chatClient'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import type { UserInfo } from '@/utils/session'

declare module '@/utils/apiTable' {
  interface Replies {
    /** Signature that the chat service requires for signing the user in. */
    getIMUserSig: string
  }
}

/** Signs the user in to the chat of the live rooms. Does not tell the user if this fails. */
export async function joinChat(user: UserInfo) {
  try {
    const reply = await request(apiTable.getIMUserSig)
    if (reply.errno !== 0) return
    await chatClient.login({ userID: String(user.userId), userSig: reply.data })
    await updateMyProfile(user)
  } catch (error) {
    console.warn('chat sign-in error:', error)
  }
}

export const updateMyProfile = ({ nickName = '', avatarUrl = '' }: UserInfo) =>
  chatClient
    .updateMyProfile({
      nick: nickName,
      avatar: avatarUrl,
      gender: TYPES.GENDER_MALE,
      selfSignature: '我的个性签名',
      allowType: TYPES.ALLOW_TYPE_ALLOW_ANY,
    })
    .catch((error: unknown) => console.warn('updateMyProfile error:', error))
