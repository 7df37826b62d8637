import type { AuctionInfo, BidList, BidRecord } from '@/domain/lot/records'
import { Mall } from '@/domain/product/records'
import { NoticeType } from '@/domain/notice/records'
import { SocketMessageType } from '@/utils/socketMessages'
import { createPayment } from '../core/cashier'
import { defineControls, reject, CustomReply, defineEndpoints, requireUser } from '../core/endpoints'
import { onMessage, sendToRoom, sendToUser } from '../core/sockets'
import { users, type User } from '../core/users'
import { schedule, createState, nextId, now, formatServerTime, toFullSecond } from '../core/state'
import { formatMoney } from '../certificates'
import { findAddress } from './address'
import { getSeller } from './cart'
import { hasDeposit, holdDeposit, settleDeposits } from './deposits'
import {
  listAllProducts,
  toFen,
  products,
  findProduct,
  auctionLots,
  takeStock,
  toYuan,
  type Bid,
  type Product,
  type Lot,
} from './products'
import { detailExtensions } from './productDetails'
import { notify, scheduleReminder } from './notices'
import {
  createOrder,
  paidOrCancelledListeners,
  paymentListeners,
  OrderStatus,
  OrderType,
  calculateOnlinePayment,
} from './order'
import { createFollowUpAuction, auctionById, auctionOfLot, getAuctionPagePath } from './auctions'

/** Error codes of rejected bids. */
const DEPOSIT_REQUIRED = 901
const LOT_LIMIT_REACHED = 909
const REJECTED = 900

/** Maximum number of lots on which a user may bid at the same time. */
const MAX_LOTS_PER_BIDDER = 5

type LotProduct = Product & { lot: Lot }

const isLot = (product: Product | undefined): product is LotProduct => product?.lot !== undefined

// the app only knows the full seconds of these times
const isRunning = ({ startTime, endTime }: Lot) =>
  toFullSecond(startTime) <= now() && now() < toFullSecond(endTime)

/** Whether the user may bid: a required deposit must be paid, either for the lot or for the whole auction. */
function mayBid(userId: number | undefined, { id, lot }: LotProduct): boolean {
  const auction = auctionOfLot(id)
  if (!lot.deposit && !auction?.deposit) return true
  return hasDeposit(userId, { goodsId: id }) || (!!auction && hasDeposit(userId, { auctionId: auction.id }))
}

const toBidRecord = ({ id, userId, userName, price, time }: Bid, lot: Lot): BidRecord => ({
  id,
  userId,
  bidPrice: toYuan(price),
  bidTime: formatServerTime(time),
  bidUserName: userName,
  increaseRate: toYuan(lot.bidIncrement),
})

const toLastBid = (lot: Lot): BidRecord =>
  lot.bids.length
    ? toBidRecord(lot.bids[0], lot)
    : {
        id: 0,
        userId: null,
        bidPrice: toYuan(lot.startingPrice),
        bidTime: null,
        bidUserName: null,
        increaseRate: toYuan(lot.bidIncrement),
      }

const toBidList = (lot: Lot): BidList => ({
  count: lot.bids.length,
  records: lot.bids.map((bid) => toBidRecord(bid, lot)),
})

function toAuctionInfo(lot: Lot): AuctionInfo {
  const { startTime, endTime, startingPrice, bidIncrement, deposit } = lot
  return {
    server_time: now(),
    auction: {
      hasDeposit: deposit > 0,
      deposit: toYuan(deposit),
      increaseRate: toYuan(bidIncrement),
      startingPrice: toYuan(startingPrice),
      startTime: formatServerTime(startTime),
      endTime: formatServerTime(endTime),
    },
    bid_records: toBidList(lot),
  }
}

detailExtensions.push((product, { user }) =>
  isLot(product)
    ? { auction_info: toAuctionInfo(product.lot), isDeposit: mayBid(user?.id, product) }
    : undefined,
)

onMessage(SocketMessageType.enter, (goodsId, { send }) => {
  const product = findProduct(goodsId)
  if (!isLot(product)) return
  send({ type: SocketMessageType.newBid, data: toLastBid(product.lot) })
  send({ type: SocketMessageType.bidList, data: toBidList(product.lot) })
})

/** Lowest price of the next bid. The first bid may equal the starting price. */
const getMinimumBid = ({ bids, startingPrice, bidIncrement }: Lot) =>
  bids.length ? bids[0].price + bidIncrement : startingPrice || bidIncrement

