import { randomInt, randomUUID } from 'node:crypto'
import { cardBacks, type CardBack } from '@/domain/card/backs'
import type { BackCounts, CardBox, CardHoldings } from '@/domain/card/records'
import { REJECTED, defineControls, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { findUserById, users } from '../core/users'
import { createState, nextId } from '../core/state'
import { getArtUrl, toFen, toYuan } from './products'
import { definePayable } from './order'

const createChainId = () => (randomUUID() + randomUUID()).replaceAll('-', '')

/** The edition of collector cards that is sold in sealed boxes. All cards have the same front and one of nine backs. */
export const cardIssue = createState(() => ({
  id: 23859,
  productId: 2385901,
  name: '千岩竞秀·艺术品盲盒',
  imageKey: 'ink-2-0',
  chainId: createChainId(),
  price: toFen(99),
  boxesLeft: 1280,
}))

/** Simulated collectors who trade with the users. */
const demoCollectorNames: Record<number, string> = {
  31: '溪山行者',
  32: '半山听雨',
  33: '素手裁云',
  34: '南窗客',
}

export const findCollectorName = (id: number) =>
  findUserById(id)?.nickname ?? demoCollectorNames[id] ?? '藏友'

export interface Card {
  id: number
  /** Id on the blockchain. */
  chainId: string
  /** Design on the back, chosen at random when the holder reveals the card. */
  back?: CardBack
  /** Missing while the card is for sale. */
  holderId?: number
}

export const createCard = (holderId: number, back?: CardBack): Card => ({
  id: nextId(),
  chainId: createChainId(),
  back,
  holderId,
})

/** All cards with their holders. The first demo user has a set for a prize and three unrevealed cards. */
export const cards = createState(() => [
  ...[...'aabccceffhi'].map((back) => createCard(1, back as CardBack)),
  ...Array.from({ length: 3 }, () => createCard(1)),
  ...[...'acdfgg'].map((back) => createCard(2, back as CardBack)),
])

const findOwnedCards = (userId: number) => cards.value.filter(({ holderId }) => holderId === userId)

const findUnrevealedCards = (userId: number) => findOwnedCards(userId).filter(({ back }) => !back)
export const findRevealedCards = (userId: number, back: CardBack) =>
  findOwnedCards(userId).filter((card) => card.back === back)

/** Takes a card from a user who puts it on sale. Returns undefined if the user has no revealed card with this back. */
export function withdrawCard(userId: number, back: CardBack): Card | undefined {
  const [card] = findRevealedCards(userId, back)
  if (card) card.holderId = undefined
  return card
}

/** Sets the holder of a card: its buyer, or the seller if it was not sold. */
export const assignCard = (card: Card, userId: number) => void (card.holderId = userId)

interface Purchase {
  id: number
  userId: number
  /** Describes the purchase in the payment app. */
  title: string
  /** In fen. */
  amount: number
  isPaid: boolean
  /** Whether the cards can still be bought. If not, the purchase can't be paid. */
  isAvailable: () => boolean
  deliver: () => void
}

const purchases = createState((): Purchase[] => [])

/** Creates an unpaid purchase and returns its id. The app sends this id as `boxRecordId` to pay. */
export function createPurchase(purchase: Omit<Purchase, 'id' | 'isPaid'>): number {
  const id = nextId()
  purchases.value.push({ ...purchase, id, isPaid: false })
  return id
}

definePayable('boxRecordId', (id, user) => {
  const purchase = purchases.value.find((purchase) => purchase.id === id && purchase.userId === user.id)
  if (!purchase || (!purchase.isPaid && !purchase.isAvailable())) return undefined
  const { title, amount, isPaid } = purchase
  return {
    title,
    amount: isPaid ? 0 : amount,
    settle() {
      if (purchase.isPaid || !purchase.isAvailable()) return false
      purchase.isPaid = true
      purchase.deliver()
    },
  }
})

/** Backs that tests have set for the next revealed cards. Otherwise, the backs are random. */
const nextBacks = createState((): CardBack[] => [])

function revealCard(card: Card): CardBack {
  card.back = nextBacks.value.shift() ?? cardBacks[randomInt(cardBacks.length)]
  return card.back
}

/** Functions to call whenever sealed boxes are sold. `amount` is in fen. */
export const boxSaleListeners: ((userId: number, quantity: number, amount: number) => void)[] = []

const rejectUnknownBox = () => reject(REJECTED, '该艺术品盲盒不存在')
const isCardIssueId = (id: unknown) => Number(id) === cardIssue.value.id

defineEndpoints({
  'box/goodsList'({ origin }): CardBox[] {
    const { id, productId, name, imageKey, chainId: goodsSn, price, boxesLeft: number } = cardIssue.value
    const contentText = '一盒一卡 · 背面随机'
    const boxFields = {
      id,
      productId,
      name,
      goodsSn,
      type: contentText,
      picUrl: getArtUrl(origin, imageKey),
      retailPrice: toYuan(price),
    }
    return [{ ...boxFields, qvrGoodsProducts: [{ number }] }]
  },
  'order/blindBoxOrderSubmit': requireUser(({ input, user }) => {
    const { productId, name, price, boxesLeft } = cardIssue.value
    const quantity = Number(input.number)
    if (Number(input.productId) !== productId) return rejectUnknownBox()
    if (!Number.isInteger(quantity) || quantity < 1) return reject(REJECTED, '请输入购买数量')
    if (quantity > boxesLeft) return reject(REJECTED, '库存不足')
    if (input.couponUser && !user.couponUser) return reject(REJECTED, '您还不是特邀嘉宾')
    const amount = Math.round(price * quantity * (input.couponUser ? 0.3 : 1))
    return createPurchase({
      userId: user.id,
      title: `${name} × ${quantity}`,
      amount,
      isAvailable: () => quantity <= cardIssue.value.boxesLeft,
      deliver() {
        cardIssue.value.boxesLeft -= quantity
        cards.value.push(...Array.from({ length: quantity }, () => createCard(user.id)))
        for (const listener of boxSaleListeners) listener(user.id, quantity, amount)
      },
    })
  }),

  'box/hold/:goodsId': requireUser(({ pathParams, user }): CardHoldings => {
    if (!isCardIssueId(pathParams[0])) return { card: {}, close: 0 }
    const countsByBack = Object.fromEntries(
      cardBacks.map((back) => [back, findRevealedCards(user.id, back).length]),
    )
    return { card: countsByBack, close: findUnrevealedCards(user.id).length }
  }),
  'box/open/:goodsId/:count': requireUser(({ pathParams, user }) => {
    const count = Number(pathParams[1])
    const unrevealedCards = findUnrevealedCards(user.id)
    if (
      !isCardIssueId(pathParams[0]) ||
      !Number.isInteger(count) ||
      count < 1 ||
      count > unrevealedCards.length
    )
      return reject(REJECTED, '没有可翻转的藏卡')
    const countsByBack: BackCounts = {}
    for (const back of unrevealedCards.slice(0, count).map(revealCard))
      countsByBack[back] = (countsByBack[back] ?? 0) + 1
    return countsByBack
  }),
  'box/chain': requireUser(({ input, user }) => {
    const ownCards = isCardIssueId(input.goodsId) ? findRevealedCards(user.id, input.type as CardBack) : []
    return paginate(ownCards, input).rows.map(({ chainId }) => chainId)
  }),
})

defineControls({
  /** Returns the backs of a user's revealed cards, such as "aab", and the number of unrevealed cards. */
  getCards({ mobile }) {
    const ownCards = findOwnedCards(users.value.find((user) => user.mobile === mobile)!.id)
    const revealedBacks = ownCards.flatMap(({ back }) => back ?? []).sort()
    return { open: revealedBacks.join(''), closed: ownCards.length - revealedBacks.length }
  },
  /** Sets the backs that the next revealed cards will have. `{ backs: 'abc' }` is for three cards. */
  setNextCards: ({ backs }) => void (nextBacks.value = [...String(backs)] as CardBack[]),
})
