import { randomUUID } from 'node:crypto'
import type { PaymentMethod } from '@/domain/payment/pay'
import type { Provider } from '@/platform/payment'
import { reject, customReply, type Fields, type CustomReply } from './endpoints'
import { createState, now } from './state'

interface Bill {
  id: string
  title: string
  /** Yuan, as exact text: "1280.00". */
  amount: string
  paid: boolean
  settle: () => unknown
}

const bills = createState(() => new Map<string, Bill>())

/** What the app of each way is handed. */
const orderOf: Record<PaymentMethod, (bill: string) => object> = {
  ali: (bill) => ({ body: `sandbox_bill=${bill}` }),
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

/**
 * Answers a prepay call: the pay parameters of the chosen way.
 * `settle` runs once, when the user pays; with false it is too late, and no money is taken.
 */
export function createPayment(
  input: Fields,
  title: string,
  amount: string,
  settle: () => unknown,
): CustomReply {
  const id = randomUUID()
  bills.value.set(id, { id, title, amount, paid: false, settle })
  const way = (input.payPlatform || 'wx') as PaymentMethod
  return customReply({ errno: 0, success: true, errmsg: '成功', ...orderOf[way](id) })
}

/** Errno of a prepay when the order needs no money (any more). */
export const nothingToPay = () => reject(734, '订单无需支付')

export const findPayment = (id: string) => bills.value.get(id)

export function completePayment(id: string): boolean {
  const bill = bills.value.get(id)
  if (!bill || bill.paid || bill.settle() === false) return false
  bill.paid = true
  return true
}

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const plain = (text: string) => text.replace(/[&<>"]/g, (sign) => escapes[sign])

const apps: Record<Provider, { name: string; colour: string }> = {
  alipay: { name: '支付宝', colour: '#1677ff' },
  wxpay: { name: '微信支付', colour: '#07c160' },
}

export function cashierPage(id: string, way: Provider): string {
  const bill = bills.value.get(id)
  const { name, colour } = apps[way]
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
  footer { padding: 24px; display: grid; gap: 12px }
  button { height: 48px; border: 0; border-radius: 8px; background: #fff; color: #333; font-size: 16px }
  button[value=paid] { background: ${colour}; color: #fff }
</style>
<header>${name}</header>
<main>${bill ? `${plain(bill.title)}<strong>￥${plain(bill.amount)}</strong>` : '账单不存在'}<small>本机演示收银台，不会扣款</small></main>
<footer>
  ${bill ? '<button value="paid">确认支付</button>' : ''}
  <button value="failed">模拟支付失败</button>
  <button value="cancelled">取消</button>
</footer>
<script>
  document.querySelector('footer').addEventListener('click', async ({ target }) => {
    let outcome = target.value
    if (!outcome) return
    target.disabled = true
    if (outcome === 'paid') {
      const reply = await fetch('/cashier/${plain(id)}/pay', { method: 'POST' })
      if (!reply.ok) outcome = 'failed'
    }
    parent.postMessage({ cashier: '${plain(id)}', outcome }, '*')
  })
</script></html>`
}
