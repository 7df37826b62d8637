import type { CardBack } from '@/domain/card/backs'
import {
  AuctionStatus,
  type CardAuctionListing,
  type BidState,
  type JoinedAuction,
} from '@/domain/cardResale/records'
import { NoticeType } from '@/domain/notice/records'
import { createPayment } from '../core/cashier'
import {
  REJECTED,
  defineControls,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  type CustomReply,
} from '../core/endpoints'
import { findUserById, users } from '../core/users'
import {
  schedule,
  DAY,
  createState,
  HOUR,
  MINUTE,
  nextId,
  now,
  formatServerTime,
  toFullSecond,
} from '../core/state'
import { formatMoney } from '../certificates'
import {
  cardDeposits,
  hasCardDeposit,
  holdCardDeposit,
  PAYMENT_PERIOD,
  settleCardDeposits,
  type CardAuctionSummary,
} from './cardDeposits'
import { createCardOnSale, sortByPrice, parsePrice, completeSale, pickDemoCollectorId } from './cardResale'
import { findCollectorName, assignCard, cardIssue, withdrawCard, type Card } from './cards'
import { getArtUrl, toFen, toYuan } from './products'
import { notify } from './notices'
import { definePayable } from './order'

const DEPOSIT_ALREADY_PAID = 906

interface Bid {
  userId: number
  /** In fen. */
  price: number
  time: number
}

/** Amounts are in fen. The start and end times are full seconds, because the app knows no others. */
interface Auction {
  id: number
  /** The data that `cardDeposits.ts` needs to return or deduct the deposits for the auction. */
  summary: CardAuctionSummary
  card: Card
  startPrice: number
  deposit: number
  bidIncrement: number
  startTime: number
  /** Highest bid first. */
  bids: Bid[]
  /** Id under which the winner pays for the card. */
  orderId: number
  /** Whether the winner has lost the card by not paying in time. */
  isForfeited?: boolean
  /** Whether the seller has ended the auction before the first bid. */
  isWithdrawn?: boolean
}

type NewAuctionFields = Pick<Auction, 'card' | 'startPrice' | 'deposit' | 'bidIncrement' | 'startTime'>

const createAuction = (sellerId: number, endTime: number, fields: NewAuctionFields): Auction => ({
  id: nextId(),
  summary: { sellerId, name: cardIssue.value.name, back: fields.card.back!, endTime: toFullSecond(endTime) },
  bids: [],
  orderId: nextId(),
  ...fields,
  startTime: toFullSecond(fields.startTime),
})

const isRunning = ({ isWithdrawn, startTime, summary }: Auction) =>
  !isWithdrawn && startTime <= now() && now() < summary.endTime

/** Lowest price of the next bid. The first bid may equal the starting price. */
const getMinimumBid = ({ bids, startPrice, bidIncrement }: Auction) =>
  bids.length ? bids[0].price + bidIncrement : startPrice || bidIncrement

function addBid(auction: Auction, userId: number, price = getMinimumBid(auction), time = now()) {
  auction.bids.unshift({ userId, price, time })
  auction.summary.bidderId = userId
}

function createDemoAuctions(): Auction[] {
  const createRunningAuction = (
    sellerId: number,
    back: CardBack,
    [startYuan, incrementYuan]: [number, number],
    msUntilEnd: number,
    bidderIds: number[],
  ) => {
    const auction = createAuction(sellerId, now() + msUntilEnd, {
      card: createCardOnSale(back),
      startPrice: toFen(startYuan),
      deposit: Math.round(toFen(startYuan) * 0.05),
      bidIncrement: toFen(incrementYuan),
      startTime: now() - 20 * HOUR,
    })
    bidderIds.forEach((userId, index) => addBid(auction, userId, undefined, now() - (9 - index) * HOUR))
    for (const userId of new Set(bidderIds)) holdCardDeposit(userId, auction.deposit, auction.summary)
    return auction
  }
  // `cardDeposits` contains deposits for auctions that the first demo user has won: create these auctions
  const wonAuctions = cardDeposits.value
    .filter(({ userId, auction }) => userId === 1 && auction.bidderId === 1)
    .map(({ auction: summary, amount, deductTime }): Auction => {
      const startTime = summary.endTime - DAY
      const fields = { startPrice: amount * 20, deposit: amount, bidIncrement: toFen(10), startTime }
      const auction = { ...createAuction(0, 0, { ...fields, card: createCardOnSale(summary.back) }), summary }
      ;[pickDemoCollectorId(3), 1].forEach((userId, index) =>
        addBid(auction, userId, undefined, summary.endTime - (3 - index) * HOUR),
      )
      return { ...auction, isForfeited: !!deductTime }
    })
  return [
    createRunningAuction(pickDemoCollectorId(0), 'a', [20, 10], DAY, [33, 34, 33, 34]),
    createRunningAuction(pickDemoCollectorId(1), 'e', [60, 5], 3 * DAY, []),
    createRunningAuction(2, 'g', [120, 10], 26 * HOUR, [1, 34, 1, 33]),
    createRunningAuction(pickDemoCollectorId(2), 'h', [0.2, 0.1], 40 * MINUTE, [31]),
    createRunningAuction(1, 'i', [88, 8], 2 * DAY, [32, 34]),
    ...wonAuctions,
  ]
}

