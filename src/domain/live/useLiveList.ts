import { onHide, onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { openPage } from '@/app/openPage'
import { loadBanners, type BannerRow } from '@/domain/storefront/banners'
import { apiTable } from '@/utils/apiTable'
import { dataOf, directCall, request, trackingEvent } from '@/utils/request'
import { session } from '@/utils/session'
import { LiveStatus, type LiveCategoryRow, type LiveRoomRow } from './records'

const FOLLOWED = 0
const HISTORY = '998'
const ALL = '999'
const OPENING = 2000

const loadRooms = (categoryId: number | string, limit: number) => {
  const query = { showType: Number(categoryId) ? undefined : 1, categoryId, start: 1, limit }
  return directCall(apiTable.getLiveInfo, query, session.token, 'GET')
}

/** Live rooms by category; every show asks for both again. */
export function useLiveList({ platform, limit }: { platform: number; limit: number }) {
  let newest = 0
  let opening: ReturnType<typeof setTimeout> | undefined

  const live = reactive({
    categoryId: ALL as number | string,
    bannerList: [] as BannerRow[],
    navList: [] as LiveCategoryRow[],
    liveList: [] as LiveRoomRow[],
    isLoading: true,

    async getLiveCate() {
      const rows = await dataOf(request(apiTable.getLiveCate, { page: 1, limit }))
      if (!rows) return void (live.isLoading = false)
      live.navList = rows
      await live.getLiveInfo()
    },
    async getLiveInfo() {
      const mine = ++newest
      const rooms = await dataOf(loadRooms(live.categoryId, limit))
      // the user may have gone on to another category
      if (mine !== newest) return
      live.isLoading = false
      if (rooms) live.liveList = rooms.filter(({ status }) => status !== LiveStatus.expired)
    },

    choose(id: number | string) {
      newest++
      live.categoryId = id
      live.liveList = []
    },
    switchCate(id: number | string) {
      const name = live.navList.find((row) => row.id === id)?.name ?? ''
      trackingEvent('功能相关', '点击分类', 'Click', 'livepage_category_click', name)
      if (Number(id) === FOLLOWED && !session.hasLogin) {
        live.choose(id)
        return openPage('/pages/auth/login/login')
      }
      if (String(id) === String(live.categoryId)) return
      live.choose(id)
      live.isLoading = true
      return live.getLiveInfo()
    },

    gotolive(roomid: number) {
      uni.showToast({ title: '加载中...', icon: 'loading', duration: OPENING })
      clearTimeout(opening)
      opening = setTimeout(() => openPage('/liveRooms/pages/liveRoom/liveRoom', { roomid }), OPENING)
    },
  })

  onLoad(async () => {
    if (uni.getStorageSync('liveHistory')) {
      uni.removeStorageSync('liveHistory')
      live.categoryId = HISTORY
    }
    trackingEvent('功能相关', '访问直播页', 'PageView', 'LivePage_View', '-')
    live.bannerList = await loadBanners('直播', platform)
  })
  onShow(() => live.getLiveCate())
  /** Whoever has gone on is not pulled into the room. */
  function leave() {
    clearTimeout(opening)
    uni.hideToast()
  }
  onHide(leave)
  onUnload(leave)

  return live
}
