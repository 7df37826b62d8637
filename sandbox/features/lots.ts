import type { AuctionInfo, BidList, BidRecord } from '@/domain/lot/records'
import { Mall } from '@/domain/product/records'
import { NoticeType } from '@/domain/notice/records'
import { SocketMessageType } from '@/utils/socketMessages'
import { createPayment } from '../core/cashier'
import { defineControls, reject, CustomReply, defineEndpoints, requireUser } from '../core/endpoints'
import { onMessage, sendToRoom, sendToUser } from '../core/sockets'
import { users, type User } from '../core/users'
import { schedule, createState, nextId, now, formatServerTime } from '../core/state'
import { addressOf } from './address'
import { sellerOf } from './cart'
import { heldFor, holdDeposit, settleDeposits } from './deposits'
import {
  allProducts,
  fen,
  products,
  findProduct,
  sceneLots,
  takeStock,
  yuan,
  type Bid,
  type Product,
  type Lot,
} from './products'
import { detailParts } from './productDetails'
import { notify } from './notices'
import { openOrder, orderEnds, OrderStatus, OrderType, paidOnline } from './order'
import { announceNext, auctionById, auctionOfLot } from './auctions'

const NO_DEPOSIT = 901
const TOO_MANY = 909
const REFUSED = 900

/** On so many lots a user may bid at a time. */
const MOST_LOTS = 5

type AuctionGoods = Product & { lot: Lot }

const isLot = (one: Product | undefined): one is AuctionGoods => one?.lot !== undefined

const isRunning = ({ startTime, endTime }: Lot) => startTime <= now() && now() < endTime

/** Either deposit will do, where one is asked for. */
function mayBid(userId: number | undefined, { id, lot }: AuctionGoods): boolean {
  const scene = auctionOfLot(id)
  if (!lot.deposit && !scene?.deposit) return true
  return heldFor(userId, { goodsId: id }) || (!!scene && heldFor(userId, { sceneId: scene.id }))
}

const bidRow = ({ id, userId, userName, price, time }: Bid, lot: Lot): BidRecord => ({
  id,
  userId,
  bidPrice: yuan(price),
  bidTime: formatServerTime(time),
  bidUserName: userName,
  increaseRate: yuan(lot.increaseRate),
})

const lastBid = (lot: Lot): BidRecord =>
  lot.bids.length
    ? bidRow(lot.bids[0], lot)
    : {
        id: 0,
        userId: null,
        bidPrice: yuan(lot.startingPrice),
        bidTime: null,
        bidUserName: null,
        increaseRate: yuan(lot.increaseRate),
      }

const bidList = (lot: Lot): BidList => ({
  count: lot.bids.length,
  records: lot.bids.map((bid) => bidRow(bid, lot)),
})

function auctionInfo(lot: Lot): AuctionInfo {
  const { startTime, endTime, startingPrice, increaseRate, deposit } = lot
  return {
    server_time: now(),
    auction: {
      hasDeposit: deposit > 0,
      deposit: yuan(deposit),
      increaseRate: yuan(increaseRate),
      startingPrice: yuan(startingPrice),
      startTime: formatServerTime(startTime),
      endTime: formatServerTime(endTime),
    },
    bid_records: bidList(lot),
  }
}

detailParts.push((one, { user }) =>
  isLot(one) ? { auction_info: auctionInfo(one.lot), isDeposit: mayBid(user?.id, one) } : undefined,
)

onMessage(SocketMessageType.enter, (goodsId, { send }) => {
  const one = findProduct(goodsId)
  if (!isLot(one)) return
  send({ type: SocketMessageType.newBid, data: lastBid(one.lot) })
  send({ type: SocketMessageType.bidList, data: bidList(one.lot) })
})

/** The first bid may be the starting price. */
const leastBid = ({ bids, startingPrice, increaseRate }: Lot) =>
  bids.length ? bids[0].price + increaseRate : startingPrice || increaseRate

