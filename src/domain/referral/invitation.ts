import { onHide, onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { labelCoupons, type LabelledCoupon } from '@/domain/coupon/availableCoupons'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'
import { recordInviter, type Inviter, type Visit } from './inviter'

interface Options {
  /** Name for inviters who have none. */
  fallbackName?: string
  /** Closes the dialog when the user leaves the page, so that it does not cover the page when they return. */
  closesOnLeave?: boolean
}

/** Invitation dialog for users who opened a page through a shared link or the QR code of a product. */
export function useInvitation({ fallbackName = '', closesOnLeave = false }: Options = {}) {
  const invitation = shallowReactive({
    isOpen: false,
    inviter: {} as Partial<Inviter>,
    coupons: [] as LabelledCoupon[],
    isCouponDialogOpen: false,
    closeCoupons() {
      invitation.isCouponDialogOpen = false
    },

    /** For a shared link: shows the user who shared it. */
    async showFromUser(userId: string, visit: Visit = { sign: 'recommend', source: -1 }) {
      const inviter = await recordInviter(userId, { fallbackName, ...visit })
      if (!inviter) return
      invitation.inviter = inviter
      invitation.isOpen = true
    },
    /** For the code on a product: shows an invitation by the platform, and the available coupons. */
    async showFromProduct(goodsId: string) {
      uni.setStorageSync('channelUsers', goodsId)
      // the dialog would close before the user could read it
      if (closesOnLeave) return
      invitation.inviter = {
        nickname: '',
        avatar: '/static/static/images/vlmrlogo.png',
        recommandSign: 'goods',
        userId: '',
      }
      invitation.isOpen = true
      const data = await dataOrUndefined(request(apiTable.IndexUrl))
      if (!data) return
      invitation.coupons = labelCoupons(data.couponList)
      invitation.isCouponDialogOpen = invitation.coupons.length > 0 && invitation.isOpen
    },
  })

  // signed-in users need no invitation
  onShow(() => {
    if (session.isSignedIn) invitation.isOpen = false
  })
  if (closesOnLeave) onHide(() => (invitation.isOpen = false))
  return invitation
}
