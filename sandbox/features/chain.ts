import { createHash } from 'node:crypto'
import type {
  ChainArtInfo,
  ChainContent,
  ChainExchangeRow,
  ChainTrustInfo,
  CustodyPlace,
} from '@/domain/chain/records'
import { SaleType } from '@/domain/product/records'
import { DeliveryMethod } from '@/domain/order/records'
import { artists, brands } from '../catalogue'
import { getPageUrl } from '../qrCodes'
import { defineEndpoints } from '../core/endpoints'
import { findUserById } from '../core/users'
import { DAY, HOUR, MINUTE, now, formatServerTime } from '../core/state'
import { formatMoney, getCertificateUrl, defineCertificates, type Certificate } from '../certificates'
import { getArtUrl, toFen, findProduct, products, isSold, type Product } from './products'
import { isReturned, orders, OrderStatus, OrderType, type Order } from './order'

const sha1 = (text: string) => createHash('sha1').update(text).digest('hex')

/** An event in the history of a product, as recorded on the blockchain. */
interface ProvenanceEvent {
  time: number
  description: string
  holderName: string
  /** Price as text, in yuan or points. */
  price?: string
}

/** Hides the middle of a buyer's name, because everyone can see the provenance. */
const maskName = (name: string) => `${name[0]}**${name.at(-1)}`

const collectorNames = ['澄怀斋', '半亩塘', '秋水山馆', '石上泉', '蓝田暖玉', '松下问']
const pickForId = <Item>(items: Item[], id: number) => items[id % items.length]

const formatPrice = ({ saleType }: Product, price: number) =>
  saleType === SaleType.points ? `${price.toLocaleString('en')} 积分` : formatMoney(price)

const soldStatuses: number[] = [OrderStatus.paid, OrderStatus.shipped, OrderStatus.received]
/** Finds the orders for a product that are paid and not returned. Only these orders change the owner. */
const findSaleOrders = ({ id }: Product): Order[] =>
  orders.value.filter(
    (order) =>
      soldStatuses.includes(order.status) &&
      !isReturned(order) &&
      order.lines.some(({ goodsId }) => goodsId === id),
  )

/** Whether the product was ever ordered, even if the order was never paid. */
const hasOrder = ({ id }: Product) =>
  orders.value.some(({ lines }) => lines.some(({ goodsId }) => goodsId === id))

/** Lists the paid sales of a product. If the demo data has no order for a sold product, invents a sale. */
function createSaleEvents(product: Product): ProvenanceEvent[] {
  const sales = findSaleOrders(product).map((order): ProvenanceEvent => {
    const { price } = order.lines.find(({ goodsId }) => goodsId === product.id)!
    return {
      time: order.payTime!,
      description: order.orderType === OrderType.auction ? '拍卖成交' : '平台成交',
      holderName: maskName(findUserById(order.userId)!.nickname),
      price: formatPrice(product, price),
    }
  })
  if (sales.length || !isSold(product)) return sales
  const { lot, id, price, addTime } = product
  if (!lot) {
    if (hasOrder(product)) return []
    const time = addTime + 5 * HOUR + (id % 50) * MINUTE
    return [
      {
        time,
        description: '平台成交',
        holderName: maskName(pickForId(collectorNames, id)),
        price: formatPrice(product, price),
      },
    ]
  }
  // the winning bidder does not own the product until it is paid
  if (!lot.isPaid) return []
  const [{ userName, price: bid }] = lot.bids
  const time = lot.endTime + 20 * MINUTE
  if (time > now()) return []
  return [{ time, description: '拍卖成交', holderName: maskName(userName), price: formatPrice(product, bid) }]
}

/** Time between the consignment of a product to the platform and the start of its sale. */
const CONSIGNMENT_LEAD_TIME = 60 * DAY

