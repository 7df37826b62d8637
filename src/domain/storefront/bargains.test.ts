import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { CardRow } from '@/domain/product/records'
import { toBargainLabel, hasEnded } from './bargains'

const now = new Date(2026, 4, 20, 18).getTime()
/** 2 days, 3 hours, 4 minutes and 5 seconds. */
const secondsLeft = ((2 * 24 + 3) * 60 + 4) * 60 + 5

test.each([
  [
    "shows a countdown with a space before the digits on the 'good things' tab",
    secondsLeft,
    0,
    '结束倒计时 02:03:04:05',
    false,
  ],
  [
    "shows a countdown with a colon before the digits on the 'flash sale' tab",
    secondsLeft,
    1,
    '结束倒计时:02:03:04:05',
    false,
  ],
  ['shows no countdown on the tabs of other channels', secondsLeft, 2, '', false],
  ['shows no countdown after the end of the sale', 0, 0, '', true],
  ['shows no countdown if the sale has no end', undefined, 0, '', false],
])('the label of a bargain %s', (_, secondsUntilEnd, tabIndex, text, isOver) => {
  const offShelvesTime =
    secondsUntilEnd === undefined ? null : dayjs(now + secondsUntilEnd * 1000).format('YYYY-MM-DD HH:mm:ss')
  const product = { offShelvesTime } as CardRow
  const label = toBargainLabel(product, now, tabIndex, '结束倒计时')
  expect([label ? label.text + label.countdown! : '', hasEnded(product, now)]).toEqual([text, isOver])
})
