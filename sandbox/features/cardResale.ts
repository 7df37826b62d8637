import type { CardBack } from '@/domain/card/backs'
import { BalanceType } from '@/domain/card/balance'
import { calculateBidFromPaidAmount, formatProceeds } from '@/domain/cardResale/prices'
import { DealRole, type AuctionDeal, type DealHistory, type FixedDeal } from '@/domain/cardResale/records'
import { NoticeType } from '@/domain/notice/records'
import { REJECTED, paginate, reject, defineEndpoints, requireUser } from '../core/endpoints'
import { findUserById } from '../core/users'
import { DAY, createState, HOUR, nextId, now, formatServerTime } from '../core/state'
import { formatMoney } from '../certificates'
import {
  boxSaleListeners,
  cards,
  findCollectorName,
  assignCard,
  cardIssue,
  createCard,
  createPurchase,
  withdrawCard,
  type Card,
} from './cards'
import { getArtUrl, toFen, toYuan } from './products'
import { notify } from './notices'
import { paySeller } from './resaleBalance'

/** Picks one of the four simulated collectors in turn: the indexes 0, 4 and 8 return the id of the first collector. */
export const pickDemoCollectorId = (index: number) => 31 + (index % 4)

/** Creates a demo card that is already on sale. While a card is on sale, it belongs to no holder. */
export function createCardOnSale(back: CardBack): Card & { back: CardBack } {
  const card = { ...createCard(0, back), back, holderId: undefined }
  cards.value.push(card)
  return card
}

/** A card for sale at a fixed price. Amounts are in fen. */
interface Listing {
  id: number
  sellerId: number
  card: Card
  price: number
  /** Ids of unpaid purchases, by buyer id. */
  purchaseIds: Map<number, number>
}

const createListing = (sellerId: number, back: CardBack, price: number): Listing => ({
  id: nextId(),
  sellerId,
  card: createCardOnSale(back),
  price: toFen(price),
  purchaseIds: new Map(),
})

/** Newest first. */
const listings = createState((): Listing[] => {
  const demoOffers: [CardBack, number][] = [
    ['e', 36],
    ['b', 128],
    ['h', 19.9],
    ['a', 25],
    ['i', 0.5],
    ['d', 66],
    ['c', 42],
  ]
  return [
    ...demoOffers.map(([back, price], index) => createListing(pickDemoCollectorId(index), back, price)),
    createListing(2, 'g', 33.33),
    createListing(1, 'f', 58),
  ]
})

/** A completed sale of a card by a collector, or of sealed boxes by the platform. Amounts are in fen. */
interface Deal {
  id: number
  sellerId: number
  buyerId: number
  /** Id of the sealed box that the card came from. */
  goodsId: number
  name: string
  imageKey: string
  /** Missing for sealed boxes, which the platform sells. */
  back?: CardBack
  quantity: number
  price: number
  time: number
  auctionId?: number
  /** Whether the seller was paid by WeChat. Otherwise, the money was added to the resale balance. */
  isSellerPaidByWeChat?: boolean
}

/** Past purchases of the first demo user. The last card was won at an auction. */
const createPastPurchases = (): Omit<Deal, 'id'>[] =>
  Array.from({ length: 13 }, (_, index) => ({
    ...getCardIssueFields(),
    sellerId: pickDemoCollectorId(index),
    buyerId: 1,
    back: 'abcdefghi'[index % 9] as CardBack,
    quantity: 1,
    price: index === 12 ? toFen(66) : 990,
    time: now() - (index + 8) * 2 * DAY,
    auctionId: index === 12 ? nextId() : undefined,
  }))

const getCardIssueFields = () => {
  const { id: goodsId, name, imageKey } = cardIssue.value
  return { goodsId, name, imageKey }
}

/** A sale of sealed boxes by the platform, which has the seller id 0. */
const createBoxDeal = (buyerId: number, quantity: number, price: number) => ({
  ...getCardIssueFields(),
  sellerId: 0,
  buyerId,
  quantity,
  price,
  time: now(),
})

