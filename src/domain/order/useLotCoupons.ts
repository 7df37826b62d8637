import { reactive } from 'vue'
import { openPicker } from '@/app/picker'
import { withSlowNotice } from '@/app/submit'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import type { OrderHead } from './records'

interface Page {
  order: () => OrderHead | undefined
  reload: () => Promise<unknown>
}

/** Coupons for a won lot: the server prices the order anew with each choice, or refuses and leaves it as it is. */
export function useLotCoupons({ order, reload }: Page) {
  const coupons = reactive({
    /** A list once the user has chosen: the ids, or none. */
    couponId: 0 as number | number[],
    isPricing: false,

    get isWithoutCoupon(): boolean {
      return Array.isArray(coupons.couponId) && !coupons.couponId.length
    },
    get couponChoice(): number | number[] {
      const { discountPrice = 0, auctionUsable = [] } = order() ?? {}
      if (discountPrice > 0 && !coupons.isWithoutCoupon) return [1]
      return auctionUsable.length ? -1 : 0
    },

    async selectCoupon() {
      coupons.couponId = await openPicker('coupons', '/ucenter/pages/ucenter/couponSelect/couponSelect', {
        orderId: order()?.id,
        auctionCouponId: JSON.stringify(coupons.couponId),
      })
    },
    /** Has the order priced with what was chosen. */
    async actionCoupon() {
      const chosen = coupons.couponId
      if (!Array.isArray(chosen)) return
      coupons.isPricing = true
      const choice = { orderId: order()?.id, couponId: chosen.length ? chosen.map(Number) : [-1] }
      const reply = await withSlowNotice(request(apiTable.actionCoupon, choice, 'POST')).catch(
        () => undefined,
      )
      if (reply?.errno !== 0) {
        coupons.couponId = 0
        showApiError(reply)
      }
      await reload()
      coupons.isPricing = false
    },
  })
  return coupons
}
