import { connectSocket } from '@/app/lifecycle'
import { trackCurrentPage } from '@/app/currentPage'
import { goBack, openPage, getPageAt, restartAtPage, type PagePath } from '@/app/openPage'
import type { WeixinProfile } from '@/platform/signIn'
import { apiTable, type Endpoint } from '@/utils/apiTable'
import { dataOrUndefined, requestWithToken, NOT_SIGNED_IN, request, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { sha1 } from '@/utils/sha1'
import { loginByWeixin } from '@/utils/weixinSignIn'
import { signInPages, type SignInMall } from './signInPages'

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

/**
 * Whether the signed-in user has changed with the latest sign-in. If so, open pages still show the data of the previous
 * user.
 */
let hasUserChanged = false

/** Starts the new session. If another user was signed in before, first removes their data from the phone. */
function completeSignIn(reply: LoginReply, previousUserId = session.lastUserId) {
  hasUserChanged = previousUserId !== undefined && previousUserId !== reply.userInfo.userId
  if (hasUserChanged) session.clear()
  connectSocket(reply.token)
  session.start(reply)
}

async function signIn(
  url: Endpoint<LoginReply>,
  credentials: Record<string, string>,
): Promise<ApiReply<LoginReply>> {
  const isStillOnPage = trackCurrentPage()
  const reply = await requestWithToken(url, credentials)
  // the user has left the page during the request, so the session must not change
  if (!isStillOnPage()) return reply
  if (reply.errno === 0) completeSignIn(reply.data)
  else session.markExpired()
  return reply
}

export const signInByPassword = (mobile: string, password: string) =>
  signIn(apiTable.AuthLoginByAccount, { mobile, password: sha1(password) })

export const signInByCode = (mobile: string, code: string) =>
  signIn(apiTable.AuthLoginByCode, { mobile, code })

/** Resolves with false if the sign-in failed for any reason. */
export async function signInByWeixin(profile: WeixinProfile): Promise<boolean> {
  const { lastUserId } = session
  const reply = await loginByWeixin(profile).catch(() => undefined)
  if (reply) completeSignIn(reply.data, lastUserId)
  else session.markExpired()
  return reply !== undefined
}

/**
 * Closes `pageCount` sign-in pages to return to the page that required the sign-in, and restarts that page if another
 * user has signed in.
 */
export const returnFromSignIn = (pageCount = 1) =>
  hasUserChanged ? restartAtPage(pageCount) : goBack(pageCount)

/**
 * Opens a further sign-in step, such as adding a phone number. Going back leads to the page that required the sign-in.
 * If another user has signed in, all open pages are closed instead, because they show the data of the previous user.
 */
export const continueFromSignIn = (path: PagePath) =>
  openPage(path, {}, hasUserChanged ? 'relaunch' : 'replace')

/**
 * Like `returnFromSignIn`, but also skips the previous sign-in page or, after a password reset, all pages of the reset.
 */
export function returnFromSignInPages(mall: SignInMall) {
  returnFromSignIn(`/${getPageAt(2)?.route}` === signInPages[mall].resetSuccess ? 7 : 2)
}

/**
 * Waits for the reply to a request that sets a password. If the request is rejected or its reply is lost, the app tries
 * to sign in with the new password, which only succeeds if it has been set. A rejection doesn't prove that the old
 * password is still valid: if the server receives the request twice, it rejects the second one, because the SMS code
 * has already been used.
 */
async function confirmNewPassword(
  mobile: string,
  password: string,
  passwordRequest: Promise<ApiReply>,
): Promise<ApiReply> {
  const reply = await passwordRequest.catch(() => undefined)
  if (reply?.errno === 0 || reply?.errno === NOT_SIGNED_IN) return reply
  const signInAttempt = requestWithToken(apiTable.AuthLoginByAccount, { mobile, password: sha1(password) })
  if (await dataOrUndefined(signInAttempt)) return { errno: 0, data: undefined }
  return reply ?? Promise.reject('no reply')
}

/** Sets a new password for a guest who has received an SMS code. */
export const resetPassword = (mall: SignInMall, mobile: string, code: string, password: string) =>
  confirmNewPassword(
    mobile,
    password,
    requestWithToken(signInPages[mall].resetUrl, { mobile, code, password: sha1(password) }),
  )

export const register = (mobile: string, password: string, code: string) =>
  confirmNewPassword(
    mobile,
    password,
    requestWithToken(apiTable.VlmrRegister, { mobile, password: sha1(password), code }),
  )

/**
 * Replaces the password that the server generated for the account. The server expects the generated password unhashed.
 */
export const replaceInitialPassword = (initialPassword: string, password: string) =>
  confirmNewPassword(
    session.user.phone ?? '',
    password,
    request(apiTable.AuthReset, { oldPassword: initialPassword, password: sha1(password) }, 'POST'),
  )

/** Changes the password of the signed-in user, who has received an SMS code. */
export const changePassword = (code: string | undefined, password: string) => {
  const { phone: mobile = '' } = session.user
  const fields = { mobile, code, password: sha1(password) }
  return confirmNewPassword(mobile, password, request(apiTable.AuthReset, fields, 'POST'))
}

/**
 * Returns `undefined` after a success, or the server's reply if it rejects the sign-out. If the session had already
 * expired, that is a success, too.
 */
export async function signOut(): Promise<ApiReply | undefined> {
  const reply = await request(apiTable.AuthLogout, {}, 'POST')
  if (reply.errno !== 0 && reply.errno !== NOT_SIGNED_IN) return reply
  session.clear()
  return undefined
}
