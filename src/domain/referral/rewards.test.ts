import { expect, test } from 'vitest'
import { getMemberLevel } from './level'
import type { RewardInfo, RewardRow } from './records'
import { getRewardTitle, validateWithdrawal } from './rewards'
import { calculateAmountAfterTax } from './tax'

test.each([
  [0, '普通会员', '银质会员', 10, 0],
  [9, '普通会员', '银质会员', 1, 100],
  [10, '银质会员', '金质会员', 10, 0],
  [29, '金质会员', '铂金会员', 1, 90],
  [49, '铂金会员', '钻石会员', 1, 95],
  [50, '钻石会员', undefined, undefined, 100],
  [73, '钻石会员', undefined, undefined, 100],
])(
  '%i buyers among the invitees give the level %s (levels start at 0, 10, 20, 30 and 50 buyers)',
  (buyerCount, levelName, nextLevelName, missingBuyerCount, progress) => {
    const level = getMemberLevel(buyerCount)
    expect([level.name, level.next?.name, level.next?.missingBuyers, level.progress]).toEqual([
      levelName,
      nextLevelName,
      missingBuyerCount,
      progress,
    ])
  },
)

test.each([
  [0, 'no tax up to 800 yuan', 0],
  [799, 'no tax up to 800 yuan', 799],
  [800, 'no tax up to 800 yuan', 800],
  [1000, '20 % of the part above 800 yuan', 960],
  [3999.99, '20 % of the part above 800 yuan', 3359.99],
  [4000, '20 % of four fifths of the amount', 3360],
  [19_999, '20 % of four fifths of the amount', 16_799.16],
  [20_000, '30 % of four fifths of the amount, minus 2,000 yuan', 17_200],
  [50_000, '40 % of four fifths of the amount, minus 7,000 yuan', 41_000],
])('tax on a withdrawal of %d yuan: %s', (amount, _, amountAfterTax) =>
  expect(calculateAmountAfterTax(amount)).toBe(amountAfterTax),
)

test('the title of a reward contains the name of the invitee, shortened if necessary', () => {
  const rewardRow = { reward: 1, createTime: '' }
  expect(getRewardTitle({ ...rewardRow, type: 0, rate: 0.05, fromName: '鹿鸣' })).toBe('鹿鸣下单奖励5.00%')
  expect(getRewardTitle({ ...rewardRow, type: 6, fromName: '一二三四五六' })).toBe(
    '新用户“一二三四五六”注册奖励',
  )
  expect(getRewardTitle({ ...rewardRow, type: 6, fromName: '一二三四五六七' })).toBe(
    '新用户“一二三四五六...”注册奖励',
  )
})

test.each<[title: string, error: string | undefined, day: string, Partial<RewardInfo>, Partial<RewardRow>[]]>(
  [
    [
      'rejects a withdrawal if the balance is below 10 yuan',
      '无法提现',
      '2026-05-24',
      { rewardMoney: 9.99 },
      [],
    ],
    [
      'rejects a withdrawal before the 25th of the month',
      '未到提现操作时间',
      '2026-05-24',
      {},
      [{ status: 2 }],
    ],
    [
      'rejects a withdrawal while another withdrawal is being processed',
      '提现处理中',
      '2026-05-25',
      {},
      [{ status: 2 }],
    ],
    [
      'rejects a second withdrawal in the same month',
      '超过提现次数',
      '2026-05-31',
      { lastGetReward: { status: 3, createTime: '2026-05-25 10:00:00' } },
      [],
    ],
    [
      'allows another withdrawal if the first one of the month failed',
      undefined,
      '2026-05-31',
      { lastGetReward: { status: 4, createTime: '2026-05-25 10:00:00' } },
      [],
    ],
    [
      'allows another withdrawal in the same month of the next year',
      undefined,
      '2026-05-31',
      { lastGetReward: { status: 3, createTime: '2025-05-25 10:00:00' } },
      [{}],
    ],
  ],
)('validateWithdrawal %s', (_, expectedTitle, day, rewardInfo, rewardRows) => {
  const rejection = validateWithdrawal(
    { rewardMoney: 10, recommendAllNumber: 0, recommendNumber: 0, ...rewardInfo },
    rewardRows as RewardRow[],
    Date.parse(`${day}T12:00`),
  )
  expect(rejection?.title).toBe(expectedTitle)
})
