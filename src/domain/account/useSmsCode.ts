import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { globalData } from '@/app/globalData'
import { startPrizeSmsCountdown, startAppraisalSmsCountdown } from '@/app/smsCountdown'
import { withSlowNotice, useSubmit } from '@/app/submit'
import { showSandboxSmsCode } from '@/platform/sandboxSms'
import { apiTable } from '@/utils/apiTable'
import { showConfirm, showAlert, showErrorToast } from '@/utils/feedback'
import { requestWithToken, NOT_SIGNED_IN, getErrorMessage, request } from '@/utils/request'
import { startCountdown } from '@/utils/time'
import { isValidPhone } from '@/utils/validators'
import { requireSignIn } from './requireSignIn'

const RESEND_DELAY_SECONDS = 60

const validatePhone = (mobile: string) =>
  !mobile ? '手机号不能为空' : isValidPhone(mobile) ? undefined : '手机号输入不正确'

interface Options {
  getMobile: () => string
  /** '1' if the code is for changing the phone number or contact details. Not set on pages for guests. */
  type?: '1'
  /**
   * Whether `getMobile` returns the phone number of the signed-in user. That number was validated earlier, so it is not
   * validated again.
   */
  usesAccountPhone?: boolean
  /** By default, errors are shown in a dialog. */
  onError?: (message: string) => void
}

/**
 * State of the button that requests an SMS code. After a code has been sent, the button is disabled and shows a
 * countdown until the user can request another code.
 */
export function useSmsCode({ getMobile, type, usesAccountPhone, onError }: Options) {
  const showMessage: (title: string, text: string) => unknown = usesAccountPhone ? showConfirm : showAlert
  const showError = onError ?? ((message: string) => showMessage('错误信息', message))
  const buttonText = ref('获取验证码')
  const isDisabled = ref(false)
  const submission = useSubmit()
  let countdownTimer: ReturnType<typeof setInterval> | undefined

  function stopCountdown() {
    clearInterval(countdownTimer)
    countdownTimer = undefined
  }

  function startResendCountdown() {
    const getSecondsLeft = startCountdown(RESEND_DELAY_SECONDS)
    countdownTimer = setInterval(() => {
      const secondsLeft = getSecondsLeft()
      isDisabled.value = secondsLeft > 0
      buttonText.value = secondsLeft
        ? `${secondsLeft}${usesAccountPhone ? 's后请重试' : 's后重发'}`
        : '获取验证码'
      if (!secondsLeft) stopCountdown()
    }, 1000)
  }

  function sendCode(): void | Promise<void> {
    if (countdownTimer) return
    const phone = getMobile()
    if (usesAccountPhone && requireSignIn()) return
    const validationError = !usesAccountPhone ? validatePhone(phone) : phone ? undefined : '您尚未绑定手机号'
    if (validationError) return void showError(validationError)
    // Further taps are ignored while a request is pending, because a second code would invalidate the first one.
    return submission.run(async () => {
      const reply = await (
        usesAccountPhone
          ? request(apiTable.AuthRegisterCaptcha, { type: '0', mobile: phone }, 'POST')
          : requestWithToken(apiTable.AuthRegisterCaptcha, { type, mobile: phone })
      ).catch(() => undefined)
      // shows no dialog, because it would cover the sign-in page, which opens automatically
      if (usesAccountPhone && reply?.errno === NOT_SIGNED_IN) return
      if (reply?.errno !== 0) return void showError(getErrorMessage(reply))
      showMessage('发送成功', '验证码已发送')
      void showSandboxSmsCode(phone)
      startResendCountdown()
    })
  }

  onUnload(stopCountdown)
  return { buttonText, isDisabled, sendCode }
}

/** Purpose of a code: '3' for claiming a prize, '4' for requesting an appraisal. */
type PersistentCodeType = '3' | '4'

/** The types for which the user needs a new code, because the latest code was used or could not be sent. */
const typesWithInvalidCode = new Set<PersistentCodeType>()

/**
 * Requests SMS codes. Each request starts a countdown, which continues after the page is closed. The next code can be
 * requested when `secondsLeft` is 0.
 */
export function usePersistentSmsCode(type: PersistentCodeType) {
  const isSending = ref(false)
  const secondsLeft = computed(() => (type === '3' ? globalData.countdown : globalData.countdown2))

  return {
    secondsLeft,
    isSending,
    markCodeUsed: () => void typesWithInvalidCode.add(type),
    /** Requests a code, except during the countdown. Resolves with true if the user has a valid code. */
    async sendCode(mobile: string): Promise<boolean> {
      if (isSending.value || secondsLeft.value > 0) return !typesWithInvalidCode.has(type)
      isSending.value = true
      // some pages request the first code without a tap
      const isStillOnPage = trackCurrentPage()
      const showError = (message: string) => isStillOnPage() && showErrorToast(message)
      const reply = await withSlowNotice(
        request(apiTable.AuthRegisterCaptcha, { type, mobile }, 'POST'),
      ).catch(() => undefined)
      isSending.value = false
      if (!reply) {
        showError(getErrorMessage())
        return false
      }
      const startTimer = type === '3' ? startPrizeSmsCountdown : startAppraisalSmsCountdown
      startTimer(RESEND_DELAY_SECONDS)
      if (reply.errno !== 0) {
        typesWithInvalidCode.add(type)
        showError(getErrorMessage(reply))
        return false
      }
      typesWithInvalidCode.delete(type)
      void showSandboxSmsCode(mobile)
      return true
    },
  }
}
