import type { first } from '@/lang/first'
import { formatCount } from '@/utils/display'
import { formatTimestamp } from '@/utils/time'
import { LiveStatus, type LiveRoomRow } from '../records'

interface RoomFace {
  /** Sign beside the state: moving bars, or a file of the app's pictures. */
  badge?: 'live' | 'dzb' | 'hislive'
  state?: string
  /** Stands in the middle of the cover. */
  tip?: string
}

/** What a room's card tells about its state. */
export function toRoomView(
  { status, count, startTime }: Pick<LiveRoomRow, 'status' | 'count' | 'startTime'>,
  texts: typeof first.zh,
  exact = false,
): RoomFace {
  switch (status) {
    case LiveStatus.live:
      return { badge: 'live', state: (exact ? count : formatCount(count)) + texts.watch, tip: texts.living }
    case LiveStatus.ahead:
      return {
        badge: 'dzb',
        state: texts.airon,
        tip: startTime ? formatTimestamp(startTime) + texts.premiere : undefined,
      }
    case LiveStatus.replay:
      return { badge: 'hislive', state: texts.historyRewind }
    case LiveStatus.paused:
      return { tip: texts.living }
    default:
      return {}
  }
}
