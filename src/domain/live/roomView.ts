import type { commonTexts } from '@/lang/commonTexts'
import { formatCount } from '@/utils/display'
import { formatTimestamp } from '@/utils/time'
import { LiveStatus, type LiveRoomRow } from './records'

interface RoomView {
  /** Icon next to `cornerText`: `live` is an animation, the others are file names of pictures. */
  badge?: 'live' | 'dzb' | 'hislive'
  /** Text in the corner of the cover, such as the number of viewers. */
  cornerText?: string
  centerText?: string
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
        cornerText: (showsExactCount ? count : formatCount(count)) + texts.watch,
        centerText: texts.liveNow,
      }
    case LiveStatus.upcoming:
      return {
        badge: 'dzb',
        cornerText: texts.upcoming,
        centerText: startTime ? formatTimestamp(startTime) + texts.goesLive : undefined,
      }
    case LiveStatus.replay:
      return { badge: 'hislive', cornerText: texts.replays }
    case LiveStatus.paused:
      return { centerText: texts.liveNow }
    default:
      return {}
  }
}
