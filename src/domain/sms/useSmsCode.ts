import { onUnload } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { $countdown, $countdown2 } from '@/app/smsCountdown'
import { withSlowNotice, useSubmit } from '@/app/submit'
import { requireSignIn } from '@/domain/account/requireSignIn'
import { showSentCode } from '@/platform/demo'
import { apiTable } from '@/utils/apiTable'
import { showConfirm, showAlert, showErrorToast } from '@/utils/feedback'
import { requestWithToken, NOT_SIGNED_IN, errorMessageOf, request } from '@/utils/request'
import { startCountdown } from '@/utils/time'
import { isValidPhone } from '@/utils/validators'

const WAIT = 60

const faultOf = (mobile: string) =>
  !mobile ? '手机号不能为空' : isValidPhone(mobile) ? undefined : '手机号输入不正确'

interface Options {
  mobile: () => string
  /** '1' for a change of phone or contact; pages without a signed-in user send none. */
  type?: '1'
  /** The number is that of the account: it is not tested, and the token goes along. */
  ofAccount?: boolean
  /** Takes what went wrong; without it a dialog shows it. */
  onError?: (message: string) => void
}

/** The button that asks for an SMS code, and the minute until it can be asked for again; ends with its page. */
export function useSmsCode({ mobile, type, ofAccount, onError }: Options) {
  const say: (title: string, text: string) => unknown = ofAccount ? showConfirm : showAlert
  const fail = onError ?? ((message: string) => say('错误信息', message))
  const buttonTitle = ref('获取验证码')
  const buttonDisable = ref(false)
  const submit = useSubmit()
  let timer: ReturnType<typeof setInterval> | undefined

  function stop() {
    clearInterval(timer)
    timer = undefined
  }

  function getCodeSuccess() {
    const secondsLeft = startCountdown(WAIT)
    timer = setInterval(() => {
      const left = secondsLeft()
      buttonDisable.value = left > 0
      buttonTitle.value = left ? `${left}${ofAccount ? 's后请重试' : 's后重发'}` : '获取验证码'
      if (!left) stop()
    }, 1000)
  }

  function sendCode(): void | Promise<void> {
    if (timer) return
    const number = mobile()
    if (ofAccount && requireSignIn()) return
    const fault = !ofAccount ? faultOf(number) : number ? undefined : '您尚未绑定手机号'
    if (fault) return void fail(fault)
    // another code would make the one that is late worthless
    return submit.run(async () => {
      const reply = await (
        ofAccount
          ? request(apiTable.AuthRegisterCaptcha, { type: '0', mobile: number }, 'POST')
          : requestWithToken(apiTable.AuthRegisterCaptcha, { type, mobile: number })
      ).catch(() => undefined)
      // the sign-in page comes up, and a dialog would lie over it
      if (ofAccount && reply?.errno === NOT_SIGNED_IN) return
      if (reply?.errno !== 0) return void fail(errorMessageOf(reply))
      say('发送成功', '验证码已发送')
      void showSentCode(number)
      getCodeSuccess()
    })
  }

  onUnload(stop)
  return { buttonTitle, buttonDisable, sendCode }
}

type Lasting = '3' | '4'

/** The last code has been used, or was refused: until another can be asked for there is none. */
const spent = new Set<Lasting>()

/**
 * The codes whose wait goes on while their page is closed: '3' for prizes, '4' for appraisals.
 * `left` counts down to 0, when a code can be asked for.
 */
export function useLastingSmsCode(type: Lasting) {
  const asking = ref(false)
  const left = computed(() => (type === '3' ? globalData.countdown : globalData.countdown2))

  return {
    left,
    asking,
    spendCode: () => void spent.add(type),
    /** False when the server does not send one. */
    async sendCode(mobile: string): Promise<boolean> {
      if (asking.value || left.value > 0) return !spent.has(type)
      asking.value = true
      const reply = await withSlowNotice(
        request(apiTable.AuthRegisterCaptcha, { type, mobile }, 'POST'),
      ).catch(() => undefined)
      asking.value = false
      if (!reply) {
        showErrorToast(errorMessageOf())
        return false
      }
      const count = type === '3' ? $countdown : $countdown2
      count(WAIT)
      if (reply.errno !== 0) {
        spent.add(type)
        showErrorToast(errorMessageOf(reply))
        return false
      }
      spent.delete(type)
      void showSentCode(mobile)
      return true
    },
  }
}
