import { isBrowser } from './host'

export interface WeixinProfile {
  nickName: string
  avatarUrl: string
  gender?: number
}

/** Phones have no login state to ask beside the stored one: the server answers 501 to a token that is too old. */
export const loginState = (): Promise<void> => Promise.resolve()

/** A code of WeChat with which the server can ask who signs in. */
export function loginCode(): Promise<string> {
  if (isBrowser) return Promise.resolve('browser-visitor')
  return new Promise((resolve, reject) =>
    uni.login({
      provider: 'weixin',
      success: (result) => (result.errMsg === 'login:ok' ? resolve(result.code) : reject(result)),
      fail: reject,
    }),
  )
}

/** The WeChat profile, after the user has agreed to share it. */
export function weixinProfile(): Promise<WeixinProfile> {
  if (isBrowser) return Promise.resolve({ nickName: '微信访客', avatarUrl: '', gender: 0 })
  return new Promise((resolve, reject) =>
    uni.getUserInfo({ provider: 'weixin', success: ({ userInfo }) => resolve(userInfo), fail: reject }),
  )
}
