import { settings } from '@/settings'
import { isBrowser } from './host'

export type Provider = 'wxpay' | 'alipay'

interface CashierMessage {
  cashier?: string
  outcome?: 'paid' | 'failed' | 'cancelled'
}

/** The sandbox's cashier page over the app, in place of the payment apps. */
function payInBrowser(provider: Provider, bill: string): Promise<boolean> {
  return new Promise((resolve) => {
    const frame = document.createElement('iframe')
    frame.src = `/cashier/${bill}?way=${provider}`
    frame.title = 'cashier'
    frame.style.cssText =
      'position:fixed;inset:0;z-index:9999;width:100%;height:100%;border:0;background:#fff'
    // a wheel over the cashier would turn the page below
    const { style } = document.documentElement
    style.overflow = 'hidden'
    const hear = ({ origin, data }: MessageEvent<CashierMessage>) => {
      if (origin !== location.origin || data?.cashier !== bill) return
      removeEventListener('message', hear)
      frame.remove()
      style.overflow = ''
      resolve(data.outcome === 'paid')
    }
    addEventListener('message', hear)
    document.body.append(frame)
  })
}

/** Some payment apps say nothing to who comes back by the phone's own ways. Others speak within so many ms. */
const LAST_WORD = 3000

/** Hands the server's order data to the payment app; true when it reports the money as paid, false without such a word. */
export function requestPayment(
  provider: Provider,
  orderInfo: string | Record<string, string>,
): Promise<boolean> {
  if (isBrowser) {
    // no payment app to hand it to
    if (settings.secure) return Promise.resolve(false)
    const bill = typeof orderInfo === 'string' ? orderInfo.split('=')[1] : orderInfo.prepayid
    return payInBrowser(provider, bill)
  }
  return new Promise((resolve) => {
    const end = (isPaid: boolean) => {
      uni.offAppShow(back)
      resolve(isPaid)
    }
    const back = () => void setTimeout(() => end(false), LAST_WORD)
    uni.onAppShow(back)
    uni.requestPayment({
      provider,
      // the container takes a record for WeChat Pay, its types know the text form only
      orderInfo: orderInfo as string,
      success: () => end(true),
      fail: () => end(false),
    })
  })
}
