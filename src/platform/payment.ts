import { settings } from '@/settings'
import { closeOnBack } from './backButton'
import { isBrowser } from './host'

export type PaymentProvider = 'wxpay' | 'alipay'

/** What the payment app reports when the user returns. `undefined` if it reports nothing, or an error that tells neither. */
export type PaymentReport = 'paid' | 'cancelled' | undefined

/** Sent by the payment page when the user closes it. */
interface PaymentPageMessage {
  /** Id of the payment that the page has handled. */
  cashier?: string
  outcome?: 'paid' | 'failed' | 'cancelled'
}

/** Shows the sandbox's payment page, which replaces the payment apps in a browser. */
function payInBrowser(provider: PaymentProvider, paymentId: string): Promise<PaymentReport> {
  return new Promise((resolve) => {
    const frame = document.createElement('iframe')
    frame.src = `/cashier/${paymentId}?way=${provider}`
    frame.title = 'cashier'
    frame.style.cssText =
      'position:fixed;inset:0;z-index:9999;width:100%;height:100%;border:0;background:#fff'
    // otherwise the mouse wheel would scroll the page below. On `html`, the same style would scroll that page to the top
    const { style } = document.body
    style.overflow = 'hidden'
    const finish = (report?: PaymentReport) => {
      removeEventListener('message', onMessage)
      stopClosingOnBack()
      frame.remove()
      style.overflow = ''
      resolve(report)
    }
    const onMessage = ({ origin, data }: MessageEvent<PaymentPageMessage>) => {
      if (origin === location.origin && data?.cashier === paymentId)
        finish(data.outcome === 'failed' ? undefined : data.outcome)
    }
    const stopClosingOnBack = closeOnBack(finish)
    addEventListener('message', onMessage)
    document.body.append(frame)
  })
}

/**
 * If the user returns to the app with the phone's back button, some payment apps report no result. The others report
 * it within this time, in ms.
 */
const RESULT_TIMEOUT_MS = 3000

/** Matches the error messages with which WeChat Pay and Alipay report that the user has cancelled. */
const CANCELLED = /:(-2|6001|62001)\]/

/** Opens the payment app. `orderInfo` comes from the server. */
export function requestPayment(
  provider: PaymentProvider,
  orderInfo: string | Record<string, string>,
): Promise<PaymentReport> {
  if (isBrowser) {
    // browsers can't open payment apps, and only the local sandbox has a payment page
    if (settings.isSecure) return Promise.resolve('cancelled')
    const paymentId = typeof orderInfo === 'string' ? orderInfo.split('=')[1] : orderInfo.prepayid
    return payInBrowser(provider, paymentId)
  }
  return new Promise((resolve) => {
    const finish = (report?: PaymentReport) => {
      uni.offAppShow(onReturn)
      resolve(report)
    }
    const onReturn = () => void setTimeout(finish, RESULT_TIMEOUT_MS)
    uni.onAppShow(onReturn)
    uni.requestPayment({
      provider,
      // the framework also accepts an object, for WeChat Pay, but its types allow only a string
      orderInfo: orderInfo as string,
      success: () => finish('paid'),
      fail: ({ errMsg }: { errMsg: string }) => finish(CANCELLED.test(errMsg) ? 'cancelled' : undefined),
    })
  })
}
