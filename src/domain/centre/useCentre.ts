import { onLoad, onShow } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { textsFor } from '@/app/language'
import { openPage, type PagePath, type Query } from '@/app/openPage'
import { first } from '@/lang/first'
import { navtypeOf } from '../mall/tabs'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { request, type ApiReply } from '@/utils/request'
import { session, type UserInfo } from '@/utils/session'
import { menu, type MenuName } from './own/menus'
import type { Activity, OrderCounts } from './records'

/** What one of the five centres does in its own way. */
export interface CentrePageOptions {
  services?: MenuName
  works?: MenuName
  /** Has no counter of referred users. */
  hidesShare?: boolean
  hidesActivity?: boolean
  /** Its header is a scene by moonlight. */
  isNight?: boolean
  /** Passes no `module` on to the counters' pages. */
  ignoresModule?: boolean
}

const signIn = () => openPage('/pages/auth/login/login')
const allOrders = '/culCreation/pages/allOrder/allOrder'

/** What a member has, before the server says. */
const nothing = () => ({
  order: { unpaid: 0, unship: 0, unrecv: 0, uncomment: 0 },
  auctionCount: 0,
  /** Card auctions come from another call, and are shown with the others. */
  digitalCount: 0,
  collectCount: 0,
  footprintTotal: 0,
  shareCount: 0,
  newActivity: null as Activity | null,
})

/** The member's hub: every show asks the server again. */
export function useCentre(form: CentrePageOptions = {}) {
  let shows = 0

  /** Replies to an earlier show are dropped: meanwhile another user may have signed in. */
  function ask<Data>(call: Promise<ApiReply<Data>>, take: (reply?: ApiReply<Data>) => void) {
    const mine = shows
    const takeNewest = (reply?: ApiReply<Data>) => mine === shows && take(reply)
    call.then(takeNewest, () => takeNewest())
  }

  const centre = reactive({
    ...nothing(),
    hidesShare: form.hidesShare,
    isNight: form.isNight,
    texts: textsFor(first),
    module: '',
    /** Whose tabs the mall's bar shows. */
    navtype: '' as number | string,
    MyMenus: menu(form.services ?? 'services'),
    digitModal: menu(form.works ?? 'works'),

    get hasLogin(): boolean {
      return session.hasLogin
    },
    get userInfo(): UserInfo {
      return session.user
    },

    getUserIndex() {
      ask(request(apiTable.UserIndex), (reply) => {
        if (reply?.errno !== 0) return
        const { auctionCount = 0, collectCount = 0, footprintTotal = 0, newActivity } = reply.data
        Object.assign(centre, { auctionCount, collectCount, footprintTotal })
        centre.newActivity = newActivity?.id && !form.hidesActivity ? newActivity : null
      })
    },
    getShareListCount() {
      const { userId = 0 } = session.user
      ask(request(apiTable.getShareList, { userId }), (reply) => {
        if (reply && reply.errno !== 0) return
        const users = reply?.data?.recommend
        if (users) centre.shareCount = users.length
        else showToast('系统内部错误')
      })
    },
    getDigitalCount() {
      const call = request(apiTable.selfAuctionList, { type: 2, page: 1, size: 10000 })
      ask(call, (reply) => {
        if (reply?.errno === 0 && reply.data) centre.digitalCount = reply.data.length
      })
    },
    getOrderSum() {
      ask(request(apiTable.orderListNumber), (reply) => {
        if (!reply) return
        const counts = reply as OrderCounts
        centre.order = {
          unpaid: Number(counts.PendingPayment ?? 0),
          unship: Number(counts.PendingSend ?? 0),
          unrecv: Number(counts.PendingReceiving ?? 0),
          uncomment: Number(counts.PendingAppraise ?? 0),
        }
      })
    },

    /** Opens what belongs to a member; signed out, the sign-in page. */
    goPages(page?: PagePath, query?: Query) {
      if (!centre.hasLogin) return signIn()
      // the list of deposits begins with this tab
      uni.setStorage({ key: 'tab', data: '0', fail: () => undefined })
      if (page) openPage(page, query)
      else showToast('暂未开放，敬请期待！', 1000)
    },
    goLogin() {
      if (!centre.hasLogin) signIn()
    },
    goOrder() {
      centre.goPages(allOrders)
    },
    goOrderIndex(tab: number) {
      if (centre.hasLogin) openPage(allOrders, { tab })
      else signIn()
    },
    gotokefu() {
      openPage('/myService/pages/myService/myService')
    },
    goActive() {
      openPage('/pageCopy/pages/shareActive/shareActive', { actid: centre.newActivity?.id })
    },
  })

  onLoad(({ module = '', navtype }: { module?: string; navtype?: string } = {}) => {
    if (!form.ignoresModule) centre.module = module
    centre.navtype = navtypeOf(navtype)
  })
  onShow(() => {
    shows++
    centre.texts = textsFor(first)
    if (centre.hasLogin) {
      centre.getUserIndex()
      centre.getShareListCount()
      centre.getDigitalCount()
    } else Object.assign(centre, nothing())
    centre.getOrderSum()
  })

  return centre
}

export type Centre = ReturnType<typeof useCentre>
