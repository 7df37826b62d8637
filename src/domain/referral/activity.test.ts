import { expect, test } from 'vitest'
import { getRewardLimitNotice } from './activity'
import type { InviteActivity, Invitee } from './records'

const now = new Date('2024-03-08T12:00').getTime()
const invitees = ['2024-03-07 10:00', '2024-03-08 09:00'].map(
  (beInvitedRegisterTime) => ({ beInvitedRegisterTime }) as Invitee,
)

test.each([
  ['says that the inviter has reached the reward limit of the activity', 2, 1, '本期活动'],
  ['says that the inviter has reached the reward limit of the day', 3, 1, '今日'],
  ['returns an empty text if the inviter has reached neither reward limit', 3, 2, ''],
  ['returns an empty text for an activity without reward limits', undefined, undefined, ''],
])('getRewardLimitNotice %s', (_, rewardSumNumberLimit, rewardDayNumberLimit, expectedText) => {
  const activity = { rewardSumNumberLimit, rewardDayNumberLimit } as InviteActivity
  const text = getRewardLimitNotice(activity, invitees, now)
  expect(expectedText ? text.includes(expectedText) : !text).toBe(true)
})
