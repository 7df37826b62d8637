import { settings } from '@/settings'
import type { Endpoint } from '@/utils/apiTable'
import { requestWithToken, dataOrThrow } from '@/utils/request'

interface Room {
  room_id: number
}

const player = settings.outside.livePlayer
const ask = <Answer>(question: string, room: Room) =>
  dataOrThrow(requestWithToken(`${player}/${question}` as Endpoint<Answer>, { ...room }, '', 'GET'))

/*
 * WeChat's live player. Inside of WeChat it is a plug-in; everywhere else its web form answers the same questions.
 */

export const getLiveStatus = (room: Room) => ask<{ liveStatus: number }>('status', room)

/** Whether the user has subscribed to the room in the player. */
export const getSubscribeStatus = (room: Room) => ask<{ is_subscribe: boolean }>('subscription', room)

/** Where the player shows a room; `back` is the page that its shared cards open. */
export function playerPage({ room_id }: Room, back: string): string {
  const custom = encodeURIComponent(JSON.stringify({ path: back, pid: 1 }))
  return `${player}?room_id=${room_id}&custom_params=${custom}`
}
