import { onHide, onShow } from '@dcloudio/uni-app'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLiveStatus } from '@/platform/livePlayer'
import { LiveStatus, type LiveRoomRow } from './records'
import { usePlayerRooms } from './playerRooms'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn(), onHide: vi.fn(), onUnload: vi.fn() }))
vi.mock('@/platform/livePlayer', () => ({ getLiveStatus: vi.fn() }))

const { upcoming, live, replay } = LiveStatus
/** Functions that reply to the requests for the status of a room, in the order of the requests. */
let replyFunctions: ((liveStatus: number) => Promise<void>)[]

beforeEach(() => {
  vi.useFakeTimers()
  replyFunctions = []
  vi.mocked(getLiveStatus).mockImplementation(
    () =>
      new Promise((resolve) =>
        replyFunctions.push(async (liveStatus) => {
          resolve({ liveStatus })
          await vi.advanceTimersByTimeAsync(0)
        }),
      ),
  )
})
afterEach(() => vi.useRealTimers())

const createRoomRow = (changes: Partial<LiveRoomRow> = {}) =>
  ({ roomId: 1, status: upcoming, ...changes }) as LiveRoomRow
/** The callback that was registered for showing or hiding the page. */
const getCallback = (hook: typeof onShow) => vi.mocked(hook).mock.lastCall![0] as () => void

test('updates the status of live rooms only while the page is on screen', async () => {
  const { trackStatus } = usePlayerRooms()
  const room = createRoomRow()
  trackStatus([room])
  expect(replyFunctions).toHaveLength(0)

  getCallback(onShow)()
  trackStatus([room, createRoomRow({ playDomain: '' }), createRoomRow({ playDomain: 'https://stream' })])
  await replyFunctions[0](live)
  expect([room.status, replyFunctions.length]).toEqual([live, 1])

  vi.advanceTimersByTime(60_000)
  await replyFunctions[2](replay)
  await replyFunctions[1](upcoming)
  expect([room.status, replyFunctions.length]).toEqual([replay, 3])

  const newRoom = createRoomRow()
  trackStatus([newRoom])
  getCallback(onHide)()
  await replyFunctions[3](live)
  vi.advanceTimersByTime(60_000)
  expect([newRoom.status, replyFunctions.length]).toEqual([upcoming, 4])
})
