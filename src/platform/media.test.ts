import { expect, test, vi } from 'vitest'
import { uploadFile } from './media'

const host = vi.hoisted(() => ({ isBrowser: true, getLocalHost: () => '' }))
vi.mock('./host', () => host)

test('cancels an upload only if it makes no progress for a minute', async () => {
  vi.useFakeTimers()
  let reportProgress: (event: { progress: number }) => void = () => {}
  const abort = vi.fn()
  uni.uploadFile = vi.fn(({ timeout = 60_000, fail }) => {
    // like the framework, limits the total time
    setTimeout(() => fail({ errMsg: 'timeout' }), timeout)
    return { abort, onProgressUpdate: (listener: typeof reportProgress) => (reportProgress = listener) }
  }) as never
  const onFailure = vi.fn()
  uploadFile('video.mp4').catch(onFailure)
  for (let progress = 10; progress < 100; progress += 10) {
    await vi.advanceTimersByTimeAsync(50_000)
    reportProgress({ progress })
  }
  expect(onFailure).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(onFailure).toHaveBeenCalledOnce()
  expect(abort).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('does not cancel an upload without progress on phones', async () => {
  host.isBrowser = false
  vi.useFakeTimers()
  const abort = vi.fn()
  uni.uploadFile = vi.fn(() => ({ abort, onProgressUpdate: vi.fn() })) as never
  uploadFile('video.mp4').catch(() => undefined)
  await vi.advanceTimersByTimeAsync(600_000)
  expect(uni.uploadFile).toHaveBeenCalledOnce()
  expect(abort).not.toHaveBeenCalled()
  vi.useRealTimers()
})
