import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { startPrizeSmsCountdown, startAppraisalSmsCountdown } from '@/app/smsCountdown'
import { withSlowNotice, useSubmit } from '@/app/submit'
import { requireSignIn } from '@/domain/account/requireSignIn'
import { showSandboxSmsCode } from '@/platform/sandboxSms'
import { apiTable } from '@/utils/apiTable'
import { showConfirm, showAlert, showErrorToast } from '@/utils/feedback'
import { requestWithToken, NOT_SIGNED_IN, errorMessageOf, request } from '@/utils/request'
import { startCountdown } from '@/utils/time'
import { isValidPhone } from '@/utils/validators'

const RESEND_DELAY_SECONDS = 60

const validatePhone = (mobile: string) =>
  !mobile ? '手机号不能为空' : isValidPhone(mobile) ? undefined : '手机号输入不正确'

interface Options {
  mobile: () => string
  /** '1' if the code is for changing the phone number or contact details. Pages for guests send no type. */
  type?: '1'
  /** Sends the code to the phone number of the signed-in user, which needs no validation. */
  usesAccountPhone?: boolean
  /** Shows an error. By default, errors are shown in a dialog. */
  onError?: (message: string) => void
}

/** State of the button that requests an SMS code, with a countdown until the next code can be requested. */
export function useSmsCode({ mobile, type, usesAccountPhone, onError }: Options) {
  const showMessage: (title: string, text: string) => unknown = usesAccountPhone ? showConfirm : showAlert
  const showError = onError ?? ((message: string) => showMessage('错误信息', message))
  const buttonText = ref('获取验证码')
  const isDisabled = ref(false)
  const submit = useSubmit()
  let timer: ReturnType<typeof setInterval> | undefined

  function stopCountdown() {
    clearInterval(timer)
    timer = undefined
  }

  function startResendCountdown() {
    const secondsLeft = startCountdown(RESEND_DELAY_SECONDS)
    timer = setInterval(() => {
      const left = secondsLeft()
      isDisabled.value = left > 0
      buttonText.value = left ? `${left}${usesAccountPhone ? 's后请重试' : 's后重发'}` : '获取验证码'
      if (!left) stopCountdown()
    }, 1000)
  }

  function sendCode(): void | Promise<void> {
    if (timer) return
    const phone = mobile()
    if (usesAccountPhone && requireSignIn()) return
    const validationError = !usesAccountPhone ? validatePhone(phone) : phone ? undefined : '您尚未绑定手机号'
    if (validationError) return void showError(validationError)
    // ignore taps while a request is pending: a second code would invalidate the first
    return submit.run(async () => {
      const reply = await (
        usesAccountPhone
          ? request(apiTable.AuthRegisterCaptcha, { type: '0', mobile: phone }, 'POST')
          : requestWithToken(apiTable.AuthRegisterCaptcha, { type, mobile: phone })
      ).catch(() => undefined)
      // the sign-in page opens, and a dialog would cover it
      if (usesAccountPhone && reply?.errno === NOT_SIGNED_IN) return
      if (reply?.errno !== 0) return void showError(errorMessageOf(reply))
      showMessage('发送成功', '验证码已发送')
      void showSandboxSmsCode(phone)
      startResendCountdown()
    })
  }

  onUnload(stopCountdown)
  return { buttonText, isDisabled, sendCode }
}

/** '3': codes for claiming prizes, '4': codes for appraisals. */
type PersistentCodeType = '3' | '4'

/** Types whose latest code has been used or rejected, so the user needs a new one. */
const invalidCodes = new Set<PersistentCodeType>()

/**
 * Requests SMS codes with a countdown that continues when the page is closed. `secondsLeft` is 0 when a code can be
 * requested.
 */
export function usePersistentSmsCode(type: PersistentCodeType) {
  const isSending = ref(false)
  const secondsLeft = computed(() => (type === '3' ? globalData.countdown : globalData.countdown2))

  return {
    secondsLeft,
    isSending,
    markCodeUsed: () => void invalidCodes.add(type),
    /** Resolves with whether the user has a valid code. Sends none during the countdown. */
    async sendCode(mobile: string): Promise<boolean> {
      if (isSending.value || secondsLeft.value > 0) return !invalidCodes.has(type)
      isSending.value = true
      const reply = await withSlowNotice(
        request(apiTable.AuthRegisterCaptcha, { type, mobile }, 'POST'),
      ).catch(() => undefined)
      isSending.value = false
      if (!reply) {
        showErrorToast(errorMessageOf())
        return false
      }
      const startTimer = type === '3' ? startPrizeSmsCountdown : startAppraisalSmsCountdown
      startTimer(RESEND_DELAY_SECONDS)
      if (reply.errno !== 0) {
        invalidCodes.add(type)
        showErrorToast(errorMessageOf(reply))
        return false
      }
      invalidCodes.delete(type)
      void showSandboxSmsCode(mobile)
      return true
    },
  }
}
