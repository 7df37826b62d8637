import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { CardRow } from '@/domain/product/records'
import { bargainLabel, isOver } from './bargains'

const now = new Date(2026, 4, 20, 18).getTime()
const left = ((2 * 24 + 3) * 60 + 4) * 60 + 5

test.each([
  ['on the first tab', left, 0, '结束倒计时 02:03:04:05', false],
  ['on the second tab', left, 1, '结束倒计时:02:03:04:05', false],
  ['on a further tab', left, 2, '', false],
  ['when its time is over', 0, 0, '', true],
  ['without an end', undefined, 0, '', false],
])('a bargain counts down %s', (_, seconds, tab, text, over) => {
  const offShelvesTime =
    seconds === undefined ? null : dayjs(now + seconds * 1000).format('YYYY-MM-DD HH:mm:ss')
  const row = { offShelvesTime } as CardRow
  const label = bargainLabel(row, now, tab, '结束倒计时')
  expect([label ? label.text + label.left! : '', isOver(row, now)]).toEqual([text, over])
})