const findAuction = (id: unknown) => auctions.value.find((auction) => auction.id === Number(id))

const findHighestBid = ({ bids }: Auction) => bids[0] as Bid | undefined
const isPaid = ({ summary }: Auction) => Boolean(summary.isPaid)
const getPaymentDeadline = ({ summary }: Auction) => summary.endTime + PAYMENT_PERIOD
/** Price that the winner pays, including the platform's fee. */
const calculateAmountDue = ({ bids }: Auction) => Math.round(bids[0].price * 1.01)

const joinedAuctionsPage = '/zefDANFT/pages/selfPartakeResale/selfPartakeResale'

function notifyUser(userId: number | undefined, title: string, message: string, link = joinedAuctionsPage) {
  if (userId && findUserById(userId)) notify(userId, NoticeType.system, { title, message, link })
}

/** Notifies the winner. If there are no bids, the card is returned to the seller. */
function closeBidding(auction: Auction) {
  if (auction.isWithdrawn) return
  const { summary, card } = auction
  settleCardDeposits(summary)
  const highestBid = findHighestBid(auction)
  if (!highestBid) return assignCard(card, summary.sellerId)
  notifyUser(
    highestBid.userId,
    '恭喜您拍得藏卡',
    `您以 ${formatMoney(highestBid.price)} 拍得「${summary.name}」，请在四十八小时内付款。`,
    `${joinedAuctionsPage}?type=0`,
  )
}

function returnUnpaidCard(auction: Auction) {
  if (auction.isWithdrawn || isPaid(auction) || !findHighestBid(auction)) return
  auction.isForfeited = true
  settleCardDeposits(auction.summary)
  assignCard(auction.card, auction.summary.sellerId)
}

const timerCancelersByAuction = new WeakMap<Auction, (() => void)[]>()
function scheduleEnd(auction: Auction) {
  for (const cancelTimer of timerCancelersByAuction.get(auction) ?? []) cancelTimer()
  const deadlines: [number, (auction: Auction) => void][] = [
    [auction.summary.endTime, closeBidding],
    [getPaymentDeadline(auction), returnUnpaidCard],
  ]
  const futureDeadlines = deadlines.filter(([time]) => time > now())
  timerCancelersByAuction.set(
    auction,
    futureDeadlines.map(([time, onDeadline]) => schedule(time, () => onDeadline(auction))),
  )
}

/** Newest first. */
const auctions = createState(() => {
  const demoAuctions = createDemoAuctions()
  demoAuctions.forEach(scheduleEnd)
  return demoAuctions
})

function placeBid(auction: Auction | undefined, userId: number, price: number): CustomReply | undefined {
  if (!auction || auction.isWithdrawn) return reject(REJECTED, '拍卖已下架')
  const { summary, deposit, startTime } = auction
  if (now() < startTime) return reject(REJECTED, '拍卖尚未开始')
  if (!isRunning(auction)) return reject(REJECTED, '拍卖已结束')
  if (summary.sellerId === userId) return reject(REJECTED, '不能参拍自己的拍卖')
  if (deposit && !hasCardDeposit(userId, summary)) return reject(REJECTED, '请先缴纳保证金')
  const highestBid = findHighestBid(auction)
  if (highestBid?.userId === userId) return reject(REJECTED, '您已是出价最高者')
  if (!(price >= getMinimumBid(auction))) return reject(REJECTED, '当前出价已更新，请重新出价')
  addBid(auction, userId, price)
  notifyUser(
    highestBid?.userId,
    '您的出价已被超过',
    `「${summary.name}」当前价 ${formatMoney(price)}，仍可继续出价。`,
    `${joinedAuctionsPage}?type=1`,
  )
  return undefined
}

