import { onHide, onShow } from '@dcloudio/uni-app'
import { shallowReactive } from 'vue'
import { labelCoupons, type LabelledCoupon } from '@/domain/coupon/offered'
import { apiTable } from '@/utils/apiTable'
import { dataOrUndefined, request } from '@/utils/request'
import { session } from '@/utils/session'
import { takeInviter, type Inviter, type Visit } from './inviter'

interface Options {
  /** Stands for an inviter without a name. */
  unnamed?: string
  /** Gone as soon as the page is left: whoever comes back sees what they came for. */
  once?: boolean
}

/** The invitation over a page of a piece, for who came by a shared link or by the piece's own code. */
export function useInvitation({ unnamed = '', once = false }: Options = {}) {
  const invitation = shallowReactive({
    isRecommand: false,
    recommandInfo: {} as Partial<Inviter>,
    coupon: [] as LabelledCoupon[],
    /** The coupons on offer are shown. */
    window: false,
    onColse() {
      invitation.window = false
    },

    /** By a link: the card of the user who shared it. */
    async fromUser(userId: string, visit: Visit = { sign: 'recommend', source: -1 }) {
      const inviter = await takeInviter(userId, { unnamed, ...visit })
      if (!inviter) return
      invitation.recommandInfo = inviter
      invitation.isRecommand = true
    },
    /** By a code on the piece: the platform's card, and the coupons on offer. */
    async fromGoods(goodsId: string) {
      uni.setStorageSync('channelUsers', goodsId)
      // it would be gone before the user could read it
      if (once) return
      invitation.recommandInfo = {
        nickname: '',
        avatar: '/static/static/images/vlmrlogo.png',
        recommandSign: 'goods',
        userId: '',
      }
      invitation.isRecommand = true
      const data = await dataOrUndefined(request(apiTable.IndexUrl))
      if (!data) return
      invitation.coupon = labelCoupons(data.couponList)
      invitation.window = invitation.coupon.length > 0 && invitation.isRecommand
    },
  })

  // whoever is signed in needs no invitation
  onShow(() => {
    if (session.hasLogin) invitation.isRecommand = false
  })
  if (once) onHide(() => (invitation.isRecommand = false))
  return invitation
}
