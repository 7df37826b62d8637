import { reactive } from 'vue'
import { usePayment, type PaymentFlow } from '@/domain/payment/pay'
import { showFailure } from '@/domain/payment/showFailure'
import { apiTable } from '@/utils/apiTable'
import { showPaidToast, showToast } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import { dataOrThrow, request } from '@/utils/request'
import type { CouponRow } from './records'

interface Options {
  keepsCount?: boolean
  /** The coupons on screen are out of date. */
  changed: () => unknown
}

/** Buying one kind of coupon in any number: the sheet's state and the road to the payment. */
export function useCouponPurchase({ keepsCount = false, changed }: Options) {
  const payment = usePayment()
  const flow: Omit<PaymentFlow<{ couponId: number; number: number }>, 'displayedPrice'> = {
    kind: 'coupon',
    async fetchPrice({ couponId, number }) {
      const offers = await dataOrThrow(request(apiTable.couponSaleList, { page: 1, size: 10_000 }))
      const now = offers.find(({ id }) => id === couponId)
      if (now) purchase.payObject = now
      return now && multiply(now.price ?? NaN, number)
    },
    order: (wish) => request(apiTable.couponBuy, wish),
    onPaid() {
      showPaidToast()
      purchase.payShow = false
    },
    onOrderFailed(reply) {
      showFailure('预支付失败', reply)
      void changed()
    },
    onPrepayFailed: (_, reply) => (reply ? showFailure('预支付失败', reply) : showToast('预支付失败')),
  }

  const purchase = reactive({
    payShow: false,
    payObject: undefined as CouponRow | undefined,
    myBuyCount: 1,
    get totalPrice(): number {
      return multiply(purchase.payObject?.price ?? NaN, purchase.myBuyCount)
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
    payOrder() {
      const { payObject, myBuyCount: number, totalPrice: displayedPrice } = purchase
      return payment.pay({ ...flow, displayedPrice }, { couponId: payObject!.id, number })
    },
  })
  return purchase
}
