import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { openPage } from '@/app/openPage'
import { getLiveStatus, getSubscribeStatus, getPlayerPageUrl } from '@/platform/livePlayer'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { dataOrUndefined, requestWithToken, request, trackEvent } from '@/utils/request'
import { session } from '@/utils/session'
import type { LiveRoomRow } from './records'

const POLL_INTERVAL_MS = 30_000

/**
 * Handles the listed rooms that are played by WeChat's live player instead of the app. Only WeChat knows whether such a
 * room is live, and whether the user has subscribed to it.
 */
export function usePlayerRooms() {
  let isOnScreen = false
  let pollTimer: ReturnType<typeof setInterval> | undefined
  let latestPollId = 0
  let lastOpenedRoom: LiveRoomRow | undefined

  function stopPolling() {
    clearInterval(pollTimer)
    // makes `pollStatus` ignore pending replies, because their rooms may no longer be on screen
    latestPollId++
  }

  /** Polls the status of the given rooms until the user leaves the page or the list shows other rooms. */
  function trackStatus(rows: LiveRoomRow[] = []) {
    stopPolling()
    const playerRows = rows.filter(({ status, playDomain }) => status != null && playDomain == null)
    if (!isOnScreen || !playerRows.length) return
    const pollStatus = () => {
      const pollId = ++latestPollId
      for (const room of playerRows)
        getLiveStatus({ room_id: room.roomId }).then(({ liveStatus }) => {
          if (pollId === latestPollId) room.status = liveStatus
        }, console.warn)
    }
    pollStatus()
    pollTimer = setInterval(pollStatus, POLL_INTERVAL_MS)
  }

  function open(room: LiveRoomRow) {
    const { roomId, name } = room
    lastOpenedRoom = room
    trackEvent('功能相关', '访问视频播放页', 'PageView', 'DetailLivePage_View', name)
    const url = getPlayerPageUrl({ room_id: roomId }, 'pages/live/live')
    openPage('/pages/webView/webView', { url, title: '直播' })
    void dataOrUndefined(requestWithToken(apiTable.addLiveCount, { roomId }, '', 'GET'))
  }

  /**
   * Called when the user returns from the live player. If the user has subscribed to the room there, this app follows
   * the room; otherwise, it unfollows the room.
   */
  async function syncFollowing() {
    if (!lastOpenedRoom || !session.isSignedIn) return
    const { roomId, brandName } = lastOpenedRoom
    const { is_subscribe } = await getSubscribeStatus({ room_id: roomId })
    // despite its name, `isFollow` must be false if the user follows the room from now on
    const url: typeof apiTable.followLive = `${apiTable.followLive}?isFollow=${!is_subscribe}`
    // eslint-disable-next-line no-restricted-syntax -- idempotent: the URL states whether the user follows the room
    const { type } = (await dataOrUndefined(request(url, { roomId }, 'POST'))) ?? {}
    if (type === 'add') {
      trackEvent('功能相关', '订阅直播', 'Click', 'detaillivepage_subscribe_click', brandName)
      showToast('已关注')
    } else if (type === 'delete') showToast('取消关注')
  }

  onShow(() => {
    isOnScreen = true
    syncFollowing().catch(console.warn)
  })
  function onLeave() {
    isOnScreen = false
    stopPolling()
  }
  onHide(onLeave)
  onUnload(onLeave)

  return { trackStatus, open }
}
