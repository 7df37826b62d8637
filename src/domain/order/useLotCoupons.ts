import { reactive } from 'vue'
import { openPicker } from '@/app/picker'
import { withSlowNotice } from '@/app/submit'
import { showApiError } from '@/domain/account/requireSignIn'
import { apiTable } from '@/utils/apiTable'
import { request } from '@/utils/request'
import type { OrderBase } from './records'

interface LotCouponOptions {
  getOrder: () => OrderBase | undefined
  reloadOrder: () => Promise<unknown>
}

/** Coupons for the order of a won lot. The server recalculates the price after each choice, or rejects the choice. */
export function useLotCoupons({ getOrder, reloadOrder }: LotCouponOptions) {
  const coupons = reactive({
    /** Ids of the chosen coupons, an empty list if the user has removed them, or 0 before any choice. */
    selection: 0 as number | number[],
    isPriceUpdating: false,

    get hasRemovedCoupons(): boolean {
      return Array.isArray(coupons.selection) && !coupons.selection.length
    },
    /**
     * What `CouponRow.vue` shows: a list of ids if a coupon is used, -1 if coupons are available but not
     * used, 0 if there are none.
     */
    get couponChoice(): number | number[] {
      const { discountPrice = 0, auctionUsable = [] } = getOrder() ?? {}
      // the returned list may contain any id, because `CouponRow.vue` does not show which coupon is used
      if (discountPrice > 0 && !coupons.hasRemovedCoupons) return [1]
      return auctionUsable.length ? -1 : 0
    },

    async chooseCoupons() {
      coupons.selection = await openPicker('coupons', '/ucenter/pages/ucenter/couponSelect/couponSelect', {
        orderId: getOrder()?.id,
        auctionCouponId: JSON.stringify(coupons.selection),
      })
    },
    async applyCoupons() {
      const { selection } = coupons
      if (!Array.isArray(selection)) return
      coupons.isPriceUpdating = true
      const fields = { orderId: getOrder()?.id, couponId: selection.length ? selection.map(Number) : [-1] }
      const reply = await withSlowNotice(request(apiTable.actionCoupon, fields, 'POST')).catch(
        () => undefined,
      )
      if (reply?.errno !== 0) {
        coupons.selection = 0
        showApiError(reply)
      }
      await reloadOrder()
      coupons.isPriceUpdating = false
    },
  })
  return coupons
}