/** Each raise is a whole number of increments. */
const isBidEnough = (lot: Lot, price: number) =>
  price >= leastBid(lot) && (price - leastBid(lot)) % lot.increaseRate === 0

const lotPages: Record<Mall, string> = {
  [Mall.main]: '/pages/auction/auction',
  [Mall.digital]: '/pages/auction/auction',
  [Mall.cultural]: '/culCreation/pages/aucsDetail/aucsDetail',
  [Mall.modern]: '/modernArt/pages/auction/auction',
}

function tellOutbid(userId: number, { id, name, mall }: AuctionGoods, price: number) {
  sendToUser(userId, { type: SocketMessageType.outbid, data: { goodsId: id, currentPrice: yuan(price) } })
  notify(userId, NoticeType.system, {
    title: '您的出价已被超过',
    message: `${name}当前价 ￥${yuan(price).toLocaleString('zh-CN')}，仍可继续出价。`,
    link: `${lotPages[mall]}?id=${id}`,
  })
}

/** Takes a bid, or says why not. */
function handsUp(user: User, one: AuctionGoods, price: number): CustomReply | undefined {
  const { id, lot } = one
  if (now() < lot.startTime) return reject(REFUSED, '拍卖尚未开始')
  if (!isRunning(lot)) return reject(REFUSED, '拍卖已结束')
  if (!mayBid(user.id, one)) return reject(NO_DEPOSIT, '请先缴纳保证金')

  const isBidder = ({ bids }: Lot) => bids.some(({ userId }) => userId === user.id)
  const others = allProducts().filter((other) => isLot(other) && other !== one && isRunning(other.lot))
  if (!isBidder(lot) && others.filter(({ lot }) => isBidder(lot!)).length >= MOST_LOTS)
    return reject(TOO_MANY, `最多只能对${MOST_LOTS}个藏品出价`)

  const top = lot.bids[0] as Bid | undefined
  if (top?.userId === user.id) return reject(REFUSED, '你已是出价最高')
  if (!isBidEnough(lot, price)) return reject(REFUSED, '当前出价已更新，请重新出价')

  lot.bids.unshift({ id: nextId(), userId: user.id, userName: user.nickname, price, time: now() })
  sendToRoom(id, { type: SocketMessageType.newBid, data: lastBid(lot) })
  if (top) tellOutbid(top.userId, one, price)
  return undefined
}

function close(one: AuctionGoods) {
  const winner = users.value.find(({ id }) => id === one.lot.bids[0]?.userId)
  if (winner) openWonOrder(winner, one)
  settleDeposits()
  const scene = auctionOfLot(one.id)
  for (const lot of scene ? announceNext(scene).filter(isLot) : []) ends.value.set(lot.id, planEnd(lot))
}

function openWonOrder(winner: User, one: AuctionGoods) {
  const { id, lot, work, mall, products } = one
  const { price } = lot.bids[0]
  lot.paid = false
  takeStock(products[0].id, 1)
  const order = openOrder({
    userId: winner.id,
    orderType: OrderType.auction,
    tradingType: mall,
    brandName: sellerOf(one)?.name ?? '',
    goods: [
      {
        id: nextId(),
        goodsId: id,
        productId: products[0].id,
        name: one.name,
        art: work.art,
        specifications: products[0].specifications,
        price,
        number: 1,
        freeShipping: true,
        brandId: sellerOf(one)?.id ?? 0,
      },
    ],
    address: addressOf(winner.id, 0),
    message: '',
    couponIds: [],
    goodsPrice: price,
    discountPrice: 0,
    orderPrice: price,
    ...paidOnline(price),
  })
  notify(winner.id, NoticeType.system, {
    title: '恭喜您竞拍成功',
    message: `${one.name}已由您拍得，请在四十八小时内付款。`,
    link: `/ucenter/pages/ucenter/orderDetail/orderDetail?id=${order.id}`,
  })
}

orderEnds.push(({ orderType, status, goods: [{ goodsId }] }) => {
  if (orderType !== OrderType.auction) return
  findProduct(goodsId)!.lot!.paid = status !== OrderStatus.cancelled
  settleDeposits()
})

