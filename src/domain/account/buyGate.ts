import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { openPage } from '@/app/openPage'
import { requestPhoneNumber } from '@/platform/signIn'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast, showToast } from '@/utils/feedback'
import { withTimeout } from '@/utils/timeouts'
import { errorMessageOf, request, trackEvent, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { bindPhonePage, signInPages } from './signInPages'

/** Identity verification level of a user, or the one that a product requires. */
type Level = number | null | undefined

/** The step that the user must complete before buying. Users with a foreign phone number need no identity check. */
export function findMissingStep(
  user: UserInfo | undefined,
  userLevel: Level,
  neededLevel: Level,
): 'signIn' | 'phone' | 'realName' | undefined {
  if (!user) return 'signIn'
  if (user.phone?.includes('+')) return undefined
  if (!user.phone) return 'phone'
  // a missing level means that the user has not been verified
  return Number(neededLevel) > Number(userLevel ?? 0) ? 'realName' : undefined
}

/**
 * Checks whether the user may buy or bid: signed in, with a phone number and a sufficient verification level. If not,
 * it opens the missing step. The user has to tap the buy button again afterwards. `BuyGate.vue` shows the dialogs.
 */
export function useBuyGate() {
  let user: UserInfo | undefined
  let verificationLevel: Level
  /** The latest reply to the request for the user's verification level, including rejections. */
  let reply: ApiReply<{ validateLevel?: Level }> | undefined
  let pendingReload: Promise<void> | undefined

  async function load() {
    reply = await request(apiTable.UserIndex).catch(() => undefined)
    if (reply?.errno !== 0) return
    verificationLevel = reply.data.validateLevel
    user = session.user
  }
  const reloadUser = () => (pendingReload = load().finally(() => (pendingReload = undefined)))

  onShow(() => {
    if (session.isSignedIn) void reloadUser()
    else user = undefined
  })

  const gate = shallowReactive({
    isPhoneDialogOpen: false,
    isIdentityDialogOpen: false,
    /** True after a tap on a buy button, until the phone number and verification level of the user have loaded. */
    isChecking: false,
    async ensureVerified(neededLevel: Level): Promise<boolean> {
      if (gate.isChecking) return false
      // the user has tapped the buy button before their data has loaded, so wait for it
      if (!user && session.isSignedIn) {
        gate.isChecking = true
        reply = undefined
        await withTimeout(pendingReload ?? reloadUser()).catch(() => (pendingReload = undefined))
        gate.isChecking = false
        if (!user && session.isSignedIn) {
          showToast(errorMessageOf(reply))
          return false
        }
      }
      const step = findMissingStep(session.isSignedIn ? user : undefined, verificationLevel, neededLevel)
      if (step === 'signIn') openPage(signInPages.main.signIn)
      gate.isPhoneDialogOpen = step === 'phone'
      gate.isIdentityDialogOpen = step === 'realName'
      return !step
    },
    closePhoneDialog() {
      gate.isPhoneDialogOpen = false
    },
    async bindPhone() {
      gate.isPhoneDialogOpen = false
      const { errMsg, iv, encryptedData } = await requestPhoneNumber()
      if (errMsg !== 'getPhoneNumber:ok') return openPage(bindPhonePage)
      const bindReply = await request(apiTable.AuthBindPhone, { iv, encryptedData }, 'POST').catch(
        () => undefined,
      )
      if (!bindReply) return showToast(errorMessageOf())
      if (bindReply.errno !== 0)
        return openPage(bindPhonePage, {}, 'push', () => showErrorToast('获取手机号失败'))
      session.updateUser({ phone: bindReply.data.phone })
      user = session.user
    },
    closeIdentityDialog() {
      gate.isIdentityDialogOpen = false
    },
    openVerification() {
      gate.isIdentityDialogOpen = false
      trackEvent('功能相关', '', 'Click', '', '')
      openPage('/verifyId/pages/verifyId/verifyId')
    },
  })
  return gate
}

export type BuyGate = ReturnType<typeof useBuyGate>