/** The full history of a product: registration, consignment and sales, newest event first. */
export function createProvenance(product: Product): ProvenanceEvent[] {
  const { artwork, id, addTime } = product
  const artist = artists.find((artist) => artist.id === artwork.artistId)
  const brand = brands.find((brand) => brand.id === artwork.brandId)!
  const saleEvents = createSaleEvents(product).sort((a, b) => b.time - a.time)
  const consignmentTime = addTime - CONSIGNMENT_LEAD_TIME
  const registrationTime = consignmentTime - (30 + (id % 90)) * DAY + (id % 7) * HOUR + (id % 53) * MINUTE
  return [
    ...saleEvents,
    { time: consignmentTime, description: '委托平台销售', holderName: brand.name },
    artist
      ? { time: registrationTime, description: '作者登记', holderName: artist.name }
      : { time: registrationTime, description: '旧藏登记', holderName: pickForId(collectorNames, id + 1) },
  ]
}

const formatHolder = (name: string) => `${name} · ${sha1(name).slice(0, 8)}`

export const findChainProduct = (id: unknown) => {
  const product = findProduct(id)
  return product?.goodsSn ? product : undefined
}

const createBlockchainId = ({ id }: Product) => `0x${sha1(String(id))}`

/**
 * Returns the place where the platform stores a product for its owner, or undefined if the owner has taken the product
 * home.
 */
function findCustodyPlace(product: Product): CustodyPlace | undefined {
  const [latestSale] = findSaleOrders(product)
  const isWithOwner = latestSale
    ? latestSale.takeMethod !== DeliveryMethod.custody
    : createSaleEvents(product).length > 0 || product.id % 4 === 0
  if (isWithOwner) return undefined
  const lockerName = `${'ABCD'[product.id % 4]} 区 ${(product.id % 36) + 1} 号柜`
  return {
    addr: `上海恒温恒湿藏品库 ${lockerName}`,
    whImg: product.id % 5 ? `locker-${product.artwork.imageKey}` : null,
  }
}

/** The nodes of the blockchain format times differently, so the records alternate between two formats. */
const formatChainTime = (time: number, index: number) =>
  index % 2 ? `${formatServerTime(time).replace(' ', 'T')}.000+08:00` : `${formatServerTime(time)}.0`

function toExchangeRow(
  { time, description, holderName, price }: ProvenanceEvent,
  index: number,
): ChainExchangeRow {
  const content: ChainContent = {
    time: formatChainTime(time, index),
    content: [
      `事项：${description}`,
      ...(price ? [`成交价：${price}`] : []),
      `藏品持有人BID：${formatHolder(holderName)}`,
    ],
  }
  return {
    bid: price ? `0x${sha1(`${description}${time}${holderName}`)}` : '',
    createTime: formatServerTime(time),
    chainContent: JSON.stringify(content),
  }
}

defineEndpoints({
  'chain/art/info/:id'({ pathParams: [id], origin }): ChainArtInfo | null {
    const product = findChainProduct(id)
    if (!product) return null
    const toCertificateUrl = (kind: string) => getCertificateUrl(origin, kind, product.id)
    const registrationTime = createProvenance(product).at(-1)!.time
    return {
      artworkDetailsVo: {
        artBid: createBlockchainId(product),
        blockTime: formatServerTime(registrationTime),
        subjectsId: `VLM-${product.id}`,
      },
      traceability_cert: {
        Other: {
          jdzs: [{ src: toCertificateUrl('appraisal') }],
          pgzs: [{ src: toCertificateUrl('valuation') }],
        },
        Ownership: {
          owner_proof: [{ src: toCertificateUrl('identity') }],
          proof: product.id % 3 ? [{ src: toCertificateUrl('holding') }] : null,
        },
        Truth: {
          other_cert: product.id % 2 ? [{ src: toCertificateUrl('material') }] : [],
        },
        ConfirmPrice: {},
      },
      certificateInfo: `<p><img src="${toCertificateUrl('chain')}" alt=""></p>`,
      book: toCertificateUrl('statement'),
    }
  },
  'chain/trust/:id'({ pathParams: [id], origin }): ChainTrustInfo | null {
    const product = findChainProduct(id)
    if (!product) return null
    const custodyPlace = findCustodyPlace(product)
    if (!custodyPlace) return { continueSave: false, addr: '此藏品由持有人自行保管，未委托平台托管。' }
    const { addr, whImg } = custodyPlace
    return {
      continueSave: true,
      addr: { data: { data: [{ addr, whImg: whImg && getArtUrl(origin, whImg) }] } },
    }
  },
  'chain/exchange/:id': ({ pathParams: [id] }): ChainExchangeRow[] | null => {
    const product = findChainProduct(id)
    return product ? createProvenance(product).map(toExchangeRow) : null
  },
})