/** Newest first. */
const deals = createState((): Deal[] => {
  const createPastBoxDeal = (buyerId: number, quantity: number) => ({
    ...createBoxDeal(buyerId, quantity, cardIssue.value.price * quantity),
    time: now() - 9 * DAY,
  })
  const createPastSale = (back: CardBack, price: number, hoursAgo: number, auctionId?: number) => ({
    ...getCardIssueFields(),
    sellerId: 1,
    buyerId: pickDemoCollectorId(hoursAgo),
    back,
    quantity: 1,
    price: toFen(price),
    time: now() - hoursAgo * HOUR,
    auctionId,
    isSellerPaidByWeChat: price <= 200,
  })
  return [
    createPastSale('b', 279, 7),
    createPastSale('h', 7.5, 31),
    createPastSale('i', 336, 11 * 24),
    createPastSale('d', 101, 20, nextId()),
    // `cardDeposits` contains the deposits for these two auctions
    { ...createPastSale('a', 111.1, 101, nextId()), buyerId: 2 },
    { ...createPastSale('b', 2030.1, 180, nextId()), sellerId: 33, buyerId: 1 },
    { ...createPastSale('c', 30, 26), sellerId: pickDemoCollectorId(1), buyerId: 1 },
    createPastBoxDeal(1, 14),
    createPastBoxDeal(2, 6),
    ...createPastPurchases(),
  ].map((deal) => ({ id: nextId(), ...deal }))
})

boxSaleListeners.push(
  (...saleArguments) => void deals.value.unshift({ id: nextId(), ...createBoxDeal(...saleArguments) }),
)

/** Hands the card to the buyer, pays the seller and records the sale. */
export function completeSale(
  { card, sellerId, price }: Pick<Listing, 'card' | 'sellerId' | 'price'>,
  buyerId: number,
  auctionId?: number,
) {
  assignCard(card, buyerId)
  // the winner of an auction pays a fee on top of the bid
  const salePrice = auctionId ? calculateBidFromPaidAmount(toYuan(price)) : toYuan(price)
  const income = toFen(Number(formatProceeds(salePrice)))
  const isSellerPaidByWeChat = paySeller(sellerId, BalanceType.card, income)
  const { back } = card
  const deal = {
    ...getCardIssueFields(),
    sellerId,
    buyerId,
    back,
    quantity: 1,
    price,
    time: now(),
    auctionId,
    isSellerPaidByWeChat,
  }
  deals.value.unshift({ id: nextId(), ...deal })
  if (findUserById(sellerId))
    notify(sellerId, NoticeType.system, {
      title: '您的藏卡已售出',
      message: `${findCollectorName(buyerId)}以 ${formatMoney(toFen(salePrice))} 购得您的藏卡，实收 ${formatMoney(income)}。`,
      link: `/zefDANFT/pages/resaleOut/resaleOut?active=${auctionId ? 1 : 0}`,
    })
}

const toListingRow = ({ id, card, price }: Listing, origin: string) => ({
  id,
  goodsId: cardIssue.value.id,
  type: card.back!,
  name: cardIssue.value.name,
  pic: getArtUrl(origin, cardIssue.value.imageKey),
  price: toYuan(price),
  number: 1,
  chain: [card.chainId],
})

const removeListing = (listing: Listing) =>
  void (listings.value = listings.value.filter((otherListing) => otherListing !== listing))

function findOrCreatePurchaseId(listing: Listing, buyerId: number): number {
  const existingId = listing.purchaseIds.get(buyerId)
  if (existingId) return existingId
  const id = createPurchase({
    userId: buyerId,
    title: `${cardIssue.value.name} · 藏家转售`,
    amount: listing.price + Math.round(listing.price / 100),
    isAvailable: () => listings.value.includes(listing),
    deliver() {
      removeListing(listing)
      completeSale(listing, buyerId)
    },
  })
  listing.purchaseIds.set(buyerId, id)
  return id
}

/** Converts an entered price to fen. Returns undefined unless it is positive and has at most two decimals. */
export function parsePrice(input: unknown): number | undefined {
  const price = Number(input)
  return price > 0 && Number.isInteger(Number((price * 100).toFixed(6))) ? toFen(price) : undefined
}

export const sortByPrice = <Row>(rows: Row[], direction: unknown, getPrice: (row: Row) => number) =>
  direction === 'asc' || direction === 'desc'
    ? [...rows].sort((a, b) => (getPrice(a) - getPrice(b)) * (direction === 'asc' ? 1 : -1))
    : rows

