import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useRollingList } from './rollingList'
import { isDecent } from './wordFilter'

test.each([
  ['这件多大？', ['骗子'], true],
  ['加微信聊', ['骗子', '加微信'], false],
  ['打 100 分', ['\\d{3}'], false],
  ['这是(什么', ['(什么'], false],
  ['任何文字', [''], false],
  ['没有词表', [], true],
])('%s under %j: %s', (text, words, decent) => expect(isDecent(text, words)).toBe(decent))

beforeEach(() => void vi.useFakeTimers({ now: 0 }))
afterEach(() => void vi.useRealTimers())

test('a crowd shows the first at once, the rest together, and only the newest', () => {
  const { rows, add } = useRollingList<{ n: number }>(3)
  const shown = () => rows.value.map(({ n }) => n)
  for (let n = 1; n <= 9; n++) add({ n })
  expect(shown()).toEqual([1])
  vi.advanceTimersByTime(100)
  expect(shown()).toEqual([7, 8, 9])
})

test('who has a life of three seconds is gone after them', () => {
  const { rows, add } = useRollingList<{ n: number }>(5, 3000)
  add({ n: 1 })
  vi.advanceTimersByTime(1000)
  add({ n: 2 })
  vi.advanceTimersByTime(2000)
  expect(rows.value.map(({ n }) => n)).toEqual([2])
  vi.advanceTimersByTime(1100)
  expect(rows.value).toEqual([])
})
