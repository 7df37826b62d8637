import type { CardBack } from '@/domain/card/backs'
import { BalanceType } from '@/domain/card/balance'
import { Transfer, type AuctionDeal, type CardRecords, type FixedDeal } from '@/domain/cardResale/records'
import { SaleType } from '@/domain/product/records'
import { NoticeType } from '@/domain/notice/records'
import { paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { userById } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import {
  boxSales,
  cards,
  collectorName,
  giveCard,
  issue,
  newCard,
  openPurchase,
  takeCard,
  type Card,
} from './cards'
import { artUrl, fen, products, yuan } from './products'
import { notify } from './notices'
import { paySeller } from './resaleBalance'

export const REFUSED = 700

/** Other collectors, who sell and bid. */
export const stranger = (place: number) => 31 + (place % 4)

/** A card that a seed puts on sale. */
export function cardOnSale(back: CardBack): Card & { back: CardBack } {
  const card = { ...newCard(0, back), back, holderId: undefined }
  cards.value.push(card)
  return card
}

/** Amounts are fen, times ms. */
interface Listing {
  id: number
  sellerId: number
  card: Card
  price: number
  /** Purchases that wait to be paid, by buyer. */
  purchases: Map<number, number>
}

const listingOf = (sellerId: number, back: CardBack, price: number): Listing => ({
  id: nextId(),
  sellerId,
  card: cardOnSale(back),
  price: fen(price),
  purchases: new Map(),
})

/** On sale now, the newest first. */
const listings = createState((): Listing[] => {
  const others: [CardBack, number][] = [
    ['e', 36],
    ['b', 128],
    ['h', 19.9],
    ['a', 25],
    ['i', 0.5],
    ['d', 66],
    ['c', 42],
  ]
  return [
    ...others.map(([back, price], place) => listingOf(stranger(place), back, price)),
    listingOf(2, 'g', 33.33),
    listingOf(1, 'f', 58),
  ]
})

interface Deal {
  id: number
  sellerId: number
  buyerId: number
  goodsId: number
  name: string
  art: string
  /** Nothing for boxes that the platform has sold. */
  back?: CardBack
  number: number
  price: number
  time: number
  auctionId?: number
  /** To the seller's WeChat change. */
  paid?: boolean
}

/** Cards of earlier issues that the first user has bought, and one that was won. */
function earlier(): Omit<Deal, 'id'>[] {
  const works = products.value.filter(({ saleType }) => saleType === SaleType.digital)
  return [...works.slice(5, 17), works[18]].map(({ id: goodsId, work }, place) => ({
    sellerId: stranger(place),
    buyerId: 1,
    goodsId,
    name: `${work.name} · 藏卡`,
    art: work.art,
    back: 'abcdefghi'[place % 9] as CardBack,
    number: place === 12 ? 1 : (place % 3) + 1,
    price: place === 12 ? fen(66) : 990 * ((place % 3) + 1),
    time: now() - (place + 8) * 2 * DAY,
    auctionId: place === 12 ? nextId() : undefined,
  }))
}

const ofIssue = () => {
  const { id: goodsId, name, art } = issue.value
  return { goodsId, name, art }
}

/** The platform itself sells them. */
const boxDeal = (buyerId: number, number: number, price: number) => ({
  ...ofIssue(),
  sellerId: 0,
  buyerId,
  number,
  price,
  time: now(),
})

/** Finished deals, the newest first. */
const deals = createState((): Deal[] => {
  const boxes = (buyerId: number, number: number) => ({
    ...boxDeal(buyerId, number, issue.value.price * number),
    time: now() - 9 * DAY,
  })
  const sale = (back: CardBack, price: number, hours: number, auctionId?: number) => ({
    ...ofIssue(),
    sellerId: 1,
    buyerId: stranger(hours),
    back,
    number: 1,
    price: fen(price),
    time: now() - hours * HOUR,
    auctionId,
    paid: price <= 200,
  })
  return [
    sale('b', 279, 7),
    sale('h', 7.5, 31),
    sale('i', 336, 11 * 24),
    sale('d', 101, 20, nextId()),
    { ...sale('c', 30, 26), sellerId: stranger(1), buyerId: 1 },
    boxes(1, 14),
    boxes(2, 6),
    ...earlier(),
  ].map((deal) => ({ id: nextId(), ...deal }))
})

boxSales.push((...sale) => void deals.value.unshift({ id: nextId(), ...boxDeal(...sale) }))

/** A card has found its buyer, and the money its seller. */
export function sell(
  { card, sellerId, price }: Pick<Listing, 'card' | 'sellerId' | 'price'>,
  buyerId: number,
  auctionId?: number,
) {
  giveCard(card, buyerId)
  const income = Math.round((auctionId ? price / 1.01 : price) * 0.95)
  const paid = paySeller(sellerId, BalanceType.card, income)
  const { back } = card
  const deal = { ...ofIssue(), sellerId, buyerId, back, number: 1, price, time: now(), auctionId, paid }
  deals.value.unshift({ id: nextId(), ...deal })
  if (userById(sellerId))
    notify(sellerId, NoticeType.system, {
      title: '您的藏卡已售出',
      message: `${collectorName(buyerId)}以 ￥${yuan(price)} 购得您的藏卡，实收 ￥${yuan(income)}。`,
      link: '/zefDANFT/pages/resaleOut/resaleOut',
    })
}

const listingRow = ({ id, card, price }: Listing, origin: string) => ({
  id,
  goodsId: issue.value.id,
  type: card.back!,
  name: issue.value.name,
  pic: artUrl(origin, issue.value.art),
  price: yuan(price),
  number: 1,
  chain: [card.chain],
})

const remove = (listing: Listing) => void (listings.value = listings.value.filter((one) => one !== listing))

/** The buyer's order; asked for again, the same one. */
function purchaseOf(listing: Listing, buyerId: number): number {
  const known = listing.purchases.get(buyerId)
  if (known) return known
  const id = openPurchase({
    userId: buyerId,
    title: `${issue.value.name} · 藏家转售`,
    amount: listing.price + Math.round(listing.price / 100),
    settle() {
      if (!listings.value.includes(listing)) return false
      remove(listing)
      sell(listing, buyerId)
    },
  })
  listing.purchases.set(buyerId, id)
  return id
}

/** An amount as the form sends it, in fen; nothing when nobody can pay it. */
export function priceOf(typed: unknown): number | undefined {
  const price = Number(typed)
  return price > 0 && Number.isInteger(Number((price * 100).toFixed(6))) ? fen(price) : undefined
}

export const order = <Row>(rows: Row[], direction: unknown, price: (row: Row) => number) =>
  direction === 'asc' || direction === 'desc'
    ? [...rows].sort((one, other) => (price(one) - price(other)) * (direction === 'asc' ? 1 : -1))
    : rows

const dealHead = ({ id, goodsId, name, art, back, number, price, time }: Deal, origin: string) => ({
  head: { id, goodsId },
  pic: artUrl(origin, art),
  name,
  back,
  number,
  price: yuan(price),
  time: formatServerTime(time),
})

function fixedDeal(deal: Deal, isSold: boolean, origin: string): FixedDeal {
  const { head, pic, name, back: type, number, price, time: createTime } = dealHead(deal, origin)
  const other = isSold ? deal.buyerId : deal.sellerId
  const userName = other ? collectorName(other) : 'Velmora'
  const more = isSold ? { paid: deal.paid } : { paySn: `${deal.time}${deal.id}` }
  return { ...head, pic, name, type, number, price, createTime, userName, ...more }
}

function auctionDeal(deal: Deal, isSold: boolean, origin: string): AuctionDeal {
  const { head, pic, name, back, price: bidPrice, time: orderTime } = dealHead(deal, origin)
  return {
    ...head,
    cardAuctionId: deal.auctionId!,
    goodsPicUrl: pic,
    goodsName: name,
    goodsType: back!,
    bidPrice,
    orderTime,
    ...(isSold
      ? { bidUserNikeName: collectorName(deal.buyerId), paid: deal.paid }
      : { userNikeName: collectorName(deal.sellerId) }),
  }
}

defineEndpoints({
  'box/sale': (call) => {
    const { method, input, user, origin } = call
    if (method === 'GET') {
      const shown = listings.value.filter(({ card }) => !input.type || card.back === input.type)
      const sorted = order(shown, input.priceOrder, ({ price }) => price)
      return paginate(sorted, input).rows.map((one) => listingRow(one, origin))
    }
    if (!user) return reject(501, '请登录')
    const price = priceOf(input.price)
    if (!price) return reject(REFUSED, '请输入正确的价格')
    const card = Number(input.goodsId) === issue.value.id && takeCard(user.id, input.type as CardBack)
    if (!card) return reject(REFUSED, '没有可转售的藏卡')
    listings.value.unshift({ id: nextId(), sellerId: user.id, card, price, purchases: new Map() })
    return []
  },
  'box/buy': requireUser(({ input, user }) => {
    const listing = listings.value.find(({ id }) => id === Number(input.id))
    if (!listing || Number(input.number) !== 1) return reject(REFUSED, '该藏卡已售出或已下架')
    if (listing.sellerId === user.id) return reject(REFUSED, '不能购买自己转售的藏卡')
    return purchaseOf(listing, user.id)
  }),
  'box/mySale': requireUser(({ input, user, origin }) => {
    const mine = listings.value.filter(({ sellerId }) => sellerId === user.id)
    return paginate(mine, input).rows.map((one) => listingRow(one, origin))
  }),
  'box/overSale': requireUser(({ input, user }) => {
    const listing = listings.value.find(({ id, sellerId }) => id === Number(input.id) && sellerId === user.id)
    if (!listing) return reject(REFUSED, '该藏卡已售出或已下架')
    remove(listing)
    giveCard(listing.card, user.id)
  }),
  'box/record': requireUser(({ input, user, origin }): CardRecords => {
    const isSold = Number(input.transfer) === Transfer.sold
    const mine = deals.value.filter(({ sellerId, buyerId }) => (isSold ? sellerId : buyerId) === user.id)
    const [fixed, won] = [false, true].map((isWon) =>
      mine.filter((deal) => Boolean(deal.auctionId) === isWon),
    )
    return {
      reserve: paginate(fixed, input).rows.map((deal) => fixedDeal(deal, isSold, origin)),
      auction: paginate(won, input).rows.map((deal) => auctionDeal(deal, isSold, origin)),
    }
  }),
})