/** What takes the planned end of each lot back, by goods id. */
const ends = createState(
  () =>
    new Map(
      // the ended scenes were settled long ago
      [...products.value, ...sceneLots.value.filter(({ lot }) => lot!.endTime > now())]
        .filter(isLot)
        .map((one) => [one.id, planEnd(one)]),
    ),
)

function planEnd(one: AuctionGoods) {
  return schedule(one.lot.endTime, () => close(one))
}

defineEndpoints({
  'auction/handsUp/:id/:amount': requireUser(({ values: [id, amount], user }) => {
    const one = findProduct(id)
    return isLot(one) ? handsUp(user, one, fen(Number(amount))) : reject(REFUSED, '拍品不存在')
  }),
  'auction/hasAuctionRight/:id': requireUser(({ values: [id], user }) => {
    const one = findProduct(id)
    if (!isLot(one) || !mayBid(user.id, one)) return reject(NO_DEPOSIT, '未缴纳保证金')
  }),
  'auction/hasTakeRight/:id': requireUser(({ values: [id], user }) => {
    if (!heldFor(user.id, { sceneId: Number(id) })) return reject(NO_DEPOSIT, '未缴纳保证金')
  }),
  'auction/prepayDeposit': requireUser(({ input, user }) => {
    const one = findProduct(input.goodsId)
    const scene = auctionById(input.takeId)
    const [place, name, amount] = isLot(one)
      ? [{ goodsId: one.id }, one.name, one.lot.deposit]
      : [{ sceneId: scene?.id }, scene?.name, scene?.deposit]
    if (!amount || !name) return reject(REFUSED, '无需缴纳保证金')
    if (heldFor(user.id, place)) return reject(REFUSED, '已缴纳保证金')
    return createPayment(input, `保证金 · ${name}`, yuan(amount).toFixed(2), () => {
      if (heldFor(user.id, place)) return false
      holdDeposit({ userId: user.id, ...place, amount })
    })
  }),
})

const lotWith = (id: unknown): AuctionGoods => {
  const one = findProduct(id)
  if (!isLot(one)) throw new Error(`no lot ${id}`)
  return one
}

function planAnew(one: AuctionGoods) {
  ends.value.get(one.id)?.()
  ends.value.set(one.id, planEnd(one))
}

defineControls({
  /** Puts a lot into another state: {id, startsIn, endsIn} in ms from now, {deposit} in yuan, {bids} so many more. */
  lot({ id, startsIn, endsIn, deposit, bids = 0 }) {
    const one = lotWith(id)
    const { lot } = one
    if (startsIn !== undefined) lot.startTime = now() + Number(startsIn)
    if (endsIn !== undefined) lot.endTime = now() + Number(endsIn)
    if (deposit !== undefined) lot.deposit = fen(Number(deposit))
    for (let left = Number(bids); left; left--)
      lot.bids.unshift({ id: nextId(), userId: 900, userName: '松下问', price: leastBid(lot), time: now() })
    planAnew(one)
  },
  /** Puts a scene and all its lots on another schedule: {id, startsIn, endsIn} in ms from now. */
  scene({ id, startsIn, endsIn }) {
    const scene = auctionById(id)
    if (!scene) throw new Error(`no scene ${id}`)
    if (startsIn !== undefined) scene.startTime = now() + Number(startsIn)
    if (endsIn !== undefined) scene.endTime = now() + Number(endsIn)
    const { startTime, endTime } = scene
    for (const one of scene.goodsIds.map(findProduct).filter(isLot)) {
      Object.assign(one.lot, { startTime, endTime })
      planAnew(one)
    }
  },
  /** The next bid of a user: {id, mobile}. */
  bid({ id, mobile }) {
    const one = lotWith(id)
    const user = users.value.find((user) => user.mobile === mobile)
    return user && handsUp(user, one, leastBid(one.lot))?.body
  },
})
