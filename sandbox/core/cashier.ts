import { randomUUID } from 'node:crypto'
import type { PaymentMethod } from '@/domain/payment/pay'
import type { PaymentProvider } from '@/platform/payment'
import { reject, createCustomReply, type JsonObject, type CustomReply } from './endpoints'
import { createState, now } from './state'

interface Payment {
  id: string
  /** What the user pays for, as displayed in the payment app. */
  title: string
  /** In yuan, with two decimals: "1280.00". */
  amount: string
  isPaid: boolean
  /** Called when the user pays. If it returns false, the order can no longer be paid, and the payment fails. */
  settle: () => unknown
}

const payments = createState(() => new Map<string, Payment>())

/** Creates the parameters that WeChat Pay or Alipay expects from the app. */
const createPayParams: Record<PaymentMethod, (paymentId: string) => object> = {
  ali: (paymentId) => ({ body: `sandbox_bill=${paymentId}` }),
  wx: (prepayId) => ({
    data: {
      appId: 'wx-sandbox',
      partnerId: 'sandbox',
      prepayId,
      packageValue: 'Sign=WXPay',
      nonceStr: prepayId.slice(0, 8),
      timeStamp: String(Math.floor(now() / 1000)),
      sign: 'sandbox',
    },
  }),
}

/** Creates a payment, and returns the reply with which the app opens WeChat Pay or Alipay. */
export function createPayment(
  input: JsonObject,
  title: string,
  amount: string,
  settle: Payment['settle'],
): CustomReply {
  const id = randomUUID()
  payments.value.set(id, { id, title, amount, isPaid: false, settle })
  const method = (input.payPlatform || 'wx') as PaymentMethod
  return createCustomReply({ errno: 0, success: true, errmsg: '成功', ...createPayParams[method](id) })
}

/** Rejects the request to create a payment for an order that is free or already paid. */
export const rejectNothingToPay = () => reject(734, '订单无需支付')

export const findPayment = (id: string) => payments.value.get(id)

export function completePayment(id: string): boolean {
  const payment = payments.value.get(id)
  if (!payment || payment.isPaid || payment.settle() === false) return false
  payment.isPaid = true
  return true
}

const htmlEscapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (character) => htmlEscapes[character])

const paymentApps: Record<PaymentProvider, { appName: string; color: string }> = {
  alipay: { appName: '支付宝', color: '#1677ff' },
  wxpay: { appName: '微信支付', color: '#07c160' },
}

export function renderPaymentPage(id: string, provider: PaymentProvider): string {
  const payment = payments.value.get(id)
  const { appName, color } = paymentApps[provider]
  return `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>收银台</title>
<style>
  body { margin: 0; min-height: 100vh; display: flex; flex-direction: column; background: #f6f6f6; color: #222;
    font: 15px/1.6 system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif }
  header { padding: 14px 20px; text-align: center; background: #fff; font-weight: 600 }
  main { flex: 1; padding: 48px 24px 0; text-align: center }
  strong { display: block; margin: 8px 0 4px; font-size: 40px; font-weight: 600 }
  small { color: #888 }
  /* ignores the second tap of a double tap on the app's pay button */
  @keyframes ignore-taps { from { pointer-events: none } }
  footer { padding: 24px; display: grid; gap: 12px; animation: ignore-taps 0s 0.4s backwards }
  button { height: 48px; border: 0; border-radius: 8px; background: #fff; color: #333; font-size: 16px }
  button[value=paid] { background: ${color}; color: #fff }
</style>
<header>${appName}</header>
<main>${payment ? `${escapeHtml(payment.title)}<strong>￥${escapeHtml(payment.amount)}</strong>` : '账单不存在'}<small>本机演示收银台，不会扣款</small></main>
<footer>
  ${payment ? '<button value="paid">确认支付</button>' : ''}
  <button value="failed">模拟支付失败</button>
  <button value="cancelled">取消</button>
</footer>
<script>
  // reads the id from the URL instead of receiving it in the script, where a forged id could contain code
  const id = location.pathname.split('/')[2]
  document.querySelector('footer').addEventListener('click', async ({ target }) => {
    let outcome = target.value
    if (!outcome) return
    target.disabled = true
    if (outcome === 'paid') {
      const reply = await fetch('/cashier/' + id + '/pay', { method: 'POST' })
      if (!reply.ok) outcome = 'failed'
    }
    parent.postMessage({ cashier: id, outcome }, '*')
  })
</script></html>`
}
