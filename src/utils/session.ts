import { shallowRef, triggerRef } from 'vue'
import { clearUnsavedEntries } from './dailyCache'

export interface UserInfo {
  userId?: number
  nickName?: string
  avatarUrl?: string
  gender?: number
  phone?: string
}

/** Storage keys that are kept after a sign-out: the tab bars, the last visited mall, and the latest attempts to pay. */
const KEYS_KEPT_AFTER_SIGN_OUT = ['navLists', 'navType', 'paymentAttempts']

/**
 * The token that the server has rejected, if any. This ref also makes the stored session reactive: every
 * write triggers it, and every read depends on it.
 */
const expiredToken = shallowRef('')

function readStorage<Value>(key: string, defaultValue: Value): Value {
  void expiredToken.value
  return uni.getStorageSync(key) || defaultValue
}

function writeStorage(values: { userInfo?: UserInfo | ''; token?: string }) {
  for (const [key, value] of Object.entries(values)) uni.setStorageSync(key, value)
  triggerRef(expiredToken)
}

/** The signed-in user. No other module may read or write the stored `token` and `userInfo`. */
export const session = {
  /**
   * Use `isSignedIn` instead of checking the token: guests who opened an invitation have a token, too.
   */
  get isSignedIn(): boolean {
    return session.token !== '' && session.token !== expiredToken.value && readStorage('userInfo', '') !== ''
  },
  get token(): string {
    return readStorage('token', '')
  },
  /** An empty object for guests. */
  get user(): UserInfo {
    return readStorage('userInfo', {})
  },

  start({ userInfo, token }: { userInfo: UserInfo; token: string }) {
    session.clearExpired()
    writeStorage({ userInfo, token })
  },
  updateUser: (changes: UserInfo) => writeStorage({ userInfo: { ...session.user, ...changes } }),
  /**
   * Makes the user sign in again after opening an invitation. Keeps the token, which remains valid on the
   * server.
   */
  forgetUser() {
    uni.setStorageSync('formerUser', session.lastUserId ?? '')
    writeStorage({ userInfo: '' })
  },
  /** Id of the user whose data is still on the phone, even if they have to sign in again. */
  get lastUserId(): number | undefined {
    return session.user.userId ?? readStorage('formerUser', undefined)
  },
  /** Treats the user as signed out until the app returns to the foreground. Then the same token is tried again. */
  markExpired: () => void (expiredToken.value = session.token),
  clearExpired: () => void (expiredToken.value = ''),
  /** Signs the user out, and removes their data from the phone. */
  clear() {
    for (const key of uni.getStorageInfoSync().keys)
      if (!KEYS_KEPT_AFTER_SIGN_OUT.includes(key)) uni.removeStorageSync(key)
    clearUnsavedEntries(KEYS_KEPT_AFTER_SIGN_OUT)
    writeStorage({})
  },
}