/** A bid must equal the minimum or exceed it by a multiple of the bid increment. */
const isValidAmount = (lot: Lot, price: number) =>
  price >= getMinimumBid(lot) && (price - getMinimumBid(lot)) % lot.bidIncrement === 0

const lotPageByMall: Record<Mall, string> = {
  [Mall.main]: '/pages/auction/auction',
  [Mall.digital]: '/pages/auction/auction',
  [Mall.cultural]: '/culCreation/pages/aucsDetail/aucsDetail',
  [Mall.modern]: '/modernArt/pages/auction/auction',
}

function notifyOutbid(userId: number, { id, name, mall }: LotProduct, price: number) {
  sendToUser(userId, { type: SocketMessageType.outbid, data: { goodsId: id, currentPrice: toYuan(price) } })
  notify(userId, NoticeType.system, {
    title: '您的出价已被超过',
    message: `${name}当前价 ${formatMoney(price)}，仍可继续出价。`,
    link: `${lotPageByMall[mall]}?id=${id}`,
  })
}

function placeBid(user: User, product: LotProduct, price: number): CustomReply | undefined {
  const { id, lot } = product
  if (now() < toFullSecond(lot.startTime)) return reject(REJECTED, '拍卖尚未开始')
  if (!isRunning(lot)) return reject(REJECTED, '拍卖已结束')
  if (!mayBid(user.id, product)) return reject(DEPOSIT_REQUIRED, '请先缴纳保证金')

  const hasUserBid = ({ bids }: Lot) => bids.some(({ userId }) => userId === user.id)
  const otherProducts = listAllProducts().filter(
    (otherProduct) => isLot(otherProduct) && otherProduct !== product && isRunning(otherProduct.lot),
  )
  if (!hasUserBid(lot) && otherProducts.filter(({ lot }) => hasUserBid(lot!)).length >= MAX_LOTS_PER_BIDDER)
    return reject(LOT_LIMIT_REACHED, `最多只能对${MAX_LOTS_PER_BIDDER}个藏品出价`)

  const highestBid = lot.bids[0] as Bid | undefined
  if (highestBid?.userId === user.id) return reject(REJECTED, '你已是出价最高')
  if (!isValidAmount(lot, price)) return reject(REJECTED, '当前出价已更新，请重新出价')

  lot.bids.unshift({ id: nextId(), userId: user.id, userName: user.nickname, price, time: now() })
  sendToRoom(id, { type: SocketMessageType.newBid, data: toLastBid(lot) })
  if (highestBid) notifyOutbid(highestBid.userId, product, price)
  return undefined
}

function closeLot(product: LotProduct) {
  const winner = users.value.find(({ id }) => id === product.lot.bids[0]?.userId)
  if (winner) createWonOrder(winner, product)
  settleDeposits()
  const auction = auctionOfLot(product.id)
  for (const followUpLot of auction ? createFollowUpAuction(auction).filter(isLot) : [])
    timerCancelers.value.set(followUpLot.id, scheduleEnd(followUpLot))
}

function createWonOrder(winner: User, product: LotProduct) {
  const { id, lot, artwork, mall, variants } = product
  const { price } = lot.bids[0]
  lot.isPaid = false
  takeStock(variants[0].id, 1)
  const order = createOrder({
    userId: winner.id,
    orderType: OrderType.auction,
    tradingType: mall,
    brandName: getSeller(product).name,
    lines: [
      {
        id: nextId(),
        goodsId: id,
        productId: variants[0].id,
        name: product.name,
        imageKey: artwork.imageKey,
        specifications: variants[0].specifications,
        price,
        number: 1,
        freeShipping: true,
        brandId: artwork.brandId,
      },
    ],
    address: findAddress(winner.id, 0),
    message: '',
    couponIds: [],
    goodsPrice: price,
    discount: 0,
    orderPrice: price,
    ...calculateOnlinePayment(price),
  })
  notify(winner.id, NoticeType.system, {
    title: '恭喜您竞拍成功',
    message: `${product.name}已由您拍得，请在四十八小时内付款。`,
    link: `/ucenter/pages/ucenter/orderDetail/orderDetail?id=${order.id}`,
  })
}

paidOrCancelledListeners.push(({ orderType, status, lines: [{ goodsId }] }) => {
  if (orderType !== OrderType.auction) return
  findProduct(goodsId)!.lot!.isPaid = status !== OrderStatus.cancelled
  settleDeposits()
})
// the rest of the price of an expensive lot is paid after the order's first payment
paymentListeners.push(settleDeposits)

