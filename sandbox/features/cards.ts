import { randomInt, randomUUID } from 'node:crypto'
import { cardBacks, type CardBack } from '@/domain/card/backs'
import type { BackCounts, CardBox, CardHoldings } from '@/domain/card/records'
import { defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { userById, users } from '../core/users'
import { createState, nextId } from '../core/state'
import { artUrl, fen, yuan } from './products'
import { payable } from './order'

const chainId = () => (randomUUID() + randomUUID()).replaceAll('-', '')

/** The issue that is on sale, and that all cards are of. */
export const issue = createState(() => ({
  id: 23859,
  productId: 2385901,
  name: '千岩竞秀·艺术品盲盒',
  art: 'ink-2-0',
  chain: chainId(),
  price: fen(99),
  left: 1280,
}))

/** Other collectors, who trade with the users. */
const strangers: Record<number, string> = { 31: '溪山行者', 32: '半山听雨', 33: '素手裁云', 34: '南窗客' }

export const collectorName = (id: number) => userById(id)?.nickname ?? strangers[id] ?? '藏友'

export interface Card {
  id: number
  /** What the chain knows it by. */
  chain: string
  /** Drawn when the card is turned. */
  back?: CardBack
  /** Nobody while it is on resale. */
  holderId?: number
}

export const newCard = (holderId: number, back?: CardBack): Card => ({
  id: nextId(),
  chain: chainId(),
  back,
  holderId,
})

/** The one book of who holds which cards. A set of the first user's is worth a prize, and three are unturned. */
export const cards = createState(() => [
  ...[...'aabccceffhi'].map((back) => newCard(1, back as CardBack)),
  ...Array.from({ length: 3 }, () => newCard(1)),
  ...[...'acdfgg'].map((back) => newCard(2, back as CardBack)),
])

const cardsOf = (userId: number) => cards.value.filter(({ holderId }) => holderId === userId)

const closedOf = (userId: number) => cardsOf(userId).filter(({ back }) => !back)
export const openOf = (userId: number, back: CardBack) => cardsOf(userId).filter((card) => card.back === back)

/** Takes a turned card out of its holder's hands, as long as it is on resale; nothing when there is none. */
export function takeCard(userId: number, back: CardBack): Card | undefined {
  const [card] = openOf(userId, back)
  if (card) card.holderId = undefined
  return card
}

/** Gives a card to its buyer, or back to who could not sell it. */
export const giveCard = (card: Card, userId: number) => void (card.holderId = userId)

interface Purchase {
  id: number
  userId: number
  title: string
  /** Fen. */
  amount: number
  isPaid: boolean
  settle: () => boolean | void
}

const purchases = createState((): Purchase[] => [])

/** Opens what is paid as `boxRecordId`; `settle` hands the cards over, or is false when it is too late. */
export function openPurchase(purchase: Omit<Purchase, 'id' | 'isPaid'>): number {
  const id = nextId()
  purchases.value.push({ ...purchase, id, isPaid: false })
  return id
}

payable('boxRecordId', (id, user) => {
  const purchase = purchases.value.find((one) => one.id === id && one.userId === user.id)
  if (!purchase) return undefined
  const { title, amount, isPaid } = purchase
  return {
    title,
    amount: isPaid ? 0 : amount,
    settle() {
      if (purchase.isPaid || purchase.settle() === false) return false
      purchase.isPaid = true
    },
  }
})

/** What the next cards show, in place of chance. */
const luck = createState((): CardBack[] => [])

function turn(card: Card): CardBack {
  card.back = luck.value.shift() ?? cardBacks[randomInt(cardBacks.length)]
  return card.back
}

/** Other trades hear here of boxes that are sold: to whom, how many, for how much in fen. */
export const boxSales: ((userId: number, number: number, amount: number) => void)[] = []

const REFUSED = 700
const noIssue = () => reject(REFUSED, '该艺术品盲盒不存在')
const isIssue = (id: unknown) => Number(id) === issue.value.id

defineEndpoints({
  'box/goodsList'({ origin }): CardBox[] {
    const { id, productId, name, art, chain: goodsSn, price, left: number } = issue.value
    const type = '一盒一卡 · 背面随机'
    const row = { id, productId, name, goodsSn, type, picUrl: artUrl(origin, art), retailPrice: yuan(price) }
    return [{ ...row, qvrGoodsProducts: [{ number }] }]
  },
  'order/blindBoxOrderSubmit': requireUser(({ input, user }) => {
    const { productId, name, price, left } = issue.value
    const number = Number(input.number)
    if (Number(input.productId) !== productId) return noIssue()
    if (!Number.isInteger(number) || number < 1) return reject(REFUSED, '请输入购买数量')
    if (number > left) return reject(REFUSED, '库存不足')
    if (input.couponUser && !user.couponUser) return reject(REFUSED, '您还不是特邀嘉宾')
    const amount = Math.round(price * number * (input.couponUser ? 0.3 : 1))
    return openPurchase({
      userId: user.id,
      title: `${name} × ${number}`,
      amount,
      settle() {
        if (number > issue.value.left) return false
        issue.value.left -= number
        cards.value.push(...Array.from({ length: number }, () => newCard(user.id)))
        for (const hear of boxSales) hear(user.id, number, amount)
      },
    })
  }),

  'box/hold/:goodsId': requireUser(({ values, user }): CardHoldings => {
    if (!isIssue(values[0])) return { card: {}, close: 0 }
    const card = Object.fromEntries(cardBacks.map((back) => [back, openOf(user.id, back).length]))
    return { card, close: closedOf(user.id).length }
  }),
  'box/open/:goodsId/:count': requireUser(({ values, user }) => {
    const count = Number(values[1])
    const closed = closedOf(user.id)
    if (!isIssue(values[0]) || !Number.isInteger(count) || count < 1 || count > closed.length)
      return reject(REFUSED, '没有可翻转的藏卡')
    const shown: BackCounts = {}
    for (const back of closed.slice(0, count).map(turn)) shown[back] = (shown[back] ?? 0) + 1
    return shown
  }),
  'box/chain': requireUser(({ input, user }) => {
    const mine = isIssue(input.goodsId) ? openOf(user.id, input.type as CardBack) : []
    return paginate(mine, input).rows.map(({ chain }) => chain)
  }),
})

defineControls({
  /** What a user holds: {mobile}. */
  cards({ mobile }) {
    const mine = cardsOf(users.value.find((user) => user.mobile === mobile)!.id)
    const open = mine.flatMap(({ back }) => back ?? []).sort()
    return { open: open.join(''), closed: mine.length - open.length }
  },
  /** Says what the next cards show: {backs: "abc"}. */
  luck: ({ backs }) => void (luck.value = [...String(backs)] as CardBack[]),
})