const toAuctionTerms = ({ id, card, startPrice, deposit, bidIncrement, startTime, summary }: Auction) => ({
  id,
  goodsType: card.back!,
  startPrice: toYuan(startPrice),
  deposit: toYuan(deposit),
  increaseRate: toYuan(bidIncrement),
  startTime: formatServerTime(startTime),
  endTime: formatServerTime(summary.endTime),
})

function toListing(auction: Auction, origin: string): Omit<CardAuctionListing, 'tamricCardAuction'> {
  const highestBid = findHighestBid(auction)
  return {
    goods: { name: auction.summary.name, picUrl: getArtUrl(origin, cardIssue.value.imageKey) },
    info: highestBid ? { bidPrice: toYuan(highestBid.price) } : null,
    id: [auction.card.chainId],
  }
}

const toJoinedRow = (auction: Auction, origin: string): JoinedAuction => ({
  ...toListing(auction, origin),
  tamric: {
    ...toAuctionTerms(auction),
    bidPrice: isPaid(auction) ? toYuan(calculateAmountDue(auction)) : null,
  },
  name: findCollectorName(auction.summary.sellerId),
  endTime: formatServerTime(getPaymentDeadline(auction)),
})

definePayable('orderCardId', (orderId, user) => {
  const auction = auctions.value.find(
    (auction) => auction.orderId === orderId && findHighestBid(auction)?.userId === user.id,
  )
  if (!auction || auction.isForfeited || isRunning(auction)) return undefined
  return {
    title: `拍得藏卡 · ${auction.summary.name}`,
    amount: isPaid(auction) ? 0 : calculateAmountDue(auction),
    settle() {
      if (isPaid(auction) || auction.isForfeited) return false
      auction.summary.isPaid = true
      settleCardDeposits(auction.summary)
      const { sellerId } = auction.summary
      completeSale({ card: auction.card, sellerId, price: calculateAmountDue(auction) }, user.id, auction.id)
    },
  }
})

const getCurrentPrice = (auction: Auction) => findHighestBid(auction)?.price ?? auction.startPrice

