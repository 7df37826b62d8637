import { settings } from '@/settings'
import { isBrowser } from './host'

export interface WeixinProfile {
  nickName: string
  avatarUrl: string
  gender?: number
}

/** Sent instead of a WeChat code in a browser. The sandbox signs in a test user; real servers reject the code. */
const browserLoginCode = settings.isSecure ? 'none' : 'browser-visitor'

/**
 * With `onlyAuthorize`, resolves with a code for the server. Without it, uni-app uses the code to sign in to WeChat,
 * which is required for reading the profile.
 */
const weixinLogin = (onlyAuthorize: boolean) =>
  new Promise<string>((resolve, reject) =>
    uni.login({
      provider: 'weixin',
      onlyAuthorize,
      success: (result) => (result.errMsg === 'login:ok' ? resolve(result.code) : reject(result)),
      fail: reject,
    }),
  )

/** A WeChat code that the server exchanges for the user's identity. */
export const getWeixinLoginCode = (): Promise<string> =>
  isBrowser ? Promise.resolve(browserLoginCode) : weixinLogin(true)

/** Asks the user to share their WeChat profile. */
export async function requestWeixinProfile(): Promise<WeixinProfile> {
  if (isBrowser) return { nickName: '微信访客', avatarUrl: '', gender: 0 }
  await weixinLogin(false)
  return new Promise((resolve, reject) =>
    uni.getUserInfo({ provider: 'weixin', success: ({ userInfo }) => resolve(userInfo), fail: reject }),
  )
}

/** The user's phone number in encrypted form. Only the server can read it. */
export interface PhoneNumberResult {
  errMsg: string
  iv?: string
  encryptedData?: string
}

/** Asks the user to share the number of the phone's SIM card, which the carrier confirms. */
export function requestPhoneNumber(): Promise<PhoneNumberResult> {
  const errMsg = 'getPhoneNumber:ok'
  if (isBrowser) return Promise.resolve({ errMsg, iv: 'browser', encryptedData: browserLoginCode })
  return new Promise((resolve) =>
    uni.login({
      provider: 'univerify',
      success({ authResult }) {
        const { openid, access_token } = authResult as unknown as Record<string, string>
        uni.closeAuthView()
        resolve({ errMsg, iv: openid, encryptedData: access_token })
      },
      fail({ errMsg }) {
        // closes the carrier's page, which stays open if the user chooses another sign-in method. Builds without an
        // API key have no such page, so the call may fail
        void Promise.resolve(uni.closeAuthView()).catch(() => {})
        resolve({ errMsg })
      },
    }),
  )
}
