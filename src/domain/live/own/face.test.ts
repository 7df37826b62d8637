import { expect, test } from 'vitest'
import { first } from '@/lang/first'
import { toRoomView } from './face'

const startTime = new Date(2026, 4, 20, 19, 30).getTime() / 1000

test('a room that has no time yet tells none', () => {
  expect(toRoomView({ status: 102, count: 0, startTime: 0 }, first.zh).tip).toBeUndefined()
})

test.each([
  [101, { badge: 'live', state: '1.23万观看', tip: '直播中...' }],
  [102, { badge: 'dzb', state: '即将开播', tip: '05-20 19:30开播' }],
  [103, { badge: 'hislive', state: '历史回播' }],
  [105, { tip: '直播中...' }],
  [104, {}],
])('a room of status %i', (status, face) => {
  expect(toRoomView({ status, count: 12345, startTime }, first.zh)).toEqual(face)
})
