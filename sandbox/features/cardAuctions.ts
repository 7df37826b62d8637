import type { CardBack } from '@/domain/card/backs'
import {
  AuctionStatus,
  type AuctionRow,
  type AuctionState,
  type JoinedRow,
} from '@/domain/cardResale/records'
import { NoticeType } from '@/domain/notice/records'
import { createPayment } from '../core/cashier'
import {
  defineControls,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  type CustomReply,
} from '../core/endpoints'
import { userById, users } from '../core/users'
import { schedule, DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import {
  cardDeposits,
  hasCardDeposit,
  holdCardDeposit,
  PAY_WITHIN,
  settleCardDeposits,
  type CardAuction,
} from './cardDeposits'
import { cardOnSale, order, priceOf, REFUSED, sell, stranger } from './cardResale'
import { collectorName, giveCard, issue, takeCard, type Card } from './cards'
import { artUrl, fen, yuan } from './products'
import { notify } from './notices'
import { payable } from './order'

const DEPOSIT_PAID = 906

interface Bid {
  userId: number
  price: number
  time: number
}

/** Amounts are fen, times ms. */
interface Auction {
  id: number
  /** What its deposits follow. */
  terms: CardAuction
  card: Card
  startPrice: number
  deposit: number
  increaseRate: number
  startTime: number
  /** Newest, that is highest, first. */
  bids: Bid[]
  /** What the winner pays. */
  orderId: number
  /** The winner has not paid in time. */
  isLetGo?: boolean
  /** Its seller has taken it back. */
  isDown?: boolean
}

type Terms = Pick<Auction, 'card' | 'startPrice' | 'deposit' | 'increaseRate' | 'startTime'>

const newAuction = (sellerId: number, endTime: number, terms: Terms): Auction => ({
  id: nextId(),
  terms: { sellerId, name: issue.value.name, back: terms.card.back!, endTime },
  bids: [],
  orderId: nextId(),
  ...terms,
})

const isRunning = ({ isDown, startTime, terms }: Auction) =>
  !isDown && startTime <= now() && now() < terms.endTime

/** The first bid may be the starting price. */
const leastBid = ({ bids, startPrice, increaseRate }: Auction) =>
  bids.length ? bids[0].price + increaseRate : startPrice || increaseRate

function bid(auction: Auction, userId: number, price = leastBid(auction), time = now()) {
  auction.bids.unshift({ userId, price, time })
  auction.terms.bidderId = userId
}

function seeds(): Auction[] {
  const running = (
    sellerId: number,
    back: CardBack,
    [start, increase]: [number, number],
    endsIn: number,
    bidders: number[],
  ) => {
    const auction = newAuction(sellerId, now() + endsIn, {
      card: cardOnSale(back),
      startPrice: fen(start),
      deposit: Math.round(fen(start) * 0.05),
      increaseRate: fen(increase),
      startTime: now() - 20 * HOUR,
    })
    bidders.forEach((userId, place) => bid(auction, userId, undefined, now() - (9 - place) * HOUR))
    for (const userId of new Set(bidders)) holdCardDeposit(userId, auction.deposit, auction.terms)
    return auction
  }
  // where the first user has won before, the deposits tell
  const won = cardDeposits.value
    .filter(({ userId, auction }) => userId === 1 && auction.bidderId === 1)
    .map(({ auction: terms, amount, deductTime }): Auction => {
      const startTime = terms.endTime - DAY
      const sale = { startPrice: amount * 20, deposit: amount, increaseRate: fen(10), startTime }
      const auction = { ...newAuction(0, 0, { ...sale, card: cardOnSale(terms.back) }), terms }
      ;[stranger(3), 1].forEach((userId, place) =>
        bid(auction, userId, undefined, terms.endTime - (3 - place) * HOUR),
      )
      return { ...auction, isLetGo: !!deductTime }
    })
  return [
    running(stranger(0), 'a', [20, 10], DAY, [33, 34, 33, 34]),
    running(stranger(1), 'e', [60, 5], 3 * DAY, []),
    running(2, 'g', [120, 10], 26 * HOUR, [1, 34, 1, 33]),
    running(stranger(2), 'h', [0.2, 0.1], 40 * MINUTE, [31]),
    running(1, 'i', [88, 8], 2 * DAY, [32, 34]),
    ...won,
  ]
}

const find = (id: unknown) => auctions.value.find((auction) => auction.id === Number(id))

const lastBid = ({ bids }: Auction) => bids[0] as Bid | undefined
const isPaidFor = ({ terms }: Auction) => Boolean(terms.isPaid)
const deadlineOf = ({ terms }: Auction) => terms.endTime + PAY_WITHIN
/** With the platform's share. */
const dueFor = ({ bids }: Auction) => Math.round(bids[0].price * 1.01)

const joined = '/zefDANFT/pages/selfPartakeResale/selfPartakeResale'

function tell(userId: number | undefined, title: string, message: string, link = joined) {
  if (userId && userById(userId)) notify(userId, NoticeType.system, { title, message, link })
}

/** At the end of the bidding; a card without a bid goes back. */
function close(auction: Auction) {
  if (auction.isDown) return
  const { terms, card } = auction
  settleCardDeposits(terms)
  const last = lastBid(auction)
  if (!last) return giveCard(card, terms.sellerId)
  tell(
    last.userId,
    '恭喜您拍得藏卡',
    `您以 ￥${yuan(last.price)} 拍得「${terms.name}」，请在四十八小时内付款。`,
    `${joined}?type=0`,
  )
}

/** When the time to pay is over. */
function letGo(auction: Auction) {
  if (auction.isDown || isPaidFor(auction) || !lastBid(auction)) return
  auction.isLetGo = true
  settleCardDeposits(auction.terms)
  giveCard(auction.card, auction.terms.sellerId)
}

const plans = new WeakMap<Auction, (() => void)[]>()
function planEnd(auction: Auction) {
  for (const forget of plans.get(auction) ?? []) forget()
  const dues: [number, (auction: Auction) => void][] = [
    [auction.terms.endTime, close],
    [deadlineOf(auction), letGo],
  ]
  const coming = dues.filter(([time]) => time > now())
  plans.set(
    auction,
    coming.map(([time, run]) => schedule(time, () => run(auction))),
  )
}

/** Newest first. */
const auctions = createState(() => {
  const seeded = seeds()
  seeded.forEach(planEnd)
  return seeded
})

/** Takes a bid, or says why not. */
function handsUp(auction: Auction | undefined, userId: number, price: number): CustomReply | undefined {
  if (!auction || auction.isDown) return reject(REFUSED, '拍卖已下架')
  const { terms, deposit, startTime } = auction
  if (now() < startTime) return reject(REFUSED, '拍卖尚未开始')
  if (!isRunning(auction)) return reject(REFUSED, '拍卖已结束')
  if (terms.sellerId === userId) return reject(REFUSED, '不能参拍自己的拍卖')
  if (deposit && !hasCardDeposit(userId, terms)) return reject(REFUSED, '请先缴纳保证金')
  const last = lastBid(auction)
  if (last?.userId === userId) return reject(REFUSED, '您已是出价最高者')
  if (!(price >= leastBid(auction))) return reject(REFUSED, '当前出价已更新，请重新出价')
  bid(auction, userId, price)
  tell(
    last?.userId,
    '您的出价已被超过',
    `「${terms.name}」当前价 ￥${yuan(price)}，仍可继续出价。`,
    `${joined}?type=1`,
  )
  return undefined
}

const termsRow = ({ id, card, startPrice, deposit, increaseRate, startTime, terms }: Auction) => ({
  id,
  goodsType: card.back!,
  startPrice: yuan(startPrice),
  deposit: yuan(deposit),
  increaseRate: yuan(increaseRate),
  startTime: formatServerTime(startTime),
  endTime: formatServerTime(terms.endTime),
})

function row(auction: Auction, origin: string): Omit<AuctionRow, 'tamricCardAuction'> {
  const last = lastBid(auction)
  return {
    goods: { name: auction.terms.name, picUrl: artUrl(origin, issue.value.art) },
    info: last ? { bidPrice: yuan(last.price) } : null,
    id: [auction.card.chain],
  }
}

const joinedRow = (auction: Auction, origin: string): JoinedRow => ({
  ...row(auction, origin),
  tamric: { ...termsRow(auction), bidPrice: isPaidFor(auction) ? yuan(dueFor(auction)) : null },
  name: collectorName(auction.terms.sellerId),
  endTime: formatServerTime(deadlineOf(auction)),
})

payable('orderCardId', (orderId, user) => {
  const auction = auctions.value.find((one) => one.orderId === orderId && lastBid(one)?.userId === user.id)
  if (!auction || auction.isLetGo || isRunning(auction)) return undefined
  return {
    title: `拍得藏卡 · ${auction.terms.name}`,
    amount: isPaidFor(auction) ? 0 : dueFor(auction),
    settle() {
      if (isPaidFor(auction) || auction.isLetGo) return false
      auction.terms.isPaid = true
      settleCardDeposits(auction.terms)
      const { sellerId } = auction.terms
      sell({ card: auction.card, sellerId, price: dueFor(auction) }, user.id, auction.id)
    },
  }
})

const currentPrice = (auction: Auction) => lastBid(auction)?.price ?? auction.startPrice

defineEndpoints({
  'cardAuction/findAll': ({ input, origin }) => {
    const shown = auctions.value.filter(
      (auction) => isRunning(auction) && (!input.goodsType || auction.card.back === input.goodsType),
    )
    return paginate(order(shown, input.order, currentPrice), input).rows.map((auction) => ({
      ...row(auction, origin),
      tamricCardAuction: termsRow(auction),
    }))
  },
  'cardAuction/detail': ({ input }): AuctionState | CustomReply => {
    const auction = find(input.auctionId)
    if (!auction) return reject(REFUSED, '拍卖不存在')
    const last = lastBid(auction)
    return {
      count: auction.bids.length,
      info: last && {
        bidPrice: yuan(last.price),
        bidTime: formatServerTime(last.time),
        bidUserId: last.userId,
      },
      userInfo: last && collectorName(last.userId),
    }
  },
  'cardAuction/prepayDeposit/:id': requireUser(({ values, input, user }) => {
    const auction = find(values[0])
    if (!auction || !isRunning(auction)) return reject(REFUSED, '拍卖已结束')
    const { terms, deposit } = auction
    if (terms.sellerId === user.id) return reject(REFUSED, '不能参拍自己的拍卖')
    if (hasCardDeposit(user.id, terms)) return reject(DEPOSIT_PAID, '已缴纳保证金')
    return createPayment(input, `保证金 · ${terms.name}`, yuan(deposit).toFixed(2), () => {
      if (hasCardDeposit(user.id, terms) || !isRunning(auction)) return false
      holdCardDeposit(user.id, deposit, terms)
    })
  }),
  'cardAuction/handsUp/:id/:price': requireUser(({ values: [id, price], user }) =>
    handsUp(find(id), user.id, priceOf(price) ?? 0),
  ),
  /** Type 1: what the user has won; 2: where the bidding still runs. */
  'cardAuction/findList': requireUser(({ input, user, origin }) => {
    const mine = auctions.value.filter((auction) =>
      Number(input.type) === 1
        ? now() >= auction.terms.endTime && lastBid(auction)?.userId === user.id
        : isRunning(auction) && auction.bids.some(({ userId }) => userId === user.id),
    )
    return paginate(mine, input).rows.map((auction) => joinedRow(auction, origin))
  }),
  'cardAuction/findUser': requireUser(({ input, user, origin }) => {
    const mine = auctions.value.filter(({ terms }) => terms.sellerId === user.id)
    return paginate(mine, input).rows.map((auction) => ({
      auction: {
        ...termsRow(auction),
        status: isRunning(auction)
          ? AuctionStatus.running
          : auction.isDown
            ? AuctionStatus.down
            : AuctionStatus.ended,
        // whoever has bid relies on it
        isOnSale: auction.bids.length > 0,
      },
      goods: row(auction, origin).goods,
      price: row(auction, origin).info?.bidPrice ?? null,
    }))
  }),
  'cardAuction/create': requireUser(({ input, user }) => {
    const [startPrice, increaseRate, deposit] = [input.startPrice, input.increaseRate, input.deposit].map(
      priceOf,
    )
    const length = { 1: DAY, 2: 3 * DAY, 3: 14 * DAY, 4: 30 * DAY }[Number(input.timeType)]
    if (!startPrice || !increaseRate || !length) return reject(REFUSED, '请输入正确的价格')
    const card = Number(input.goodsId) === issue.value.id && takeCard(user.id, input.goodsType as CardBack)
    if (!card) return reject(REFUSED, '没有可转售的藏卡')
    const terms = { card, startPrice, increaseRate, deposit: deposit ?? 0, startTime: now() }
    const auction = newAuction(user.id, now() + length, terms)
    auctions.value.unshift(auction)
    planEnd(auction)
  }),
  'cardAuction/overSale': requireUser(({ input, user }) => {
    const auction = find(input.id)
    if (!auction || auction.terms.sellerId !== user.id || !isRunning(auction))
      return reject(REFUSED, '拍卖已结束或已下架')
    if (auction.bids.length) return reject(REFUSED, '已有藏家出价，无法下架')
    auction.isDown = true
    auction.terms.endTime = now()
    settleCardDeposits(auction.terms)
    giveCard(auction.card, user.id)
  }),
  'order/pointsCardSubmit': requireUser(({ input, user }) => {
    const auction = find(input.actionId)
    if (!auction || isRunning(auction) || lastBid(auction)?.userId !== user.id)
      return reject(REFUSED, '您未拍得该藏卡')
    if (auction.isLetGo) return reject(REFUSED, '超时未支付，已取消')
    return { orderId: auction.orderId }
  }),
})

defineControls({
  /** Puts the auction of a card into another state: {id, startsIn, endsIn} in ms from now. */
  cardAuction({ id, startsIn, endsIn }) {
    const auction = find(id)
    if (!auction) throw new Error(`no auction ${id}`)
    if (startsIn !== undefined) auction.startTime = now() + Number(startsIn)
    if (endsIn !== undefined) auction.terms.endTime = now() + Number(endsIn)
    planEnd(auction)
    if (auction.terms.endTime <= now()) close(auction)
  },
  /** The next bid of a user, who has paid the deposit: {id, mobile}; without a number another collector's. */
  cardBid({ id, mobile }) {
    const auction = find(id)
    if (!auction) throw new Error(`no auction ${id}`)
    const userId = users.value.find((user) => user.mobile === mobile)?.id ?? stranger(auction.bids.length)
    if (!hasCardDeposit(userId, auction.terms)) holdCardDeposit(userId, auction.deposit, auction.terms)
    return handsUp(auction, userId, leastBid(auction))?.body
  },
})
