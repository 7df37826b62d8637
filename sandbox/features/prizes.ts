import type { CardBack } from '@/domain/card/backs'
import type { PrizeRecord, PrizeTier } from '@/domain/card/records'
import { paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { cards, issue, openOf } from './cards'
import { spendSms } from './sms'

/** The least first. */
const tiers: PrizeTier[] = [
  { id: 61, name: '一阶奖', money: 388, card: 'c,e,f,h,i' },
  { id: 62, name: '二阶奖', money: 1888, card: 'b,d,f,g,h' },
  { id: 63, name: '三阶奖', money: 8888, card: 'a,b,c,d,e' },
]

interface Prize {
  id: number
  userId: number
  tier: PrizeTier
  time: number
}

/** Newest first. The first user has had one. */
const prizes = createState((): Prize[] => [
  { id: nextId(), userId: 1, tier: tiers[0], time: now() - 16 * DAY },
])

const REFUSED = 700

defineEndpoints({
  'box/exchangeRule/:goodsId': ({ values }) => (Number(values[0]) === issue.value.id ? tiers : []),
  /** Uses the cards up. */
  'box/exchange/:tierId/:code': requireUser(({ values, user }) => {
    const tier = tiers.find(({ id }) => id === Number(values[0]))
    if (!tier) return reject(REFUSED, '该奖项不存在')
    const used = tier.card.split(',').map((back) => openOf(user.id, back as CardBack)[0])
    if (used.some((card) => !card)) return reject(REFUSED, '藏卡未集齐，暂不可兑奖')
    if (!spendSms(user.mobile, values[1])) return reject(REFUSED, '验证码不正确或已过期')
    cards.value = cards.value.filter((card) => !used.includes(card))
    prizes.value.unshift({ id: nextId(), userId: user.id, tier, time: now() })
  }),
  'box/exchangeRecord': requireUser(({ input, user }): PrizeRecord[] =>
    paginate(
      prizes.value.filter(({ userId }) => userId === user.id),
      input,
    ).rows.map(({ id, tier: { name, money }, time }) => ({
      id,
      name,
      money,
      createTime: formatServerTime(time),
    })),
  ),
})
