import { onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { useSubmit } from '@/app/submit'
import { pay } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { toast } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import { request } from '@/utils/request'
import type { CouponRow } from './records'

/** Buying one kind of coupon in any number: the sheet's state and the road to the payment. */
export function useCouponPurchase() {
  const submit = useSubmit()
  /** Ordered and not paid yet: whoever pays after all pays this, and not a second order. */
  let unpaid: { couponId: number; number: number; couponOrderId: number } | undefined

  async function order(couponId: number, number: number) {
    if (unpaid?.couponId === couponId && unpaid.number === number) return unpaid.couponOrderId
    const reply = await request<number>(apiTable.couponBuy, { couponId, number })
    if (reply.errno !== 0 || !reply.data) return undefined
    unpaid = { couponId, number, couponOrderId: reply.data }
    return reply.data
  }

  const purchase = reactive({
    payShow: false,
    payObject: undefined as CouponRow | undefined,
    myBuyCount: 1,
    get totalPrice(): number {
      return multiply(purchase.payObject?.price, purchase.myBuyCount)
    },
    get busy(): boolean {
      return submit.busy
    },

    open(coupon: CouponRow) {
      Object.assign(purchase, { payShow: true, payObject: coupon, myBuyCount: 1 })
    },
    count(number: number) {
      if (!submit.busy) purchase.myBuyCount = number
    },
    /** Stays open while it is being paid, so that no payment comes up for a closed sheet. */
    close() {
      if (!submit.busy) purchase.payShow = false
    },
    payOrder: () =>
      submit.run(async () => {
        const couponOrderId = await order(purchase.payObject!.id, purchase.myBuyCount)
        if (!couponOrderId || !purchase.payShow) return
        const result = await pay({ couponOrderId })
        if (result.outcome === 'failed') return toast('支付失败')
        if (result.outcome === 'refused') {
          // an order that the server does not take any more is not tried again
          if (result.errno !== undefined) unpaid = undefined
          return toast('预支付失败')
        }
        unpaid = undefined
        uni.showToast({ title: '支付成功', icon: 'success', duration: 2000 })
        purchase.payShow = false
      }),
  })
  onUnload(() => (purchase.payShow = false))
  return purchase
}
