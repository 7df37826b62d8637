import { expect, test } from 'vitest'
import { rewardLimitNotice } from './activity'
import type { InviteActivity, Invitee } from './records'

const now = new Date('2024-03-08T12:00').getTime()
const invitees = ['2024-03-07 10:00', '2024-03-08 09:00'].map(
  (beInvitedRegisterTime) => ({ beInvitedRegisterTime }) as Invitee,
)

test.each([
  ['says that the limit for the whole activity is reached', 2, 1, '本期活动'],
  ['says that the limit for today is reached', 3, 1, '今日'],
  ['is empty below both limits', 3, 2, ''],
  ['is empty for an activity without limits', undefined, undefined, ''],
])('rewardLimitNotice %s', (_, rewardSumNumberLimit, rewardDayNumberLimit, expectedText) => {
  const activity = { rewardSumNumberLimit, rewardDayNumberLimit } as InviteActivity
  const text = rewardLimitNotice(activity, invitees, now)
  expect(expectedText ? text.includes(expectedText) : !text).toBe(true)
})
