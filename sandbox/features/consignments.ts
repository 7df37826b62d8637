import { BalanceType } from '@/domain/card/balance'
import { NoticeType } from '@/domain/notice/records'
import { sharesOf } from '@/domain/series/fees'
import type { Consignment as ConsignmentRow, MarketRow, Trade } from '@/domain/series/records'
import { defineControls, reject, defineEndpoints, requireUser, type SignedInCall } from '../core/endpoints'
import { avatarOf, userById } from '../core/users'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { fen, yuan } from './products'
import { notify } from './notices'
import { paySeller } from './resaleBalance'
import { copyById, coverOf, handOver, personOf, starsOf, workRow, type Copy } from './seriesLedger'
import { openPurchase } from './seriesOrders'

export interface Consignment {
  id: number
  copy: Copy
  sellerId: number
  /** Fen. */
  price: number
  time: number
  isOpen: boolean
  /** Once it is sold. */
  buyerId?: number
}

/** Newest first. */
export const consignments = createState((): Consignment[] => [])

const REFUSED = 700
/** What the chain takes for each transfer. */
const GAS = fen(1)

export function consign(copy: Copy, price: number, time = now()): Consignment {
  const one = { id: nextId(), copy, sellerId: copy.ownerId, price, time, isOpen: true }
  consignments.value.unshift(one)
  copy.state = 'onSale'
  return one
}

export function sell(one: Consignment, buyerId: number, time = now()) {
  Object.assign(one, { isOpen: false, buyerId, time })
  handOver(one.copy, buyerId, '购买', one.price, time)
}

/** A price that is paid: yuan and cents, above nothing. */
function priced(text: unknown): number | undefined {
  const price = fen(Number(text))
  return /^\d+(\.\d{1,2})?$/.test(String(text)) && price > 0 ? price : undefined
}

const rowOf = ({ id, copy, price, isOpen, time }: Consignment, origin: string): ConsignmentRow => ({
  id,
  userWorksId: copy.id,
  name: copy.work.name,
  type: copy.work.type,
  pic: workRow(copy.work, origin).works,
  seriesPic: coverOf(copy.work.series, origin),
  price: yuan(price),
  onSell: isOpen,
  createTime: formatServerTime(time),
})

/** Both sides see the same sales, each with the other's picture. */
const tradesOf = (side: 'sellerId' | 'buyerId') =>
  requireUser(({ user, origin }: SignedInCall): Trade[] =>
    consignments.value
      .filter((one) => one.buyerId && one[side] === user.id)
      .map((one) => {
        const [seller, buyer] = [personOf(one.sellerId), personOf(one.buyerId!)]
        return {
          ...rowOf(one, origin),
          // who bought it finds the copy itself under this id
          id: side === 'buyerId' ? one.copy.id : one.id,
          seller: seller.nickname,
          buyer: buyer.nickname,
          sellerPic: avatarOf(side === 'buyerId' ? seller : buyer, origin),
        }
      }),
  )

defineEndpoints({
  'series/works/sell': ({ input, origin }): MarketRow[] => {
    const by = input.sort === 'price' ? 'price' : 'time'
    const sign = input.order === 'asc' ? 1 : -1
    return consignments.value
      .filter(({ isOpen }) => isOpen)
      .sort((one, other) => sign * (one[by] - other[by]))
      .map(({ id, copy, sellerId, price }) => ({
        id,
        userWorksId: copy.id,
        userId: sellerId,
        name: copy.work.name,
        starName: starsOf(copy.work, origin)[0].name,
        seriesPic: coverOf(copy.work.series, origin),
        price: yuan(price),
      }))
  },
  'series/works/sell/:copy/:price': requireUser(({ values: [copyId, text], user }) => {
    const copy = copyById(copyId)
    const price = priced(text)
    if (copy?.ownerId !== user.id) return reject(REFUSED, '您未持有该作品')
    if (copy.state === 'giving') return reject(REFUSED, '该作品正在转赠中')
    if (copy.state === 'onSale') return reject(REFUSED, '该作品已在出售')
    if (!price) return reject(REFUSED, '请输入正确的价格')
    return consign(copy, price).id
  }),
  'series/works/sell/update': requireUser(({ input, user }) => {
    const one = consignments.value.find(({ id }) => id === Number(input.id))
    const price = priced(input.price)
    if (one?.sellerId !== user.id) return reject(REFUSED, '寄售不存在')
    if (one.buyerId) return reject(REFUSED, '该作品已售出')
    if (!one.isOpen) return reject(REFUSED, '该作品已下架')
    if (!input.onSell) {
      one.copy.state = 'kept'
      one.isOpen = false
      return undefined
    }
    if (!price) return reject(REFUSED, '请输入正确的价格')
    one.price = price
  }),
  'series/on/sell': requireUser(({ user, origin }) =>
    consignments.value
      .filter(({ sellerId, isOpen }) => isOpen && sellerId === user.id)
      .map((one) => rowOf(one, origin)),
  ),
  'series/sold': tradesOf('sellerId'),
  'series/got': tradesOf('buyerId'),
  'series/buy/personal/:id': requireUser(({ values: [id], user }) => {
    const one = consignments.value.find((other) => other.id === Number(id))
    if (!one?.isOpen) return reject(REFUSED, '该作品已售出或下架')
    if (one.sellerId === user.id) return reject(REFUSED, '不能购买自己的作品')
    const { copy, price } = one
    return openPurchase({
      userId: user.id,
      title: `《${copy.work.name}》#${copy.id}`,
      series: copy.work.series,
      number: 1,
      amount: price + GAS,
      // a new price needs a new order
      isOpen: () => one.isOpen && one.price === price,
      deliver() {
        sell(one, user.id)
        if (!userById(one.sellerId)) return
        const { seller: income } = sharesOf(yuan(price), copy.work.series.royalty)
        paySeller(one.sellerId, BalanceType.collectible, fen(income))
        notify(one.sellerId, NoticeType.system, {
          title: '您寄售的作品已售出',
          message: `《${copy.work.name}》#${copy.id} 以 ￥${yuan(price)} 售出，实收 ￥${income}。`,
          link: '/seriesNft/pages/saleWorks/saleWorks?active=1',
        })
      },
    })
  }),
})

defineControls({
  /** Another collector buys a work that a user has consigned: {id}. */
  buyWork: ({ id }) =>
    sell(
      consignments.value.find((one) => one.id === Number(id))!,
      2,
    ),
})
