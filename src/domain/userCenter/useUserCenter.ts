import { onLoad, onShow } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { trackCurrentPage } from '@/app/currentPage'
import { textsFor } from '@/app/language'
import { openPage, type PagePath, type Query } from '@/app/openPage'
import { reloadAfterLateReply } from '@/app/submit'
import type { ApiError } from '@/components/asyncData'
import { commonTexts } from '@/lang/commonTexts'
import { resolveNavType } from '../mall/tabs'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { request, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { getMenu, type MenuName } from './own/menus'
import type { InviteActivityBanner, OrderCounts } from './records'

/** Each mall has its own user center. They differ in these options. */
export interface UserCenterConfig {
  /** Menu in the section "My services". By default, `services`. */
  serviceMenu?: MenuName
  /** Menu in the section "My digital artworks". By default, `works`. */
  worksMenu?: MenuName
  hidesInvitedCount?: boolean
  /** Hides the banner that opens the current invite activity. */
  hidesActivity?: boolean
  hasNightPicture?: boolean
  /**
   * The user center can receive a query parameter `module`. By default, it passes this parameter on to the lists of
   * bids, favorites and recently viewed products. With this option, it doesn't.
   */
  omitsModuleParameter?: boolean
}

const openSignIn = () => openPage('/pages/auth/login/login')
const orderListPage = '/culCreation/pages/allOrder/allOrder'
/** Storage key of the invite activity that the server has sent last. */
const ACTIVITY_KEY = 'inviteActivity'

/** Until the server has replied, the counts are `undefined`: the page must not show zeros for a user who has data. */
const createUnknownCounts = () => ({
  orderCounts: undefined as
    Record<'unpaid' | 'unshipped' | 'notReceived' | 'notReviewed', number> | undefined,
  auctionCount: undefined as number | undefined,
  /** Number of running collector card auctions in which the user has bid. The page adds it to `auctionCount`. */
  cardAuctionCount: undefined as number | undefined,
  /** Number of favorites. */
  collectCount: undefined as number | undefined,
  /** Number of recently viewed products. */
  footprintTotal: undefined as number | undefined,
  invitedCount: undefined as number | undefined,
  newActivity: null as InviteActivityBanner | null,
})

/**
 * State and actions of the user center. The numbers of orders, bids, favorites and invited users are reloaded each time
 * the page is shown.
 */
export function useUserCenter(config: UserCenterConfig = {}) {
  let reloadCount = 0

  /**
   * Calls `onReply` with the reply, or with `undefined` if there was none. Does nothing if the server was busy. If the page
   * has sent the request again, the reply is ignored, because another user may have signed in.
   */
  function handleReply<Data>(
    pendingReply: Promise<ApiReply<Data>>,
    onReply: (reply?: ApiReply<Data>) => void,
  ) {
    const reloadNumberAtRequest = reloadCount
    const onCurrentReply = (reply?: ApiReply<Data>) => reloadNumberAtRequest === reloadCount && onReply(reply)
    pendingReply.then(onCurrentReply, (error?: ApiError) => error?.errno || onCurrentReply())
  }

  const center = reactive({
    ...createUnknownCounts(),
    hidesInvitedCount: config.hidesInvitedCount,
    hasNightPicture: config.hasNightPicture,
    texts: textsFor(commonTexts),
    /** The query parameter `module`, which is only passed on to other pages. */
    module: '',
    tabBarMall: '' as number | string,
    serviceMenu: getMenu(config.serviceMenu ?? 'services'),
    worksMenu: getMenu(config.worksMenu ?? 'works'),

    get isSignedIn(): boolean {
      return session.isSignedIn
    },
    get userInfo(): UserInfo {
      return session.user
    },

    showActivity(activity?: InviteActivityBanner | null) {
      center.newActivity = activity?.id && !config.hidesActivity ? activity : null
    },
    loadUserCounts() {
      // shows the last activity until the reply arrives. Otherwise, the banner would appear late, push down the order
      // buttons, and receive the taps that were meant for them
      const usesStoredActivity = !center.newActivity
      if (usesStoredActivity) center.showActivity(uni.getStorageSync(ACTIVITY_KEY))
      handleReply(request(apiTable.UserIndex), (reply) => {
        // without a reply, it is unknown whether the stored activity still exists
        if (!reply && usesStoredActivity) center.newActivity = null
        if (reply?.errno !== 0) return
        const { auctionCount = 0, collectCount = 0, footprintTotal = 0, newActivity } = reply.data
        Object.assign(center, { auctionCount, collectCount, footprintTotal })
        center.showActivity(newActivity)
        uni.setStorageSync(ACTIVITY_KEY, newActivity ?? '')
      })
    },
    loadInvitedCount() {
      const { userId = 0 } = session.user
      const isStillOnPage = trackCurrentPage()
      handleReply(request(apiTable.getShareList, { userId }), (reply) => {
        if (reply && reply.errno !== 0) return
        const invitedUsers = reply?.data?.recommend
        if (invitedUsers) center.invitedCount = invitedUsers.length
        else if (isStillOnPage()) showToast('系统内部错误')
      })
    },
    loadCardAuctionCount() {
      const pendingReply = request(apiTable.selfAuctionList, { type: 2, page: 1, size: 10000 })
      handleReply(pendingReply, (reply) => {
        if (reply?.errno === 0 && reply.data) center.cardAuctionCount = reply.data.length
      })
    },
    loadOrderCounts() {
      handleReply(request(apiTable.orderListNumber), (reply) => {
        // this endpoint sends the counts without the usual `errno` and `data`
        if (!reply || reply.errno) return
        const counts = reply as OrderCounts
        center.orderCounts = {
          unpaid: Number(counts.PendingPayment ?? 0),
          unshipped: Number(counts.PendingSend ?? 0),
          notReceived: Number(counts.PendingReceiving ?? 0),
          notReviewed: Number(counts.PendingAppraise ?? 0),
        }
      })
    },

    /** Opens a page that requires an account, or the sign-in page for guests. */
    openMemberPage(page?: PagePath, query?: Query) {
      if (!center.isSignedIn) return openSignIn()
      // selects the first tab of the deposit list, which reads its initial tab from this storage key
      uni.setStorage({ key: 'tab', data: '0', fail: () => undefined })
      if (page) openPage(page, query)
      else showToast('暂未开放，敬请期待！', 1000)
    },
    openSignInForGuest() {
      if (!center.isSignedIn) openSignIn()
    },
    openOrders() {
      center.openMemberPage(orderListPage)
    },
    openOrderTab(tab: number) {
      if (center.isSignedIn) openPage(orderListPage, { tab })
      else openSignIn()
    },
    contactService() {
      openPage('/myService/pages/myService/myService')
    },
    openActivity() {
      openPage('/pageCopy/pages/shareActive/shareActive', { actid: center.newActivity?.id })
    },
  })

  onLoad(({ module = '', navtype }: { module?: string; navtype?: string } = {}) => {
    if (!config.omitsModuleParameter) center.module = module
    center.tabBarMall = resolveNavType(navtype)
  })
  const reload = () => {
    reloadCount++
    center.texts = textsFor(commonTexts)
    if (center.isSignedIn) {
      center.loadUserCounts()
      center.loadInvitedCount()
      center.loadCardAuctionCount()
    } else Object.assign(center, createUnknownCounts())
    center.loadOrderCounts()
  }
  reloadAfterLateReply({ reload })
  onShow(reload)

  return center
}

export type UserCenter = ReturnType<typeof useUserCenter>
