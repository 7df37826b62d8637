import { LiveStatus } from '@/domain/live/records'
import { defineEndpoints, type JsonObject } from '../core/endpoints'
import { createState, formatServerTime } from '../core/state'
import { getVideoUrl, findRoom, getRoomStatus } from './live'

/*
 * Simulates WeChat's live player: a web page that shows a live room, and endpoints for the room's status and for
 * subscriptions to the room.
 */

/** Numbers of the rooms that the WeChat user has subscribed to. */
const subscribedRoomNumbers = createState(() => new Set<number>())

const WECHAT_USER_ID = 'visitor'

defineEndpoints({
  'livePlayer/status': ({ input }) => {
    const room = findRoom({ roomId: input.room_id })
    return { liveStatus: room ? getRoomStatus(room) : LiveStatus.expired }
  },
  /** POST subscribes the user to the room, or cancels the subscription. */
  'livePlayer/subscription': ({ input, method }) => {
    const room_id = Number(input.room_id)
    const roomNumbers = subscribedRoomNumbers.value
    if (method === 'POST' && !roomNumbers.delete(room_id)) roomNumbers.add(room_id)
    return { room_id, openid: WECHAT_USER_ID, is_subscribe: roomNumbers.has(room_id) }
  },
})

/** Returns undefined for rooms that the app plays itself. */
export function renderPlayerPage({ room_id }: JsonObject): string | undefined {
  const room = findRoom({ roomId: room_id })
  if (!room?.isInPlayer) return undefined
  const isUpcoming = getRoomStatus(room) === LiveStatus.upcoming
  const cover = `/art/${room.cover}.jpg?x-oss-process=style/m-size`
  const mediaHtml = isUpcoming
    ? `<img src="${cover}" alt=""><p>${formatServerTime(room.startTime).slice(5, 16)} 开播</p>`
    : `<video src="${getVideoUrl(room, '')}" poster="${cover}" autoplay muted loop playsinline></video>`
  return `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${room.name}</title>
<style>
  body { margin: 0; background: #1f1813; color: #fff; font: 15px/1.5 system-ui, "PingFang SC", "Noto Sans CJK SC", sans-serif }
  img, video { position: fixed; inset: 0; width: 100%; height: 100%; object-fit: cover }
  p { position: fixed; top: 40%; left: 50%; margin: 0; padding: 8px 20px; border-radius: 24px; background: #0009;
    white-space: nowrap; transform: translate(-50%, -50%) }
  footer { position: fixed; right: 0; bottom: 0; left: 0; display: flex; align-items: center; gap: 12px;
    padding: 72px 20px 28px; background: linear-gradient(transparent, #000b 50%) }
  div { flex: 1 }
  strong { display: block; font-size: 17px }
  button { flex: none; min-width: 88px; height: 44px; border: 0; border-radius: 22px; background: #07823f; color: #fff; font-size: 15px }
  button.on { background: #fff; color: #444 }
</style>
${mediaHtml}
<footer><div><strong>${room.name}</strong>${room.brand}</div><button hidden></button></footer>
<script>
  const button = document.querySelector('button')
  async function requestSubscription(method) {
    const reply = await fetch('/outside/livePlayer/subscription?room_id=${Number(room_id)}', { method })
    const { is_subscribe } = (await reply.json()).data
    button.textContent = is_subscribe ? '已订阅' : '订阅'
    button.className = is_subscribe ? 'on' : ''
    button.hidden = false
  }
  button.onclick = () => requestSubscription('POST')
  requestSubscription('GET')
</script></html>`
}
