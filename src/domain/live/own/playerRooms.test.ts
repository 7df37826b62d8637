import { onHide, onShow } from '@dcloudio/uni-app'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getLiveStatus } from '@/platform/livePlayer'
import { LiveStatus, type LiveRoomRow } from '../records'
import { usePlayerRooms } from './playerRooms'

vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn(), onHide: vi.fn(), onUnload: vi.fn() }))
vi.mock('@/platform/livePlayer', () => ({ getLiveStatus: vi.fn() }))

const { ahead, live, replay } = LiveStatus
let answers: ((liveStatus: number) => Promise<void>)[]

beforeEach(() => {
  vi.useFakeTimers()
  answers = []
  vi.mocked(getLiveStatus).mockImplementation(
    () =>
      new Promise((resolve) =>
        answers.push(async (liveStatus) => {
          resolve({ liveStatus })
          await vi.advanceTimersByTimeAsync(0)
        }),
      ),
  )
})
afterEach(() => vi.useRealTimers())

const row = (more: Partial<LiveRoomRow> = {}) => ({ roomId: 1, status: ahead, ...more }) as LiveRoomRow
const last = (hook: typeof onShow) => vi.mocked(hook).mock.lastCall![0] as () => void

test('rooms of the player follow its newest answer while they are on screen', async () => {
  const { keepUp } = usePlayerRooms()
  const room = row()
  keepUp([room])
  expect(answers).toHaveLength(0)

  last(onShow)()
  keepUp([room, row({ playDomain: '' }), row({ playDomain: 'https://film' })])
  await answers[0](live)
  expect([room.status, answers.length]).toEqual([live, 1])

  vi.advanceTimersByTime(60_000)
  await answers[2](replay)
  await answers[1](ahead)
  expect([room.status, answers.length]).toEqual([replay, 3])

  const next = row()
  keepUp([next])
  last(onHide)()
  await answers[3](live)
  vi.advanceTimersByTime(60_000)
  expect([next.status, answers.length]).toEqual([ahead, 4])
})
