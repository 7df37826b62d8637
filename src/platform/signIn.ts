import { settings } from '@/settings'
import { isBrowser } from './host'

export interface WeixinProfile {
  nickName: string
  avatarUrl: string
  gender?: number
}

/** Browsers have no WeChat: the sandbox takes them for its one visitor, and other servers refuse them. */
const visitor = settings.secure ? 'none' : 'browser-visitor'

/** Phones hand out the code only when they don't use it up themselves, for a sign-in of their own. */
const weixinLogin = (onlyAuthorize: boolean) =>
  new Promise<string>((resolve, reject) =>
    uni.login({
      provider: 'weixin',
      onlyAuthorize,
      success: (result) => (result.errMsg === 'login:ok' ? resolve(result.code) : reject(result)),
      fail: reject,
    }),
  )

/** A code of WeChat with which the server can ask who signs in. */
export const loginCode = (): Promise<string> => (isBrowser ? Promise.resolve(visitor) : weixinLogin(true))

/** The WeChat profile, after the user has agreed to share it; phones give it only to whom they signed in. */
export async function weixinProfile(): Promise<WeixinProfile> {
  if (isBrowser) return { nickName: '微信访客', avatarUrl: '', gender: 0 }
  await weixinLogin(false)
  return new Promise((resolve, reject) =>
    uni.getUserInfo({ provider: 'weixin', success: ({ userInfo }) => resolve(userInfo), fail: reject }),
  )
}

/** The answer of a phone-number button: sealed, only the server can read the number. */
export interface PhoneNumberAnswer {
  errMsg: string
  iv?: string
  encryptedData?: string
}

/** The number of the phone's SIM card, which the carrier confirms after the user has agreed. */
export function phoneNumber(): Promise<PhoneNumberAnswer> {
  const errMsg = 'getPhoneNumber:ok'
  if (isBrowser) return Promise.resolve({ errMsg, iv: 'browser', encryptedData: visitor })
  return new Promise((resolve) =>
    uni.login({
      provider: 'univerify',
      success({ authResult }) {
        const { openid, access_token } = authResult as unknown as Record<string, string>
        uni.closeAuthView()
        resolve({ errMsg, iv: openid, encryptedData: access_token })
      },
      fail({ errMsg }) {
        // "another way" leaves the carrier's page open; a release without the key has none
        void Promise.resolve(uni.closeAuthView()).catch(() => {})
        resolve({ errMsg })
      },
    }),
  )
}
