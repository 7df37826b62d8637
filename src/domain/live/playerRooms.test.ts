import { onHide, onShow } from '@dcloudio/uni-app'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLiveStatus } from '@/platform/livePlayer'
import { LiveStatus, type LiveRoomRow } from './records'
import { usePlayerRooms } from './playerRooms'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn(), onHide: vi.fn(), onUnload: vi.fn() }))
vi.mock('@/platform/livePlayer', () => ({ getLiveStatus: vi.fn() }))

const { upcoming, live, replay } = LiveStatus
let replies: ((liveStatus: number) => Promise<void>)[]

beforeEach(() => {
  vi.useFakeTimers()
  replies = []
  vi.mocked(getLiveStatus).mockImplementation(
    () =>
      new Promise((resolve) =>
        replies.push(async (liveStatus) => {
          resolve({ liveStatus })
          await vi.advanceTimersByTimeAsync(0)
        }),
      ),
  )
})
afterEach(() => vi.useRealTimers())

const roomRow = (changes: Partial<LiveRoomRow> = {}) =>
  ({ roomId: 1, status: upcoming, ...changes }) as LiveRoomRow
const getCallback = (hook: typeof onShow) => vi.mocked(hook).mock.lastCall![0] as () => void

test('updates the status of rooms on screen and ignores outdated replies', async () => {
  const { trackStatus } = usePlayerRooms()
  const room = roomRow()
  trackStatus([room])
  expect(replies).toHaveLength(0)

  getCallback(onShow)()
  trackStatus([room, roomRow({ playDomain: '' }), roomRow({ playDomain: 'https://stream' })])
  await replies[0](live)
  expect([room.status, replies.length]).toEqual([live, 1])

  vi.advanceTimersByTime(60_000)
  await replies[2](replay)
  await replies[1](upcoming)
  expect([room.status, replies.length]).toEqual([replay, 3])

  const next = roomRow()
  trackStatus([next])
  getCallback(onHide)()
  await replies[3](live)
  vi.advanceTimersByTime(60_000)
  expect([next.status, replies.length]).toEqual([upcoming, 4])
})
