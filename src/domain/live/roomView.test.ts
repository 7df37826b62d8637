import { expect, test } from 'vitest'
import { commonTexts } from '@/lang/commonTexts'
import { toRoomView } from './roomView'

const startTime = new Date(2026, 4, 20, 19, 30).getTime() / 1000

test('the cover of a live room shows no start time if the broadcast is not scheduled yet', () => {
  expect(toRoomView({ status: 102, count: 0, startTime: 0 }, commonTexts.zh).centerText).toBeUndefined()
})

test.each([
  [
    'the number of viewers during the broadcast',
    101,
    { badge: 'live', cornerText: '1.23万观看', centerText: '直播中...' },
  ],
  [
    'the start time before the broadcast',
    102,
    { badge: 'dzb', cornerText: '即将开播', centerText: '05-20 19:30开播' },
  ],
  ['a replay label after the broadcast', 103, { badge: 'hislive', cornerText: '历史回播' }],
  ['the label for a live broadcast even if it is paused', 105, { centerText: '直播中...' }],
  ['no texts for an unknown status', 104, {}],
])('the cover of a live room shows %s', (_, status, view) => {
  expect(toRoomView({ status, count: 12345, startTime }, commonTexts.zh)).toEqual(view)
})
