import type { commonTexts } from '@/lang/commonTexts'
import { formatCount } from '@/utils/display'
import { formatTimestamp } from '@/utils/time'
import { LiveStatus, type LiveRoomRow } from './records'

interface RoomView {
  /** Icon next to `state`: `live` is an animation, the others are file names of pictures. */
  badge?: 'live' | 'dzb' | 'hislive'
  /** Text in the corner of the cover, such as the number of viewers. */
  state?: string
  /** Text in the middle of the cover. */
  tip?: string
}

/** Returns the texts and the icon that describe the current state of a room. */
export function toRoomView(
  { status, count, startTime }: Pick<LiveRoomRow, 'status' | 'count' | 'startTime'>,
  texts: typeof commonTexts.zh,
  showsExactCount = false,
): RoomView {
  switch (status) {
    case LiveStatus.live:
      return {
        badge: 'live',
        state: (showsExactCount ? count : formatCount(count)) + texts.watch,
        tip: texts.liveNow,
      }
    case LiveStatus.upcoming:
      return {
        badge: 'dzb',
        state: texts.upcoming,
        tip: startTime ? formatTimestamp(startTime) + texts.goesLive : undefined,
      }
    case LiveStatus.replay:
      return { badge: 'hislive', state: texts.replays }
    case LiveStatus.paused:
      return { tip: texts.liveNow }
    default:
      return {}
  }
}
