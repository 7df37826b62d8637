import { createHash } from 'node:crypto'
import { RefundStatus } from '@/domain/afterSale/records'
import type {
  ChainArtInfo,
  ChainContent,
  ChainExchangeRow,
  ChainTrustInfo,
  CustodyPlace,
} from '@/domain/chain/records'
import { SaleType } from '@/domain/product/records'
import { TakeMethod } from '@/domain/order/records'
import { artists, brands } from '../catalogue'
import { pageCode } from '../qrCodes'
import { defineEndpoints } from '../core/endpoints'
import { userById } from '../core/users'
import { DAY, HOUR, MINUTE, now, formatServerTime } from '../core/state'
import { moneyText, paperUrl, writePapers, type Paper } from '../certificates'
import { artUrl, fen, findProduct, products, isSold, type Product } from './products'
import { orders, OrderStatus, OrderType, type Order } from './order'

const digest = (text: string) => createHash('sha1').update(text).digest('hex')

/** Something that happened to a piece, as the chain tells it. */
interface Deed {
  time: number
  event: string
  holder: string
  /** As a text: yuan, or points. */
  price?: string
}

/** Buyers are nobody's business. */
const masked = (name: string) => `${name[0]}**${name.at(-1)}`

const collectors = ['澄怀斋', '半亩塘', '秋水山馆', '石上泉', '蓝田暖玉', '松下问']
const one = <Item>(items: Item[], id: number) => items[id % items.length]

const priceText = ({ saleType }: Product, price: number) =>
  saleType === SaleType.points ? `${price.toLocaleString('en')} 积分` : moneyText(price)

const handedOver: number[] = [OrderStatus.paid, OrderStatus.shipped, OrderStatus.received]
/** Orders that have made somebody the owner. */
const salesOf = ({ id }: Product): Order[] =>
  orders.value.filter(
    ({ goods, status, refund }) =>
      handedOver.includes(status) &&
      refund?.status !== RefundStatus.refunded &&
      goods.some(({ goodsId }) => goodsId === id),
  )

/** Somebody has ordered it here, whatever became of that. */
const isOrdered = ({ id }: Product) =>
  orders.value.some(({ goods }) => goods.some(({ goodsId }) => goodsId === id))

/** What has made the piece somebody's: nothing while it is only ordered. */
function lastSales(piece: Product): Deed[] {
  const sales = salesOf(piece).map((order): Deed => {
    const { price } = order.goods.find(({ goodsId }) => goodsId === piece.id)!
    return {
      time: order.payTime!,
      event: order.orderType === OrderType.auction ? '拍卖成交' : '平台成交',
      holder: masked(userById(order.userId)!.nickname),
      price: priceText(piece, price),
    }
  })
  if (sales.length || !isSold(piece)) return sales
  const { lot, id, price, addTime } = piece
  if (!lot) {
    if (isOrdered(piece)) return []
    const time = addTime + 5 * HOUR + (id % 50) * MINUTE
    return [{ time, event: '平台成交', holder: masked(one(collectors, id)), price: priceText(piece, price) }]
  }
  // who has won has two days to pay, and owns nothing until then
  if (!lot.paid) return []
  const [{ userName, price: bid }] = lot.bids
  const time = lot.endTime + 20 * MINUTE
  if (time > now()) return []
  return [{ time, event: '拍卖成交', holder: masked(userName), price: priceText(piece, bid) }]
}

/** A piece has been with the platform for so long when it is offered; all sales are later. */
const CONSIGNED = 60 * DAY

/** All that happened to a piece, the newest first. */
export function historyOf(piece: Product): Deed[] {
  const { work, id, addTime } = piece
  const maker = artists.find((artist) => artist.id === work.artist)
  const house = brands.find((brand) => brand.id === work.brand)!
  const sold = lastSales(piece).sort((a, b) => b.time - a.time)
  const given = addTime - CONSIGNED
  const registered = given - (30 + (id % 90)) * DAY + (id % 7) * HOUR + (id % 53) * MINUTE
  return [
    ...sold,
    { time: given, event: '委托平台销售', holder: house.name },
    maker
      ? { time: registered, event: '作者登记', holder: maker.name }
      : { time: registered, event: '旧藏登记', holder: one(collectors, id + 1) },
  ]
}

const holderText = (name: string) => `${name} · ${digest(name).slice(0, 8)}`

export const onChain = (id: unknown) => {
  const piece = findProduct(id)
  return piece?.goodsSn ? piece : undefined
}

const artBid = ({ id }: Product) => `0x${digest(String(id))}`

/** The platform keeps what nobody has bought yet, and what its buyer has left there. */
function custodyOf(piece: Product): CustodyPlace | undefined {
  const [last] = salesOf(piece)
  const isElsewhere = last
    ? last.takeMethod !== TakeMethod.custody
    : lastSales(piece).length > 0 || piece.id % 4 === 0
  if (isElsewhere) return undefined
  const shelf = `${'ABCD'[piece.id % 4]} 区 ${(piece.id % 36) + 1} 号柜`
  return { addr: `上海恒温恒湿藏品库 ${shelf}`, whImg: piece.id % 5 ? `locker-${piece.work.art}` : null }
}

