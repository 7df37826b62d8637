import { reactive } from 'vue'
import { usePayment, type Payer } from '@/domain/payment/pay'
import { apiTable } from '@/utils/apiTable'
import { toast, tellPaid } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import { request } from '@/utils/request'
import type { CouponRow } from './records'

/** Buying one kind of coupon in any number: the sheet's state and the road to the payment. */
export function useCouponPurchase({ keepsCount = false } = {}) {
  const payment = usePayment()
  const payer: Payer<{ couponId: number; number: number }> = {
    idField: 'couponOrderId',
    order: (wish) => request(apiTable.couponBuy, wish),
    paid() {
      tellPaid()
      purchase.payShow = false
    },
    refused: () => toast('预支付失败'),
  }

  const purchase = reactive({
    payShow: false,
    payObject: undefined as CouponRow | undefined,
    myBuyCount: 1,
    get totalPrice(): number {
      return multiply(purchase.payObject?.price, purchase.myBuyCount)
    },
    get busy(): boolean {
      return payment.busy
    },

    open(coupon: CouponRow) {
      Object.assign(purchase, { payShow: true, payObject: coupon })
      if (!keepsCount) purchase.myBuyCount = 1
    },
    count(number: number) {
      if (!payment.busy) purchase.myBuyCount = number
    },
    /** Stays open while it is being paid, so that no payment comes up for a closed sheet. */
    close() {
      if (!payment.busy) purchase.payShow = false
    },
    payOrder: () => payment.pay(payer, { couponId: purchase.payObject!.id, number: purchase.myBuyCount }),
  })
  return purchase
}
