import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { openPage } from '@/app/openPage'
import { reloadAfterLateReply } from '@/app/submit'
import { requestPhoneNumber } from '@/platform/signIn'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast, showToast } from '@/utils/feedback'
import { withTimeout } from '@/utils/timeouts'
import { getErrorMessage, request, toErrorReply, trackEvent, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { bindPhonePage, signInPages } from './signInPages'

/** Identity verification level that a user has or that a product requires. Higher levels include lower ones. */
type VerificationLevel = number | null | undefined

/**
 * Returns the next step that the user must complete before buying, or `undefined` if there is none. Users with a
 * foreign phone number need no identity check.
 */
export function findMissingStep(
  user: UserInfo | undefined,
  userLevel: VerificationLevel,
  neededLevel: VerificationLevel,
): 'signIn' | 'phone' | 'realName' | undefined {
  if (!user) return 'signIn'
  if (user.phone?.includes('+')) return undefined
  if (!user.phone) return 'phone'
  // a user without a level has not been verified, which counts as level 0
  return Number(neededLevel) > Number(userLevel ?? 0) ? 'realName' : undefined
}

/**
 * Checks whether the user may buy or bid. The user must be signed in, and have a phone number and a sufficient
 * verification level. If a step is missing, the sign-in page or a dialog of `BuyGate.vue` opens. After completing the
 * step, the user has to tap the buy button again.
 */
export function useBuyGate() {
  let user: UserInfo | undefined
  let verificationLevel: VerificationLevel
  /** Reply to the latest request for the verification level. It may contain an error message for the user. */
  let verificationLevelReply: ApiReply<{ validateLevel?: VerificationLevel }> | undefined
  let pendingReload: Promise<void> | undefined

  async function loadUser() {
    verificationLevelReply = await request(apiTable.UserIndex).catch(toErrorReply)
    if (verificationLevelReply?.errno !== 0) return
    verificationLevel = verificationLevelReply.data.validateLevel
    user = session.user
  }
  const reloadUser = () => (pendingReload = loadUser().finally(() => (pendingReload = undefined)))

  const updateUser = () => {
    if (session.isSignedIn) void reloadUser()
    else user = undefined
  }
  onShow(updateUser)
  reloadAfterLateReply({ reload: updateUser })

  const gate = shallowReactive({
    isPhoneDialogOpen: false,
    isIdentityDialogOpen: false,
    /** True while a tap on a buy button waits for the phone number and verification level of the user to load. */
    isChecking: false,
    async ensureVerified(neededLevel: VerificationLevel): Promise<boolean> {
      if (gate.isChecking) return false
      const getMissingStep = () =>
        findMissingStep(
          session.isSignedIn ? (user ?? session.user) : undefined,
          verificationLevel,
          neededLevel,
        )
      // The user has tapped the buy button before their data has loaded. Only wait for it if a step seems to be missing:
      // most products require no verification, so they can be bought without this data.
      if (!user && session.isSignedIn && getMissingStep()) {
        gate.isChecking = true
        verificationLevelReply = undefined
        await withTimeout(pendingReload ?? reloadUser()).catch(() => (pendingReload = undefined))
        gate.isChecking = false
        if (!user && session.isSignedIn) {
          showToast(getErrorMessage(verificationLevelReply))
          return false
        }
      }
      const missingStep = getMissingStep()
      if (missingStep === 'signIn') openPage(signInPages.main.signIn)
      gate.isPhoneDialogOpen = missingStep === 'phone'
      gate.isIdentityDialogOpen = missingStep === 'realName'
      return !missingStep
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
      if (!bindReply) return showToast(getErrorMessage())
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
