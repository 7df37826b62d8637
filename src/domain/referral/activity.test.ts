import { expect, test } from 'vitest'
import { limitReached } from './activity'
import type { InviteActivity, InviteRecord } from './records'

const now = new Date('2024-03-08T12:00').getTime()
const friends = ['2024-03-07 10:00', '2024-03-08 09:00'].map(
  (beInvitedRegisterTime) => ({ beInvitedRegisterTime }) as InviteRecord,
)

test.each([
  [2, 1, '本期活动'],
  [3, 1, '今日'],
  [3, 2, ''],
  [undefined, undefined, ''],
])(
  'of two friends, with %s in all and %s a day: "%s"',
  (rewardSumNumberLimit, rewardDayNumberLimit, said) => {
    const activity = { rewardSumNumberLimit, rewardDayNumberLimit } as InviteActivity
    const text = limitReached(activity, friends, now)
    expect(said ? text.includes(said) : !text).toBe(true)
  },
)
