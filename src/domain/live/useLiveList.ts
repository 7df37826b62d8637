import { onHide, onLoad, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive, watch } from 'vue'
import { openPage } from '@/app/openPage'
import { useAsyncData } from '@/components/asyncData'
import { loadBanners, type BannerRow } from '@/domain/storefront/banners'
import { apiTable } from '@/utils/apiTable'
import { dataOrThrow, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import { usePlayerRooms } from './own/playerRooms'
import { LiveStatus, PLAYER, type LiveRoomRow } from './records'

const FOLLOWED = 0
const HISTORY = '998'
const ALL = '999'
const OPENING = 2000

const loadRooms = (categoryId: number | string, limit: number) => {
  const query = { showType: Number(categoryId) ? undefined : 1, categoryId, start: 1, limit }
  return request(apiTable.getLiveInfo, query)
}

interface LiveListForm {
  platform: number
  limit: number
  /** Begins with the rooms that the user follows, has those of WeChat's live player, and opens them without a pause. */
  ancient?: boolean
}

/** Live rooms by category; every show asks for both again. */
export function useLiveList({ platform, limit, ancient }: LiveListForm) {
  const categories = useAsyncData(async () => {
    const rows = await dataOrThrow(request(apiTable.getLiveCate, { page: 1, limit }))
    return ancient ? [{ id: FOLLOWED, name: '关注' }, ...rows] : rows
  })
  const rooms = useAsyncData(async ({ categoryId = ALL }: { categoryId?: number | string }) => {
    const rows = await dataOrThrow(loadRooms(categoryId, limit))
    const shown = rows.filter(
      ({ status, playDomain }) => status !== LiveStatus.expired && (ancient || playDomain),
    )
    return reactive(shown)
  })
  const player = ancient && usePlayerRooms()
  let opening: ReturnType<typeof setTimeout> | undefined

  const live = reactive({
    categoryId: ALL as number | string,
    bannerList: [] as BannerRow[],
    categories,
    rooms,

    switchCate(id: number | string) {
      const name = categories.data?.find((row) => row.id === id)?.name ?? ''
      trackEvent('功能相关', '点击分类', 'Click', 'livepage_category_click', name)
      if (Number(id) === FOLLOWED && !session.hasLogin) {
        live.categoryId = id
        rooms.clear()
        return openPage('/pages/auth/login/login')
      }
      if (String(id) === String(live.categoryId)) return
      live.categoryId = id
      return rooms.reload({ categoryId: id })
    },

    gotolive(room: LiveRoomRow) {
      const enter = (opened?: () => void) =>
        openPage('/liveRooms/pages/liveRoom/liveRoom', { roomid: room.id }, 'push', opened)
      if (player) {
        const play = () => player.open(room)
        if (room.type !== PLAYER) enter()
        else if (room.playDomain) enter(play)
        else play()
        return
      }
      uni.showToast({ title: '加载中...', icon: 'loading', duration: OPENING })
      clearTimeout(opening)
      opening = setTimeout(enter, OPENING)
    },
  })

  onLoad(async () => {
    if (uni.getStorageSync('liveHistory')) {
      uni.removeStorageSync('liveHistory')
      live.categoryId = HISTORY
    }
    trackEvent('功能相关', '访问直播页', 'PageView', 'LivePage_View', '-')
    live.bannerList = await loadBanners('直播', platform)
  })
  onShow(() => categories.reload())
  watch(
    () => categories.data,
    () => rooms.reload({ categoryId: live.categoryId }),
  )
  if (player) watch(() => rooms.data, player.keepUp)
  /** Whoever has gone on is not pulled into the room. */
  function leave() {
    clearTimeout(opening)
    uni.hideToast()
  }
  onHide(leave)
  onUnload(leave)

  return live
}
