import { reactive } from 'vue'
import { localized } from '@/app/language'
import { createOrderKind } from '@/domain/payment/kinds'
import { usePayment, type PaymentFlow } from '@/domain/payment/pay'
import { showFailure } from '@/domain/payment/showFailure'
import { apiTable } from '@/utils/apiTable'
import { showPaidToast, showToast } from '@/utils/feedback'
import { multiply } from '@/utils/money'
import { dataOrThrow, request, requestWithoutRetry } from '@/utils/request'
import type { CouponRow } from './records'

export const couponPaymentKind = createOrderKind(
  'coupon',
  () => localized('购买记录', 'Purchases'),
  'couponOrderId',
)

interface CouponPurchaseOptions {
  /** Keeps the quantity when the user opens another coupon. */
  keepsQuantity?: boolean
  /** Should reload the coupons on screen. */
  onCouponsChanged: () => unknown
}

export function useCouponPurchase({ keepsQuantity = false, onCouponsChanged }: CouponPurchaseOptions) {
  const payment = usePayment()
  const paymentFlow: Omit<PaymentFlow<{ couponId: number; number: number }>, 'displayedPrice'> = {
    kind: couponPaymentKind,
    async fetchPrice({ couponId, number: quantity }) {
      const couponsForSale = await dataOrThrow(request(apiTable.couponSaleList, { page: 1, size: 10_000 }))
      const currentCoupon = couponsForSale.find(({ id }) => id === couponId)
      if (currentCoupon) purchase.coupon = currentCoupon
      return currentCoupon && multiply(currentCoupon.price ?? NaN, quantity)
    },
    placeOrder: (fields) => requestWithoutRetry(apiTable.couponBuy, fields),
    onPaid(_, wasSettled) {
      if (!wasSettled) showPaidToast()
      purchase.isOpen = false
    },
    onOrderFailed(reply) {
      showFailure('预支付失败', reply)
      void onCouponsChanged()
    },
    onPrepayFailed: (_, reply) => (reply ? showFailure('预支付失败', reply) : showToast('预支付失败')),
  }

  const purchase = reactive({
    isOpen: false,
    coupon: undefined as CouponRow | undefined,
    quantity: 1,
    get totalPrice(): number {
      return multiply(purchase.coupon?.price ?? NaN, purchase.quantity)
    },
    get isBusy(): boolean {
      return payment.isBusy
    },

    open(coupon: CouponRow) {
      Object.assign(purchase, { isOpen: true, coupon })
      if (!keepsQuantity) purchase.quantity = 1
    },
    setQuantity(quantity: number) {
      if (!payment.isBusy) purchase.quantity = quantity
    },
    /** Keeps the sheet open during a payment. Otherwise the payment dialog could appear after the sheet was closed. */
    close() {
      if (!payment.isBusy) purchase.isOpen = false
    },
    pay() {
      const { coupon, quantity: number, totalPrice: displayedPrice } = purchase
      return payment.pay({ ...paymentFlow, displayedPrice }, { couponId: coupon!.id, number })
    },
  })
  return purchase
}
