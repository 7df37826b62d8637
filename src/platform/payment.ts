import { settings } from '@/settings'
import { closeOnBack } from './backButton'
import { isBrowser } from './host'

export type PaymentProvider = 'wxpay' | 'alipay'

/** Sent by the payment page when the user closes it. */
interface PaymentPageMessage {
  /** Id of the payment that the page has handled. */
  cashier?: string
  outcome?: 'paid' | 'failed' | 'cancelled'
}

/** Shows the sandbox's payment page, which replaces the payment apps in a browser. */
function payInBrowser(provider: PaymentProvider, paymentId: string): Promise<boolean> {
  return new Promise((resolve) => {
    const frame = document.createElement('iframe')
    frame.src = `/cashier/${paymentId}?way=${provider}`
    frame.title = 'cashier'
    frame.style.cssText =
      'position:fixed;inset:0;z-index:9999;width:100%;height:100%;border:0;background:#fff'
    // otherwise the mouse wheel would scroll the page below
    const { style } = document.documentElement
    style.overflow = 'hidden'
    const finish = (isPaid: boolean) => {
      removeEventListener('message', onMessage)
      stopClosingOnBack()
      frame.remove()
      style.overflow = ''
      resolve(isPaid)
    }
    const onMessage = ({ origin, data }: MessageEvent<PaymentPageMessage>) => {
      if (origin === location.origin && data?.cashier === paymentId) finish(data.outcome === 'paid')
    }
    const stopClosingOnBack = closeOnBack(() => finish(false))
    addEventListener('message', onMessage)
    document.body.append(frame)
  })
}

/**
 * If the user returns to the app with the phone's back button, some payment apps report no result. The others report
 * it within this time, in ms.
 */
const RESULT_TIMEOUT_MS = 3000

/**
 * Opens the payment app. `orderInfo` comes from the server. Resolves with true only if the payment app
 * reports a success.
 */
export function requestPayment(
  provider: PaymentProvider,
  orderInfo: string | Record<string, string>,
): Promise<boolean> {
  if (isBrowser) {
    // browsers can't open payment apps, and only the local sandbox has a payment page
    if (settings.isSecure) return Promise.resolve(false)
    const paymentId = typeof orderInfo === 'string' ? orderInfo.split('=')[1] : orderInfo.prepayid
    return payInBrowser(provider, paymentId)
  }
  return new Promise((resolve) => {
    const finish = (isPaid: boolean) => {
      uni.offAppShow(onReturn)
      resolve(isPaid)
    }
    const onReturn = () => void setTimeout(() => finish(false), RESULT_TIMEOUT_MS)
    uni.onAppShow(onReturn)
    uni.requestPayment({
      provider,
      // the framework also accepts an object, for WeChat Pay, but its types allow only a string
      orderInfo: orderInfo as string,
      success: () => finish(true),
      fail: () => finish(false),
    })
  })
}
