import { BalanceType } from '@/domain/card/balance'
import { NoticeType } from '@/domain/notice/records'
import { splitSalePrice } from '@/domain/series/fees'
import type {
  Consignment as ConsignmentRow,
  MarketConsignment,
  SoldConsignment,
} from '@/domain/series/records'
import {
  REJECTED,
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type SignedInRequest,
} from '../core/endpoints'
import { getAvatarUrl, findUserById } from '../core/users'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { formatMoney } from '../certificates'
import { toFen, toYuan } from './products'
import { notify } from './notices'
import { paySeller } from './resaleBalance'
import {
  findCopyById,
  getCoverUrl,
  transferCopy,
  findPerson,
  toCreators,
  toWorkRow,
  type Copy,
} from './seriesLedger'
import { createPurchase } from './seriesOrders'

/** An offer of a user to sell a copy of a digital artwork. */
export interface Consignment {
  id: number
  copy: Copy
  sellerId: number
  /** In fen. */
  price: number
  /** Time of the sale. Until the copy is sold, the time at which it was put on sale. */
  time: number
  isForSale: boolean
  /** Missing until the copy is sold. */
  buyerId?: number
}

/** Newest first. */
export const consignments = createState((): Consignment[] => [])

/** Fee in fen that the buyer pays for recording the transfer on the blockchain. */
const TRANSFER_FEE = toFen(1)

export function createConsignment(copy: Copy, price: number, time = now()): Consignment {
  const consignment = { id: nextId(), copy, sellerId: copy.ownerId, price, time, isForSale: true }
  consignments.value.unshift(consignment)
  copy.state = 'onSale'
  return consignment
}

export function completeSale(consignment: Consignment, buyerId: number, time = now()) {
  Object.assign(consignment, { isForSale: false, buyerId, time })
  transferCopy(consignment.copy, buyerId, '购买', consignment.price, time)
}

/** Converts a price in yuan to fen. Returns undefined unless it is positive and has at most two decimals. */
function parsePrice(yuan: unknown): number | undefined {
  const price = toFen(Number(yuan))
  return /^\d+(\.\d{1,2})?$/.test(String(yuan)) && price > 0 ? price : undefined
}

const toConsignmentRow = (
  { id, copy, price, isForSale, time }: Consignment,
  origin: string,
): ConsignmentRow => ({
  id,
  userWorksId: copy.id,
  name: copy.work.name,
  type: copy.work.type,
  pic: toWorkRow(copy.work, origin).works,
  seriesPic: getCoverUrl(copy.work.series, origin),
  price: toYuan(price),
  onSell: isForSale,
  createTime: formatServerTime(time),
})

/** Creates the endpoint that lists what the user has sold (`sellerId`) or bought (`buyerId`). */
const createTradeList = (roleField: 'sellerId' | 'buyerId') =>
  requireUser(({ user, origin }: SignedInRequest): SoldConsignment[] =>
    consignments.value
      .filter((consignment) => consignment.buyerId && consignment[roleField] === user.id)
      .map((consignment) => {
        const [seller, buyer] = [findPerson(consignment.sellerId), findPerson(consignment.buyerId!)]
        return {
          ...toConsignmentRow(consignment, origin),
          // buyers get the id of the copy, with which the app opens the page of the copy
          id: roleField === 'buyerId' ? consignment.copy.id : consignment.id,
          seller: seller.nickname,
          buyer: buyer.nickname,
          sellerPic: getAvatarUrl(roleField === 'buyerId' ? seller : buyer, origin),
        }
      }),
  )

defineEndpoints({
  'series/works/sell': ({ input, origin }): MarketConsignment[] => {
    const sortField = input.sort === 'price' ? 'price' : 'time'
    const direction = input.order === 'asc' ? 1 : -1
    return consignments.value
      .filter(({ isForSale }) => isForSale)
      .sort((a, b) => direction * (a[sortField] - b[sortField]))
      .map(({ id, copy, sellerId, price }) => ({
        id,
        userWorksId: copy.id,
        userId: sellerId,
        name: copy.work.name,
        starName: toCreators(copy.work, origin)[0].name,
        seriesPic: getCoverUrl(copy.work.series, origin),
        price: toYuan(price),
      }))
  },
  'series/works/sell/:copy/:price': requireUser(({ pathParams: [copyId, yuan], user }) => {
    const copy = findCopyById(copyId)
    const price = parsePrice(yuan)
    if (copy?.ownerId !== user.id) return reject(REJECTED, '您未持有该作品')
    if (copy.state === 'giving') return reject(REJECTED, '该作品正在转赠中')
    if (copy.state === 'onSale') return reject(REJECTED, '该作品已在出售')
    if (!price) return reject(REJECTED, '请输入正确的价格')
    return createConsignment(copy, price).id
  }),
  'series/works/sell/update': requireUser(({ input, user }) => {
    const consignment = consignments.value.find(({ id }) => id === Number(input.id))
    const price = parsePrice(input.price)
    if (consignment?.sellerId !== user.id) return reject(REJECTED, '寄售不存在')
    if (consignment.buyerId) return reject(REJECTED, '该作品已售出')
    if (!consignment.isForSale) return reject(REJECTED, '该作品已下架')
    if (!input.onSell) {
      consignment.copy.state = 'kept'
      consignment.isForSale = false
      return undefined
    }
    if (!price) return reject(REJECTED, '请输入正确的价格')
    consignment.price = price
  }),
  'series/on/sell': requireUser(({ user, origin }) =>
    consignments.value
      .filter(({ sellerId, isForSale }) => isForSale && sellerId === user.id)
      .map((consignment) => toConsignmentRow(consignment, origin)),
  ),
  'series/sold': createTradeList('sellerId'),
  'series/got': createTradeList('buyerId'),
  'series/buy/personal/:id': requireUser(({ pathParams: [id], user }) => {
    const consignment = consignments.value.find((otherConsignment) => otherConsignment.id === Number(id))
    if (!consignment?.isForSale) return reject(REJECTED, '该作品已售出或下架')
    if (consignment.sellerId === user.id) return reject(REJECTED, '不能购买自己的作品')
    const { copy, price } = consignment
    return createPurchase({
      userId: user.id,
      title: `《${copy.work.name}》#${copy.id}`,
      series: copy.work.series,
      number: 1,
      amount: price + TRANSFER_FEE,
      // if the seller changes the price, the buyer needs a new order
      isAvailable: () => consignment.isForSale && consignment.price === price,
      deliver() {
        completeSale(consignment, user.id)
        if (!findUserById(consignment.sellerId)) return
        const { sellerShare: income } = splitSalePrice(toYuan(price), copy.work.series.royalty)
        paySeller(consignment.sellerId, BalanceType.collectible, toFen(income))
        notify(consignment.sellerId, NoticeType.system, {
          title: '您寄售的作品已售出',
          message: `《${copy.work.name}》#${copy.id} 以 ${formatMoney(price)} 售出，实收 ${formatMoney(toFen(income))}。`,
          link: '/seriesNft/pages/saleWorks/saleWorks?active=1',
        })
      },
    })
  }),
})

defineControls({
  /** Sells a copy to the second demo user. `id` is the id of the consignment. */
  buyConsignment: ({ id }) =>
    completeSale(
      consignments.value.find((consignment) => consignment.id === Number(id))!,
      2,
    ),
})
