import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { openPage } from '@/app/openPage'
import { getLiveStatus, getSubscribeStatus, playerPage } from '@/platform/livePlayer'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrUndefined, requestWithToken, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import type { LiveRoomRow } from '../records'

const PACE = 30_000

/** Rooms of WeChat's live player in a list: only the player knows how they stand, and who subscribes to them. */
export function usePlayerRooms() {
  let onScreen = false
  let timer: ReturnType<typeof setInterval> | undefined
  let round = 0
  /** The last one opened from here. */
  let opened: LiveRoomRow | undefined

  function rest() {
    clearInterval(timer)
    // answers on their way are for rows that may be gone
    round++
  }

  /** Keeps the rows' states up to date until others come, or the page is left. */
  function keepUp(rows: LiveRoomRow[] = []) {
    rest()
    const played = rows.filter(({ status, playDomain }) => status != null && playDomain == null)
    if (!onScreen || !played.length) return
    const ask = () => {
      const mine = ++round
      for (const row of played)
        getLiveStatus({ room_id: row.roomId }).then(({ liveStatus }) => {
          if (mine === round) row.status = liveStatus
        }, console.warn)
    }
    ask()
    timer = setInterval(ask, PACE)
  }

  function open(room: LiveRoomRow) {
    const { roomId, name } = room
    opened = room
    trackEvent('功能相关', '访问视频播放页', 'PageView', 'DetailLivePage_View', name)
    const url = playerPage({ room_id: roomId }, 'pages/live/live')
    openPage('/pages/webView/webView', { url, title: '直播' })
    void dataOrUndefined(requestWithToken(apiTable.addLiveCount, { roomId }, '', 'GET'))
  }

  /** Whoever has subscribed in the player, or no longer does, follows the room here likewise. */
  async function takeOverFollowing() {
    if (!opened || !session.hasLogin) return
    const { roomId, brandName } = opened
    const { is_subscribe } = await getSubscribeStatus({ room_id: roomId })
    const url: typeof apiTable.followLive = `${apiTable.followLive}?isFollow=${!is_subscribe}`
    // eslint-disable-next-line no-restricted-syntax -- the address says what it is to be
    const { type } = (await dataOrUndefined(request(url, { roomId }, 'POST'))) ?? {}
    if (type === 'add') {
      trackEvent('功能相关', '订阅直播', 'Click', 'detaillivepage_subscribe_click', brandName)
      showToast('已关注')
    } else if (type === 'delete') showToast('取消关注')
  }

  onShow(() => {
    onScreen = true
    takeOverFollowing().catch(console.warn)
  })
  function leave() {
    onScreen = false
    rest()
  }
  onHide(leave)
  onUnload(leave)

  return { keepUp, open }
}
