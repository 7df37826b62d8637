import { globalData } from '@/app/globalData'
import { connectSocket } from '@/app/lifecycle'
import { onThisPage } from '@/app/onThisPage'
import { goBack, pageAt, startAnew } from '@/app/openPage'
import type { WeixinProfile } from '@/platform/signIn'
import { apiTable } from '@/utils/apiTable'
import { directCall, NOT_SIGNED_IN, request, storedToken, type Envelope } from '@/utils/request'
import { sha1 } from '@/utils/sha1'
import { loginByWeixin, storedUser, type UserInfo } from '@/utils/user'
import { families, type FamilyName } from './family'

export interface LoginReply {
  token: string
  userInfo: UserInfo
}

const KEPT = ['navLists', 'navType']

/** Leaves nothing of the user on the phone. */
function forgetUser() {
  for (const key of uni.getStorageInfoSync().keys) if (!KEPT.includes(key)) uni.removeStorageSync(key)
}

/** The last sign-in took the place of another user's session, whose pages are still below. */
let isOther = false

/** What every sign-in changes, in this order; the page leaves when the token is stored. */
function completeSignIn({ token, userInfo }: LoginReply, former = storedUser.read().userId): Promise<void> {
  isOther = former !== undefined && former !== userInfo.userId
  if (isOther) forgetUser()
  connectSocket(token)
  globalData.hasLogin = true
  uni.setStorageSync('userInfo', userInfo)
  return new Promise((resolve) => uni.setStorage({ key: 'token', data: token, complete: () => resolve() }))
}

async function signIn(url: string, data: Record<string, string>): Promise<Envelope<LoginReply>> {
  const isHere = onThisPage()
  const reply = await directCall<LoginReply>(url, data)
  // whoever has gone back meanwhile stays as they were
  if (!isHere()) return reply
  if (reply.errno === 0) await completeSignIn(reply.data)
  else globalData.hasLogin = false
  return reply
}

export const signInByPassword = (mobile: string, password: string) =>
  signIn(apiTable.AuthLoginByAccount, { mobile, password: sha1(password) })

export const signInByCode = (mobile: string, code: string) =>
  signIn(apiTable.AuthLoginByCode, { mobile, code })

/** False when it failed, whatever the reason. */
export async function signInByWeixin(profile: WeixinProfile): Promise<boolean> {
  const { userId } = storedUser.read()
  const reply = await loginByWeixin(profile).catch(() => undefined)
  if (reply) await completeSignIn(reply.data, userId)
  else globalData.hasLogin = false
  return reply !== undefined
}

/** Back to the page that wanted the sign-in. */
export const backFromSignIn = (delta = 1) => (isOther ? startAnew(delta) : goBack(delta))

/** The same past the sign-in page before this one, or past a whole reset. */
export function leaveSignIn(family: FamilyName) {
  backFromSignIn(`/${pageAt(2)?.route}` === families[family].resetSuccess ? 7 : 2)
}

/** A new password for whoever can read the messages of the number. */
export const retrievePassword = (family: FamilyName, mobile: string, code: string, password: string) =>
  directCall(families[family].resetUrl, { mobile, code, password: sha1(password) })

export const register = (mobile: string, password: string, code: string) =>
  directCall(apiTable.VlmrRegister, { mobile, password: sha1(password), code })

/** In place of the password that the platform gave the account, which it wants back as it gave it. */
export const replaceGivenPassword = (given: string, password: string) =>
  directCall(apiTable.AuthReset, { oldPassword: given, password: sha1(password) }, storedToken())

/** Resolves with the server's refusal, if there is one; a session that has ended is as good as signed out. */
export async function signOut(): Promise<Envelope | undefined> {
  const reply = await request(apiTable.AuthLogout, {}, 'POST')
  if (reply.errno !== 0 && reply.errno !== NOT_SIGNED_IN) return reply
  globalData.hasLogin = false
  forgetUser()
  return undefined
}
