import { onHide, onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { labelCoupons, type LabelledCoupon } from '@/domain/coupon/availableCoupons'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'
import { recordInviter, type Inviter, type VisitSource } from './inviter'

interface InvitationOptions {
  /** Displayed instead of the name if the inviter has not set one. */
  fallbackName?: string
  /** Closes the dialog when the user leaves the page, so that it does not cover the page when they return. */
  closesOnLeave?: boolean
  /** Shows neither an invitation nor coupons to users who scanned the QR code of a product. */
  hidesProductInvitation?: boolean
}

/** Invitation dialog for users who opened a page through a shared link or the QR code of a product. */
export function useInvitation({
  fallbackName = '',
  closesOnLeave = false,
  hidesProductInvitation = false,
}: InvitationOptions = {}) {
  const invitation = shallowReactive({
    isOpen: false,
    inviter: {} as Partial<Inviter>,
    coupons: [] as LabelledCoupon[],
    isCouponDialogOpen: false,
    closeCoupons() {
      invitation.isCouponDialogOpen = false
    },

    /** Called if the user opened a shared link. Stores and shows who shared the link. */
    async handleSharedLink(userId: string, visit: VisitSource = { inviterType: 'recommend', source: -1 }) {
      const inviter = await recordInviter(userId, { fallbackName, ...visit })
      if (!inviter) return
      invitation.inviter = inviter
      invitation.isOpen = true
    },
    /**
     * Called if the user scanned the QR code of a product. Stores the product as the source of the visit, and shows an
     * invitation by the platform, then the available coupons.
     */
    async handleProductScan(goodsId: string) {
      uni.setStorageSync('channelUsers', goodsId)
      if (hidesProductInvitation) return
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

  // the dialog asks the user to sign in, so it is closed after the sign-in
  onShow(() => {
    if (session.isSignedIn) invitation.isOpen = false
  })
  if (closesOnLeave) onHide(() => (invitation.isOpen = false))
  return invitation
}
