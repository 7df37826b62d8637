import { shallowRef, triggerRef } from 'vue'
import { forgetUnsaved } from './stored'

export interface UserInfo {
  userId?: number
  nickName?: string
  avatarUrl?: string
  gender?: number
  phone?: string
}

/** They outlive a sign-out: what is of the phone, and payments that have to be asked about. */
const KEPT = ['navLists', 'navType', 'pendingPayments']

/** The token that the server did not take. Every change tells its readers, so that views follow the storage. */
const refused = shallowRef('')

function read<Value>(key: string, none: Value): Value {
  void refused.value
  return uni.getStorageSync(key) || none
}

function write(values: { userInfo?: UserInfo | ''; token?: string }) {
  for (const [key, value] of Object.entries(values)) uni.setStorageSync(key, value)
  triggerRef(refused)
}

/** Who uses the app. Nobody else reads or writes the stored `token` and `userInfo`. */
export const session = {
  /** The one test for being signed in. A token beside an empty user is nobody: a channel's code leaves that. */
  get hasLogin(): boolean {
    return session.token !== '' && session.token !== refused.value && read('userInfo', '') !== ''
  },
  get token(): string {
    return read('token', '')
  },
  /** Signed out it is an empty record, whichever way the sign-out left it. */
  get user(): UserInfo {
    return read('userInfo', {})
  },

  begin({ userInfo, token }: { userInfo: UserInfo; token: string }) {
    session.retry()
    write({ userInfo, token })
  },
  patch: (change: UserInfo) => write({ userInfo: { ...session.user, ...change } }),
  /** The user is to sign in anew; the server still knows the token. */
  forgetUser() {
    uni.setStorageSync('formerUser', session.formerUser ?? '')
    write({ userInfo: '' })
  },
  /** Whose things are on the phone. */
  get formerUser(): number | undefined {
    return session.user.userId ?? read('formerUser', undefined)
  },
  /** Nobody is signed in until the next sign-in, or until the app comes to the front again. */
  refuse: () => void (refused.value = session.token),
  retry: () => void (refused.value = ''),
  /** Leaves nothing of the user on the phone. */
  end() {
    for (const key of uni.getStorageInfoSync().keys) if (!KEPT.includes(key)) uni.removeStorageSync(key)
    forgetUnsaved(KEPT)
    write({})
  },
}
