import { onHide, onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { openPage } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { fetchBanners, type BannerRow } from '@/domain/storefront/banners'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import { usePlayerRooms } from './playerRooms'
import { LiveStatus, WECHAT_PLAYER, type LiveRoomRow } from './records'

// ids of categories that the server accepts, but does not include in its list of categories
const FOLLOWED_ROOMS_CATEGORY = 0
const REPLAYS_CATEGORY = '998'
const ALL_ROOMS_CATEGORY = '999'
/** Duration of the loading toast that most malls show before a live room opens. */
const LOADING_TOAST_MS = 2000

const loadRooms = (categoryId: number | string, limit: number) => {
  const query = { showType: Number(categoryId) ? undefined : 1, categoryId, start: 1, limit }
  return request(apiTable.getLiveInfo, query)
}

interface LiveListOptions {
  /** Id of the mall whose banners are displayed. */
  platform: number
  limit: number
  /**
   * Whether the list belongs to the mall for ancient art. Only this list contains the rooms of WeChat's live player and
   * a category with the rooms that the user follows. Its rooms open at once, without a loading toast.
   */
  isAncientMall?: boolean
}

/** The live rooms of the selected category. Reloads categories and rooms whenever the page is shown. */
export function useLiveList({ platform, limit, isAncientMall }: LiveListOptions) {
  const categories = useAsyncData(async () => {
    const rows = await dataOrThrow(request(apiTable.getLiveCate, { page: 1, limit }))
    return isAncientMall ? [{ id: FOLLOWED_ROOMS_CATEGORY, name: '关注' }, ...rows] : rows
  })
  const rooms = useAsyncData(
    async ({ categoryId = ALL_ROOMS_CATEGORY }: { categoryId?: number | string }) => {
      const rows = await dataOrThrow(loadRooms(categoryId, limit))
      const visibleRooms = rows.filter(
        ({ status, playDomain }) => status !== LiveStatus.expired && (isAncientMall || playDomain),
      )
      return reactive(visibleRooms)
    },
  )
  const playerRooms = isAncientMall && usePlayerRooms()
  let openTimer: ReturnType<typeof setTimeout> | undefined

  const liveList = reactive({
    categoryId: ALL_ROOMS_CATEGORY as number | string,
    banners: [] as BannerRow[],
    categories,
    rooms,

    selectCategory(id: number | string) {
      const name = categories.data?.find((category) => category.id === id)?.name ?? ''
      trackEvent('功能相关', '点击分类', 'Click', 'livepage_category_click', name)
      if (Number(id) === FOLLOWED_ROOMS_CATEGORY && !session.isSignedIn) {
        liveList.categoryId = id
        rooms.clear()
        return openPage('/pages/auth/login/login')
      }
      if (String(id) === String(liveList.categoryId)) return
      liveList.categoryId = id
      return rooms.reload({ categoryId: id })
    },

    openRoom(room: LiveRoomRow) {
      const openRoomPage = (onOpened?: () => void) =>
        openPage('/liveRooms/pages/liveRoom/liveRoom', { roomid: room.id }, 'push', onOpened)
      if (playerRooms) {
        const openPlayer = () => playerRooms.open(room)
        if (room.type !== WECHAT_PLAYER) openRoomPage()
        else if (room.playDomain) openRoomPage(openPlayer)
        else openPlayer()
        return
      }
      uni.showToast({ title: '加载中...', icon: 'loading', duration: LOADING_TOAST_MS })
      clearTimeout(openTimer)
      openTimer = setTimeout(openRoomPage, LOADING_TOAST_MS)
    },
  })

  onLoad(async () => {
    if (uni.getStorageSync('liveHistory')) {
      uni.removeStorageSync('liveHistory')
      liveList.categoryId = REPLAYS_CATEGORY
    }
    trackEvent('功能相关', '访问直播页', 'PageView', 'LivePage_View', '-')
    liveList.banners = await fetchBanners('直播', platform)
  })
  onShow(() => categories.reload())
  watch(
    () => categories.data,
    () => rooms.reload({ categoryId: liveList.categoryId }),
  )
  if (playerRooms) watch(() => rooms.data, playerRooms.trackStatus)
  /** Cancels the delayed opening of a room if the user leaves the page. */
  function onLeave() {
    clearTimeout(openTimer)
    uni.hideToast()
  }
  onHide(onLeave)
  onUnload(onLeave)

  return liveList
}