const formatDay = (time: number) => formatServerTime(time).slice(0, 10)

/**
 * Returns a function that creates a certificate for the product with a given id. `createRows` receives the history of
 * the product, newest event first.
 */
const createCertificateBuilder =
  (
    title: string,
    createRows: (product: Product, provenance: ProvenanceEvent[]) => Certificate['rows'],
    otherFields: Partial<Certificate> = {},
  ) =>
  (id: number): Certificate | undefined => {
    const product = findChainProduct(id)
    if (!product) return undefined
    const commonRows: Certificate['rows'] = [
      ['藏品名称', product.name],
      ['藏品编号', String(product.id)],
    ]
    return {
      title,
      rows: [...commonRows, ...createRows(product, createProvenance(product))],
      imageKey: product.artwork.imageKey,
      ...otherFields,
    }
  }

const buildChainCertificate = createCertificateBuilder('链上溯源证书', (product, provenance) => [
  ['持有人', formatHolder(provenance[0].holderName)],
  ['上链时间', formatServerTime(provenance.at(-1)!.time)],
  ['上链记录', `共 ${provenance.length} 条`],
  ['BID', createBlockchainId(product)],
])

defineCertificates({
  appraisal: createCertificateBuilder('鉴定证书', ({ artwork }, provenance) => [
    ['年代', artwork.year],
    ['材质', artwork.material],
    ['尺寸', artwork.size],
    [
      '鉴定结论',
      artwork.artistId ? '与作者登记一致，系作者本人作品' : `符合${artwork.year}时期工艺与材料特征`,
    ],
    ['鉴定日期', formatDay(provenance.at(-1)!.time - 3 * DAY)],
  ]),
  material: createCertificateBuilder('材质鉴定证书', ({ artwork }, provenance) => [
    ['鉴定机构', '第三方材料实验室'],
    ['鉴定项目', '成分与显微结构'],
    ['鉴定结论', `与所标材质“${artwork.material}”相符`],
    ['鉴定日期', formatDay(provenance.at(-1)!.time - 4 * DAY)],
  ]),
  valuation: createCertificateBuilder('评估证书', (product, provenance) => [
    ['评估方法', '市场比较法，按品相系数调整'],
    ['评估价值', formatMoney(toFen(product.artwork.price))],
    ['评估日期', formatDay(provenance.at(-1)!.time - 2 * DAY)],
  ]),
  identity: createCertificateBuilder('持有人身份证明', (_, provenance) => [
    ['持有人', formatHolder(provenance[0].holderName)],
    ['核验方式', '实名认证'],
    ['核验结果', '一致'],
    ['核验日期', formatDay(provenance[0].time)],
  ]),
  holding: createCertificateBuilder('持有藏品证明', (_, [latestSale]) => [
    ['持有人', formatHolder(latestSale.holderName)],
    ['取得方式', latestSale.description],
    ['取得日期', formatDay(latestSale.time)],
  ]),
  statement: createCertificateBuilder('权属声明', (_, [latestSale]) => [
    ['声明人', formatHolder(latestSale.holderName)],
    ['声明内容', '声明人对本藏品拥有完整、合法的所有权，未设定抵押或其他权利负担。'],
    ['声明日期', formatDay(latestSale.time)],
  ]),
  /** A certificate with a QR code that opens the provenance page of the product. */
  chain(id, origin) {
    const path = '/blockChain/pages/blockChainQqzy/qqzyDetail/qqzyDetail'
    const certificate = buildChainCertificate(id)
    return certificate && { ...certificate, linkInQrCode: getPageUrl(origin, path, { id: String(id) }) }
  },
})

/** Returns the path of a product's certificate image. `serial` is the `goodsSn` of the product. */
export function findCertificatePath(serial: string | null): string | undefined {
  const product = serial && products.value.find(({ goodsSn }) => goodsSn === serial)
  return product ? `/papers/chain-${product.id}.jpg` : undefined
}
