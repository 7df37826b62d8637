/**
 * WeChat's live player. Inside WeChat it is a plug-in. The app uses a website with the same functions instead, see
 * docs/release.md.
 */
import { settings } from '@/settings'
import type { Endpoint } from '@/utils/apiTable'
import { requestWithToken, dataOrThrow } from '@/utils/request'

interface Room {
  room_id: number
}

const playerUrl = settings.externalPages.livePlayer
const fetchFromPlayer = <Data>(path: string, room: Room) =>
  dataOrThrow(requestWithToken(`${playerUrl}/${path}` as Endpoint<Data>, { ...room }, '', 'GET'))

export const getLiveStatus = (room: Room) => fetchFromPlayer<{ liveStatus: number }>('status', room)

export const getSubscribeStatus = (room: Room) =>
  fetchFromPlayer<{ is_subscribe: boolean }>('subscription', room)

/** URL of a live room in the player. Links that the user shares there open the page `sharedPath` of the app. */
export function getPlayerPageUrl({ room_id }: Room, sharedPath: string): string {
  const customParams = encodeURIComponent(JSON.stringify({ path: sharedPath, pid: 1 }))
  return `${playerUrl}?room_id=${room_id}&custom_params=${customParams}`
}
