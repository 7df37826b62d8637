import { afterEach, expect, test, vi } from 'vitest'
import { watch } from 'vue'
import { useClock } from './clock'

const hooks = vi.hoisted(() => ({ onShow: () => {} }))
vi.mock('@dcloudio/uni-app', () => ({
  onShow: (hook: () => void) => (hooks.onShow = hook),
  onHide: () => undefined,
  onUnload: () => undefined,
}))

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('counts each second once, even if its timer fires a little early or late', () => {
  vi.useFakeTimers()
  const { setTimeout } = globalThis
  const delays = [0, 1, 0, -1, 0, 15, 0]
  vi.stubGlobal('setTimeout', (callback: () => void, ms: number) =>
    setTimeout(callback, ms + (delays.shift() ?? 0)),
  )
  const { now, sync } = useClock()
  sync(10_400)
  const times = [now.value]
  watch(now, (time) => times.push(time), { flush: 'sync' })
  hooks.onShow()
  vi.advanceTimersByTime(6000)
  expect(times).toEqual([10_000, 11_000, 12_000, 13_000, 14_000, 15_000, 16_000])
})