/** One of the chain's computers writes times in its own way. */
const timeOf = (time: number, place: number) =>
  place % 2 ? `${formatServerTime(time).replace(' ', 'T')}.000+08:00` : `${formatServerTime(time)}.0`

function exchangeRow({ time, event, holder, price }: Deed, place: number): ChainExchangeRow {
  const content: ChainContent = {
    time: timeOf(time, place),
    content: [
      `事项：${event}`,
      ...(price ? [`成交价：${price}`] : []),
      `藏品持有人BID：${holderText(holder)}`,
    ],
  }
  return {
    bid: price ? `0x${digest(`${event}${time}${holder}`)}` : '',
    createTime: formatServerTime(time),
    chainContent: JSON.stringify(content),
  }
}

defineEndpoints({
  'chain/art/info/:id'({ values: [id], origin }): ChainArtInfo | null {
    const piece = onChain(id)
    if (!piece) return null
    const paper = (kind: string) => paperUrl(origin, kind, piece.id)
    const registered = historyOf(piece).at(-1)!.time
    return {
      artworkDetailsVo: {
        artBid: artBid(piece),
        blockTime: formatServerTime(registered),
        subjectsId: `VLM-${piece.id}`,
      },
      traceability_cert: {
        Other: { jdzs: [{ src: paper('appraisal') }], pgzs: [{ src: paper('valuation') }] },
        Ownership: {
          owner_proof: [{ src: paper('identity') }],
          proof: piece.id % 3 ? [{ src: paper('holding') }] : null,
        },
        Truth: { other_cert: piece.id % 2 ? [{ src: artUrl(origin, piece.work.views[0]) }] : [] },
        ConfirmPrice: {},
      },
      certificateInfo: `<p><img src="${paper('chain')}" alt=""></p>`,
      book: paper('statement'),
    }
  },
  'chain/trust/:id'({ values: [id], origin }): ChainTrustInfo | null {
    const piece = onChain(id)
    if (!piece) return null
    const place = custodyOf(piece)
    if (!place) return { continueSave: false, addr: '此藏品由持有人自行保管，未委托平台托管。' }
    const { addr, whImg } = place
    return {
      continueSave: true,
      addr: { data: { data: [{ addr, whImg: whImg && artUrl(origin, whImg) }] } },
    }
  },
  'chain/exchange/:id': ({ values: [id] }): ChainExchangeRow[] | null => {
    const piece = onChain(id)
    return piece ? historyOf(piece).map(exchangeRow) : null
  },
})

const day = (time: number) => formatServerTime(time).slice(0, 10)

/** A paper about a piece on the chain. */
const about =
  (title: string, rows: (piece: Product, history: Deed[]) => Paper['rows'], more: Partial<Paper> = {}) =>
  (id: number): Paper | undefined => {
    const piece = onChain(id)
    if (!piece) return undefined
    const named: Paper['rows'] = [
      ['藏品名称', piece.name],
      ['藏品编号', String(piece.id)],
    ]
    return { title, rows: [...named, ...rows(piece, historyOf(piece))], art: piece.work.art, ...more }
  }

const chainPaper = about('链上溯源证书', (piece, history) => [
  ['持有人', holderText(history[0].holder)],
  ['上链时间', formatServerTime(history.at(-1)!.time)],
  ['上链记录', `共 ${history.length} 条`],
  ['BID', artBid(piece)],
])

writePapers({
  appraisal: about('鉴定证书', ({ work }, history) => [
    ['年代', work.year],
    ['材质', work.material],
    ['尺寸', work.size],
    ['鉴定结论', work.artist ? '与作者登记一致，系作者本人作品' : `符合${work.year}时期工艺与材料特征`],
    ['鉴定日期', day(history.at(-1)!.time - 3 * DAY)],
  ]),
  valuation: about('评估证书', (piece, history) => [
    ['评估方法', '市场比较法，按品相系数调整'],
    ['评估价值', moneyText(fen(piece.work.price))],
    ['评估日期', day(history.at(-1)!.time - 2 * DAY)],
  ]),
  identity: about('持有人身份证明', (_, history) => [
    ['持有人', holderText(history[0].holder)],
    ['核验方式', '实名认证'],
    ['核验结果', '一致'],
    ['核验日期', day(history[0].time)],
  ]),
  holding: about('持有藏品证明', (_, [last]) => [
    ['持有人', holderText(last.holder)],
    ['取得方式', last.event],
    ['取得日期', day(last.time)],
  ]),
  statement: about('权属声明', (_, [last]) => [
    ['声明人', holderText(last.holder)],
    ['声明内容', '声明人对本藏品拥有完整、合法的所有权，未设定抵押或其他权利负担。'],
    ['声明日期', day(last.time)],
  ]),
  /** Whoever scans it reads the piece's record. */
  chain(id, origin) {
    const path = '/blockChain/pages/blockChainQqzy/qqzyDetail/qqzyDetail'
    const paper = chainPaper(id)
    return paper && { ...paper, code: pageCode(origin, path, { id: String(id) }) }
  },
})

/** The picture of a serial's certificate, as the chain's own page shows it. */
export function certificateOf(serial: string | null): string | undefined {
  const piece = serial && products.value.find(({ goodsSn }) => goodsSn === serial)
  return piece ? `/papers/chain-${piece.id}.jpg` : undefined
}
