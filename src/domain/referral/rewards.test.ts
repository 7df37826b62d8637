import { expect, test } from 'vitest'
import { levelOf } from './level'
import type { RewardInfo, RewardRow } from './records'
import { rewardTitle, validateWithdrawal } from './rewards'
import { afterTax } from './tax'

test.each([
  [0, '普通会员', '银质会员', 10, 0],
  [9, '普通会员', '银质会员', 1, 100],
  [10, '银质会员', '金质会员', 10, 0],
  [29, '金质会员', '铂金会员', 1, 90],
  [49, '铂金会员', '钻石会员', 1, 95],
  [50, '钻石会员', undefined, undefined, 100],
  [73, '钻石会员', undefined, undefined, 100],
])('%i buyers make a member of the level %s', (buyers, name, next, missing, progress) => {
  const level = levelOf(buyers)
  expect([level.name, level.next?.name, level.next?.missing, level.progress]).toEqual([
    name,
    next,
    missing,
    progress,
  ])
})

test.each([
  [0, 0],
  [799, 799],
  [800, 800],
  [1000, 960],
  [3999.99, 3359.992],
  [4000, 3360],
  [19_999, 16_799.16],
  [20_000, 17_200],
  [50_000, 41_000],
])('of %d yuan tax leaves %d', (amount, left) => expect(afterTax(amount)).toBe(left))

test('a reward is named after whom it comes from', () => {
  const row = { reward: 1, createTime: '' }
  expect(rewardTitle({ ...row, type: 0, rate: 0.05, fromName: '鹿鸣' })).toBe('鹿鸣下单奖励5.00%')
  expect(rewardTitle({ ...row, type: 6, fromName: '一二三四五六' })).toBe('新用户“一二三四五六”注册奖励')
  expect(rewardTitle({ ...row, type: 6, fromName: '一二三四五六七' })).toBe('新用户“一二三四五六...”注册奖励')
})

test.each<[string | undefined, string, Partial<RewardInfo>, Partial<RewardRow>[]]>([
  ['无法提现', '2026-05-24', { rewardMoney: 9.99 }, []],
  ['未到提现操作时间', '2026-05-24', {}, [{ status: 2 }]],
  ['提现处理中', '2026-05-25', {}, [{ status: 2 }]],
  ['超过提现次数', '2026-05-31', { lastGetReward: { status: 3, createTime: '2026-05-25 10:00:00' } }, []],
  [undefined, '2026-05-31', { lastGetReward: { status: 4, createTime: '2026-05-25 10:00:00' } }, []],
  [undefined, '2026-05-31', { lastGetReward: { status: 3, createTime: '2025-05-25 10:00:00' } }, [{}]],
])('%s on %s', (title, day, info, rows) => {
  const fault = validateWithdrawal(
    { rewardMoney: 10, recommendAllNumber: 0, recommendNumber: 0, ...info },
    rows as RewardRow[],
    Date.parse(`${day}T12:00`),
  )
  expect(fault?.title).toBe(title)
})