/** Functions that cancel the scheduled end of a lot, by product id. */
const timerCancelers = createState(
  () =>
    new Map(
      // skip lots of ended auctions, because the demo data already contains their results
      [...products.value, ...auctionLots.value.filter(({ lot }) => lot!.endTime > now())]
        .filter(isLot)
        .map((product) => [product.id, scheduleEnd(product)]),
    ),
)

function scheduleEnd(product: LotProduct) {
  return schedule(product.lot.endTime, () => closeLot(product))
}

defineEndpoints({
  'auction/handsUp/:id/:amount': requireUser(({ pathParams: [id, amount], user }) => {
    const product = findProduct(id)
    return isLot(product) ? placeBid(user, product, toFen(Number(amount))) : reject(REJECTED, '拍品不存在')
  }),
  'auction/hasAuctionRight/:id': requireUser(({ pathParams: [id], user }) => {
    const product = findProduct(id)
    if (!isLot(product) || !mayBid(user.id, product)) return reject(DEPOSIT_REQUIRED, '未缴纳保证金')
  }),
  'auction/hasTakeRight/:id': requireUser(({ pathParams: [id], user }) => {
    if (!hasDeposit(user.id, { auctionId: Number(id) })) return reject(DEPOSIT_REQUIRED, '未缴纳保证金')
  }),
  'auction/prepayDeposit': requireUser(({ input, user }) => {
    const product = findProduct(input.goodsId)
    const auction = auctionById(input.takeId)
    const [target, name, amount] = isLot(product)
      ? [{ goodsId: product.id }, product.name, product.lot.deposit]
      : [{ auctionId: auction?.id }, auction?.name, auction?.deposit]
    if (!amount || !name) return reject(REJECTED, '无需缴纳保证金')
    if (hasDeposit(user.id, target)) return reject(REJECTED, '已缴纳保证金')
    return createPayment(input, `保证金 · ${name}`, toYuan(amount).toFixed(2), () => {
      if (hasDeposit(user.id, target)) return false
      holdDeposit({ userId: user.id, ...target, amount })
      const [startTime, title, link] = isLot(product)
        ? [product.lot.startTime, '您参拍的拍品即将开拍', `${lotPageByMall[product.mall]}?id=${product.id}`]
        : [auction!.startTime, '您参拍的拍场即将开始', getAuctionPagePath(auction!)]
      scheduleReminder(startTime, user.id, { title, message: name, link })
    })
  }),
})

const requireLot = (id: unknown): LotProduct => {
  const product = findProduct(id)
  if (!isLot(product)) throw new Error(`unknown lot ${id}`)
  return product
}

function rescheduleEnd(product: LotProduct) {
  timerCancelers.value.get(product.id)?.()
  timerCancelers.value.set(product.id, scheduleEnd(product))
}

defineControls({
  /**
   * Changes a lot. Parameters: `{ id, startsIn, endsIn, deposit, bids }`. The times are in milliseconds from now, the
   * deposit is in yuan, and `bids` is the number of bids to add.
   */
  updateLot({ id, startsIn, endsIn, deposit, bids = 0 }) {
    const product = requireLot(id)
    const { lot } = product
    if (startsIn !== undefined) lot.startTime = now() + Number(startsIn)
    if (endsIn !== undefined) lot.endTime = now() + Number(endsIn)
    if (deposit !== undefined) lot.deposit = toFen(Number(deposit))
    for (let bidsLeft = Number(bids); bidsLeft; bidsLeft--)
      lot.bids.unshift({
        id: nextId(),
        userId: 900,
        userName: '松下问',
        price: getMinimumBid(lot),
        time: now(),
      })
    rescheduleEnd(product)
  },
  /**
   * Changes the times of an auction and its lots. Parameters: `{ id, startsIn, endsIn }`. The times are in milliseconds
   * from now.
   */
  updateAuction({ id, startsIn, endsIn }) {
    const auction = auctionById(id)
    if (!auction) throw new Error(`unknown auction ${id}`)
    if (startsIn !== undefined) auction.startTime = now() + Number(startsIn)
    if (endsIn !== undefined) auction.endTime = now() + Number(endsIn)
    const { startTime, endTime } = auction
    for (const product of auction.goodsIds.map(findProduct).filter(isLot)) {
      Object.assign(product.lot, { startTime, endTime })
      rescheduleEnd(product)
    }
  },
  /** Places the lowest possible bid of a user. Parameters: `{ id, mobile }`. */
  placeBid({ id, mobile }) {
    const product = requireLot(id)
    const user = users.value.find((user) => user.mobile === mobile)
    return user && placeBid(user, product, getMinimumBid(product.lot))?.body
  },
})