const toCommonFields = (
  { id, goodsId, name, imageKey, back, quantity, price, time }: Deal,
  origin: string,
) => ({
  ids: { id, goodsId },
  pic: getArtUrl(origin, imageKey),
  name,
  back,
  number: quantity,
  price: toYuan(price),
  time: formatServerTime(time),
})

function toFixedPriceDeal(deal: Deal, isUserSeller: boolean, origin: string): FixedDeal {
  const { ids, pic, name, back: type, number, price, time: createTime } = toCommonFields(deal, origin)
  const otherUserId = isUserSeller ? deal.buyerId : deal.sellerId
  const userName = otherUserId ? findCollectorName(otherUserId) : 'Velmora'
  const extraFields = isUserSeller ? { paid: deal.isSellerPaidByWeChat } : { paySn: `${deal.time}${deal.id}` }
  return { ...ids, pic, name, type, number, price, createTime, userName, ...extraFields }
}

function toAuctionDeal(deal: Deal, isUserSeller: boolean, origin: string): AuctionDeal {
  const { ids, pic, name, back, price: bidPrice, time: orderTime } = toCommonFields(deal, origin)
  return {
    ...ids,
    cardAuctionId: deal.auctionId!,
    goodsPicUrl: pic,
    goodsName: name,
    goodsType: back!,
    bidPrice,
    orderTime,
    ...(isUserSeller
      ? { bidUserNikeName: findCollectorName(deal.buyerId), paid: deal.isSellerPaidByWeChat }
      : { userNikeName: findCollectorName(deal.sellerId) }),
  }
}

defineEndpoints({
  'box/sale': (request) => {
    const { method, input, user, origin } = request
    if (method === 'GET') {
      const matchingListings = listings.value.filter(({ card }) => !input.type || card.back === input.type)
      const sortedListings = sortByPrice(matchingListings, input.priceOrder, ({ price }) => price)
      return paginate(sortedListings, input).rows.map((listing) => toListingRow(listing, origin))
    }
    if (!user) return reject(501, '请登录')
    const price = parsePrice(input.price)
    if (!price) return reject(REJECTED, '请输入正确的价格')
    const card = Number(input.goodsId) === cardIssue.value.id && withdrawCard(user.id, input.type as CardBack)
    if (!card) return reject(REJECTED, '没有可转售的藏卡')
    listings.value.unshift({ id: nextId(), sellerId: user.id, card, price, purchaseIds: new Map() })
    return []
  },
  'box/buy': requireUser(({ input, user }) => {
    const listing = listings.value.find(({ id }) => id === Number(input.id))
    if (!listing || Number(input.number) !== 1) return reject(REJECTED, '该藏卡已售出或已下架')
    if (listing.sellerId === user.id) return reject(REJECTED, '不能购买自己转售的藏卡')
    return findOrCreatePurchaseId(listing, user.id)
  }),
  'box/mySale': requireUser(({ input, user, origin }) => {
    const ownListings = listings.value.filter(({ sellerId }) => sellerId === user.id)
    return paginate(ownListings, input).rows.map((listing) => toListingRow(listing, origin))
  }),
  'box/overSale': requireUser(({ input, user }) => {
    const listing = listings.value.find(({ id, sellerId }) => id === Number(input.id) && sellerId === user.id)
    if (!listing) return reject(REJECTED, '该藏卡已售出或已下架')
    removeListing(listing)
    assignCard(listing.card, user.id)
  }),
  'box/record': requireUser(({ input, user, origin }): DealHistory => {
    const isUserSeller = Number(input.transfer) === DealRole.seller
    const ownDeals = deals.value.filter(
      ({ sellerId, buyerId }) => (isUserSeller ? sellerId : buyerId) === user.id,
    )
    const [fixedPriceDeals, auctionDeals] = [false, true].map((isAuction) =>
      ownDeals.filter((deal) => Boolean(deal.auctionId) === isAuction),
    )
    return {
      reserve: paginate(fixedPriceDeals, input).rows.map((deal) =>
        toFixedPriceDeal(deal, isUserSeller, origin),
      ),
      auction: paginate(auctionDeals, input).rows.map((deal) => toAuctionDeal(deal, isUserSeller, origin)),
    }
  }),
})
