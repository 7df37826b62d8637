import { connectSocket } from '@/app/lifecycle'
import { trackCurrentPage } from '@/app/currentPage'
import { goBack, openPage, pageAt, restartAtPage, type PagePath } from '@/app/openPage'
import type { WeixinProfile } from '@/platform/signIn'
import { apiTable, type Endpoint } from '@/utils/apiTable'
import { dataOrUndefined, requestWithToken, NOT_SIGNED_IN, request, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { sha1 } from '@/utils/sha1'
import { loginByWeixin } from '@/utils/weixinSignIn'
import { families, type FamilyName } from './family'

export interface LoginReply {
  token: string
  userInfo: UserInfo
}

declare module '@/utils/apiTable' {
  interface Replies {
    AuthLoginByAccount: LoginReply
    AuthLoginByCode: LoginReply
    AuthLoginByWeixin: LoginReply
    checkUserMobile: { hasMobile?: boolean }
  }
}

/** The last sign-in took the place of another user's session, whose pages are still below. */
let isOther = false

/** What every sign-in changes, in this order. */
function completeSignIn(reply: LoginReply, former = session.formerUser) {
  isOther = former !== undefined && former !== reply.userInfo.userId
  if (isOther) session.end()
  connectSocket(reply.token)
  session.begin(reply)
}

async function signIn(
  url: Endpoint<LoginReply>,
  data: Record<string, string>,
): Promise<ApiReply<LoginReply>> {
  const isHere = trackCurrentPage()
  const reply = await requestWithToken(url, data)
  // whoever has gone back meanwhile stays as they were
  if (!isHere()) return reply
  if (reply.errno === 0) completeSignIn(reply.data)
  else session.refuse()
  return reply
}

export const signInByPassword = (mobile: string, password: string) =>
  signIn(apiTable.AuthLoginByAccount, { mobile, password: sha1(password) })

export const signInByCode = (mobile: string, code: string) =>
  signIn(apiTable.AuthLoginByCode, { mobile, code })

/** False when it failed, whatever the reason. */
export async function signInByWeixin(profile: WeixinProfile): Promise<boolean> {
  const { formerUser } = session
  const reply = await loginByWeixin(profile).catch(() => undefined)
  if (reply) completeSignIn(reply.data, formerUser)
  else session.refuse()
  return reply !== undefined
}

/** Back to the page that wanted the sign-in. */
export const backFromSignIn = (delta = 1) => (isOther ? restartAtPage(delta) : goBack(delta))

/** On to what is still missing; the page that wanted the sign-in comes after it. */
export const onFromSignIn = (path: PagePath) => openPage(path, {}, isOther ? 'relaunch' : 'replace')

/** The same past the sign-in page before this one, or past a whole reset. */
export function leaveSignIn(family: FamilyName) {
  backFromSignIn(`/${pageAt(2)?.route}` === families[family].resetSuccess ? 7 : 2)
}

/**
 * Sets a password, and when the server says no or nothing, tries whether it counts: what a broken line has sent twice
 * is refused the second time, and so is a second tap after a lost answer.
 */
async function settingPassword(mobile: string, password: string, call: Promise<ApiReply>): Promise<ApiReply> {
  const reply = await call.catch(() => undefined)
  if (reply?.errno === 0 || reply?.errno === NOT_SIGNED_IN) return reply
  const proof = requestWithToken(apiTable.AuthLoginByAccount, { mobile, password: sha1(password) })
  if (await dataOrUndefined(proof)) return { errno: 0, data: undefined }
  return reply ?? Promise.reject('no answer')
}

/** A new password for whoever can read the messages of the number. */
export const retrievePassword = (family: FamilyName, mobile: string, code: string, password: string) =>
  settingPassword(
    mobile,
    password,
    requestWithToken(families[family].resetUrl, { mobile, code, password: sha1(password) }),
  )

export const register = (mobile: string, password: string, code: string) =>
  settingPassword(
    mobile,
    password,
    requestWithToken(apiTable.VlmrRegister, { mobile, password: sha1(password), code }),
  )

/** In place of the password that the platform gave the account, which it wants back as it gave it. */
export const replaceGivenPassword = (given: string, password: string) =>
  settingPassword(
    session.user.phone ?? '',
    password,
    request(apiTable.AuthReset, { oldPassword: given, password: sha1(password) }, 'POST'),
  )

/** For the signed-in user, proved by an SMS code. */
export const changePassword = (code: string | undefined, password: string) => {
  const { phone: mobile = '' } = session.user
  const fields = { mobile, code, password: sha1(password) }
  return settingPassword(mobile, password, request(apiTable.AuthReset, fields, 'POST'))
}

/** Resolves with the server's refusal, if there is one; a session that has ended is as good as signed out. */
export async function signOut(): Promise<ApiReply | undefined> {
  const reply = await request(apiTable.AuthLogout, {}, 'POST')
  if (reply.errno !== 0 && reply.errno !== NOT_SIGNED_IN) return reply
  session.end()
  return undefined
}
