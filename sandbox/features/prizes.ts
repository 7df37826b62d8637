import type { CardBack } from '@/domain/card/backs'
import type { PrizeRecord, PrizeTier } from '@/domain/card/records'
import { REJECTED, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { cards, cardIssue, findRevealedCards } from './cards'
import { redeemSmsCode } from './sms'

/** Prizes, smallest first. To get a prize, a user exchanges a set of cards with the backs listed in `card`. */
const prizeTiers: PrizeTier[] = [
  { id: 61, name: '一阶奖', money: 388, card: 'c,e,f,h,i' },
  { id: 62, name: '二阶奖', money: 1888, card: 'b,d,f,g,h' },
  { id: 63, name: '三阶奖', money: 8888, card: 'a,b,c,d,e' },
]

interface Prize {
  id: number
  userId: number
  tier: PrizeTier
  /** When the user redeemed the cards for the prize. */
  time: number
}

/** Newest first. */
const prizes = createState((): Prize[] => [
  { id: nextId(), userId: 1, tier: prizeTiers[0], time: now() - 16 * DAY },
])

defineEndpoints({
  'box/exchangeRule/:goodsId': ({ pathParams }) =>
    Number(pathParams[0]) === cardIssue.value.id ? prizeTiers : [],
  'box/exchange/:tierId/:code': requireUser(({ pathParams, user }) => {
    const tier = prizeTiers.find(({ id }) => id === Number(pathParams[0]))
    if (!tier) return reject(REJECTED, '该奖项不存在')
    const usedCards = tier.card.split(',').map((back) => findRevealedCards(user.id, back as CardBack)[0])
    if (usedCards.some((card) => !card)) return reject(REJECTED, '藏卡未集齐，暂不可兑奖')
    if (!redeemSmsCode(user.mobile, pathParams[1])) return reject(REJECTED, '验证码不正确或已过期')
    cards.value = cards.value.filter((card) => !usedCards.includes(card))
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
