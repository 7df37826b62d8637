import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createDoubleTapCheck } from './doubleTap'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('recognizes only a second tap that follows quickly at the same place', () => {
  const isSecondTap = createDoubleTapCheck()
  const tapAfter = (ms: number, clientY: number) => {
    vi.advanceTimersByTime(ms)
    return isSecondTap({ changedTouches: [{ clientX: 50, clientY }] } as unknown as TouchEvent)
  }
  expect(tapAfter(0, 300)).toBe(false)
  expect(tapAfter(150, 310)).toBe(true)
  // the ignored tap doesn't prolong the delay
  expect(tapAfter(260, 300)).toBe(false)
  expect(tapAfter(150, 350)).toBe(false)
})
