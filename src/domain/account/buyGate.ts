import { onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { openPage } from '@/app/openPage'
import { phoneNumber } from '@/platform/signIn'
import { apiTable } from '@/utils/apiTable'
import { showErrorToast, showToast } from '@/utils/feedback'
import { withTimeout } from '@/utils/timeouts'
import { errorMessageOf, request, trackEvent, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { bindBySms, families } from './family'

type Level = number | null | undefined

/** What a buyer has to do first, if anything. Numbers with a calling code are not asked for a real name. */
export function missingStep(
  user: UserInfo | undefined,
  userLevel: Level,
  neededLevel: Level,
): 'signIn' | 'phone' | 'realName' | undefined {
  if (!user) return 'signIn'
  if (user.phone?.includes('+')) return undefined
  if (!user.phone) return 'phone'
  // nobody has looked yet at who has no level
  return Number(neededLevel) > Number(userLevel ?? 0) ? 'realName' : undefined
}

/**
 * Whether the user may buy or bid. When not, the step that is missing opens, and the user taps again after it:
 * what was wanted is not taken up by itself. `BuyGate.vue` shows the dialogs.
 */
export function useBuyGate() {
  let user: UserInfo | undefined
  let level: Level
  /** The last one, also when it is a refusal. */
  let answer: ApiReply<{ validateLevel?: Level }> | undefined
  let loading: Promise<void> | undefined

  async function load() {
    answer = await request(apiTable.UserIndex).catch(() => undefined)
    if (answer?.errno !== 0) return
    level = answer.data.validateLevel
    user = session.user
  }
  const refresh = () => (loading = load().finally(() => (loading = undefined)))

  onShow(() => {
    if (session.hasLogin) void refresh()
    else user = undefined
  })

  const gate = shallowReactive({
    noPhoneShow: false,
    verifyIdPopup: false,
    /** A tap waits for what the platform knows of the user. */
    asking: false,
    async confirmVerify(neededLevel: Level): Promise<boolean> {
      if (gate.asking) return false
      // a quick tap waits for what is known of a signed-in user
      if (!user && session.hasLogin) {
        gate.asking = true
        answer = undefined
        await withTimeout(loading ?? refresh()).catch(() => (loading = undefined))
        gate.asking = false
        if (!user && session.hasLogin) {
          showToast(errorMessageOf(answer))
          return false
        }
      }
      const step = missingStep(session.hasLogin ? user : undefined, level, neededLevel)
      if (step === 'signIn') openPage(families.main.signIn)
      gate.noPhoneShow = step === 'phone'
      gate.verifyIdPopup = step === 'realName'
      return !step
    },
    closeBindPhone() {
      gate.noPhoneShow = false
    },
    async getPhoneNumber() {
      gate.noPhoneShow = false
      const { errMsg, iv, encryptedData } = await phoneNumber()
      if (errMsg !== 'getPhoneNumber:ok') return openPage(bindBySms)
      const reply = await request(apiTable.AuthBindPhone, { iv, encryptedData }, 'POST').catch(
        () => undefined,
      )
      if (!reply) return showToast(errorMessageOf())
      if (reply.errno !== 0) return openPage(bindBySms, {}, 'push', () => showErrorToast('获取手机号失败'))
      session.patch({ phone: reply.data.phone })
      user = session.user
    },
    closeVerifyPupop() {
      gate.verifyIdPopup = false
    },
    goVerify() {
      gate.verifyIdPopup = false
      trackEvent('功能相关', '', 'Click', '', '')
      openPage('/verifyId/pages/verifyId/verifyId')
    },
  })
  return gate
}

export type BuyGate = ReturnType<typeof useBuyGate>