defineEndpoints({
  'cardAuction/findAll': ({ input, origin }) => {
    const matchingAuctions = auctions.value.filter(
      (auction) => isRunning(auction) && (!input.goodsType || auction.card.back === input.goodsType),
    )
    return paginate(sortByPrice(matchingAuctions, input.order, getCurrentPrice), input).rows.map(
      (auction) => ({
        ...toListing(auction, origin),
        tamricCardAuction: toAuctionTerms(auction),
      }),
    )
  },
  'cardAuction/detail': ({ input }): BidState | CustomReply => {
    const auction = findAuction(input.auctionId)
    if (!auction) return reject(REJECTED, '拍卖不存在')
    const highestBid = findHighestBid(auction)
    return {
      count: auction.bids.length,
      info: highestBid && {
        bidPrice: toYuan(highestBid.price),
        bidTime: formatServerTime(highestBid.time),
        bidUserId: highestBid.userId,
      },
      userInfo: highestBid && findCollectorName(highestBid.userId),
    }
  },
  'cardAuction/prepayDeposit/:id': requireUser(({ pathParams, input, user }) => {
    const auction = findAuction(pathParams[0])
    if (!auction || !isRunning(auction)) return reject(REJECTED, '拍卖已结束')
    const { summary, deposit } = auction
    if (summary.sellerId === user.id) return reject(REJECTED, '不能参拍自己的拍卖')
    if (hasCardDeposit(user.id, summary)) return reject(DEPOSIT_ALREADY_PAID, '已缴纳保证金')
    return createPayment(input, `保证金 · ${summary.name}`, toYuan(deposit).toFixed(2), () => {
      if (hasCardDeposit(user.id, summary) || !isRunning(auction)) return false
      holdCardDeposit(user.id, deposit, summary)
    })
  }),
  'cardAuction/handsUp/:id/:price': requireUser(({ pathParams: [id, price], user }) =>
    placeBid(findAuction(id), user.id, parsePrice(price) ?? 0),
  ),
  /** `type` 1 selects auctions that the user has won, and 2 selects running auctions with a bid of the user. */
  'cardAuction/findList': requireUser(({ input, user, origin }) => {
    const ownAuctions = auctions.value.filter((auction) =>
      Number(input.type) === 1
        ? now() >= auction.summary.endTime && findHighestBid(auction)?.userId === user.id
        : isRunning(auction) && auction.bids.some(({ userId }) => userId === user.id),
    )
    return paginate(ownAuctions, input).rows.map((auction) => toJoinedRow(auction, origin))
  }),
  'cardAuction/findUser': requireUser(({ input, user, origin }) => {
    const ownAuctions = auctions.value.filter(({ summary }) => summary.sellerId === user.id)
    return paginate(ownAuctions, input).rows.map((auction) => ({
      auction: {
        ...toAuctionTerms(auction),
        status: isRunning(auction)
          ? AuctionStatus.running
          : auction.isWithdrawn
            ? AuctionStatus.delisted
            : AuctionStatus.ended,
        // despite its name, `isOnSale` means that the seller can't withdraw the card, because there are bids
        isOnSale: auction.bids.length > 0,
      },
      goods: toListing(auction, origin).goods,
      price: toListing(auction, origin).info?.bidPrice ?? null,
    }))
  }),
  'cardAuction/create': requireUser(({ input, user }) => {
    const [startPrice, bidIncrement, deposit] = [input.startPrice, input.increaseRate, input.deposit].map(
      parsePrice,
    )
    const duration = { 1: DAY, 2: 3 * DAY, 3: 14 * DAY, 4: 30 * DAY }[Number(input.timeType)]
    if (!startPrice || !bidIncrement || !duration) return reject(REJECTED, '请输入正确的价格')
    const card =
      Number(input.goodsId) === cardIssue.value.id && withdrawCard(user.id, input.goodsType as CardBack)
    if (!card) return reject(REJECTED, '没有可转售的藏卡')
    const fields = { card, startPrice, bidIncrement, deposit: deposit ?? 0, startTime: now() }
    const auction = createAuction(user.id, now() + duration, fields)
    auctions.value.unshift(auction)
    scheduleEnd(auction)
  }),
  'cardAuction/overSale': requireUser(({ input, user }) => {
    const auction = findAuction(input.id)
    if (!auction || auction.summary.sellerId !== user.id || !isRunning(auction))
      return reject(REJECTED, '拍卖已结束或已下架')
    if (auction.bids.length) return reject(REJECTED, '已有藏家出价，无法下架')
    auction.isWithdrawn = true
    auction.summary.endTime = now()
    settleCardDeposits(auction.summary)
    assignCard(auction.card, user.id)
  }),
  'order/pointsCardSubmit': requireUser(({ input, user }) => {
    const auction = findAuction(input.actionId)
    if (!auction || isRunning(auction) || findHighestBid(auction)?.userId !== user.id)
      return reject(REJECTED, '您未拍得该藏卡')
    if (auction.isForfeited) return reject(REJECTED, '超时未支付，已取消')
    return { orderId: auction.orderId }
  }),
})

defineControls({
  /** Changes the times of a card auction. Parameters: `{ id, startsIn, endsIn }`, in milliseconds from now. */
  updateCardAuction({ id, startsIn, endsIn }) {
    const auction = findAuction(id)
    if (!auction) throw new Error(`unknown auction ${id}`)
    if (startsIn !== undefined) auction.startTime = toFullSecond(now() + Number(startsIn))
    if (endsIn !== undefined) auction.summary.endTime = toFullSecond(now() + Number(endsIn))
    scheduleEnd(auction)
    if (auction.summary.endTime <= now()) closeBidding(auction)
  },
  /**
   * Places the lowest possible bid, and pays the deposit if necessary. Parameters: `{ id, mobile }`. Without a mobile
   * number, the bid comes from a simulated collector.
   */
  placeCardBid({ id, mobile }) {
    const auction = findAuction(id)
    if (!auction) throw new Error(`unknown auction ${id}`)
    const userId =
      users.value.find((user) => user.mobile === mobile)?.id ?? pickDemoCollectorId(auction.bids.length)
    if (!hasCardDeposit(userId, auction.summary)) holdCardDeposit(userId, auction.deposit, auction.summary)
    return placeBid(auction, userId, getMinimumBid(auction))?.body
  },
})
