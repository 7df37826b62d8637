import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useRollingList } from './rollingList'
import { isAllowedText } from './wordFilter'

test.each([
  ['allows a text without blocked words', '这件多大？', ['骗子'], true],
  ['rejects a text with a blocked word', '加微信聊', ['骗子', '加微信'], false],
  ['rejects a text that matches a blocked pattern', '打 100 分', ['\\d{3}'], false],
  ['treats a blocked word that is not a valid pattern as plain text', '这是(什么', ['(什么'], false],
  ['rejects every text if a blocked word is empty, because it matches anything', '任何文字', [''], false],
  ['allows every text if no words are blocked', '没有词表', [], true],
])('isAllowedText %s', (_, text, blockedWords, isAllowed) =>
  expect(isAllowedText(text, blockedWords)).toBe(isAllowed),
)

beforeEach(() => void vi.useFakeTimers({ now: 0 }))
afterEach(() => void vi.useRealTimers())

test('useRollingList displays the first row at once, and further rows in batches', () => {
  const { rows, add } = useRollingList<{ id: number }>(3)
  const getDisplayedIds = () => rows.value.map(({ id }) => id)
  for (let id = 1; id <= 9; id++) add({ id })
  expect(getDisplayedIds()).toEqual([1])
  vi.advanceTimersByTime(100)
  expect(getDisplayedIds()).toEqual([7, 8, 9])
})

test('useRollingList removes each row after its lifetime', () => {
  const { rows, add } = useRollingList<{ id: number }>(5, 3000)
  add({ id: 1 })
  vi.advanceTimersByTime(1000)
  add({ id: 2 })
  vi.advanceTimersByTime(2000)
  expect(rows.value.map(({ id }) => id)).toEqual([2])
  vi.advanceTimersByTime(1100)
  expect(rows.value).toEqual([])
})
