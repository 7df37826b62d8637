import { RefundStatus } from '@/domain/afterSale/records'
import {
  SeriesType,
  type Collected,
  type Copy as CopyRecord,
  type CreatedWork,
  type NewWork,
  type OwnedSeries,
  type PublishedSeries,
  type Series as SeriesFacts,
  type SeriesRecord,
} from '@/domain/series/records'
import { defineControls, reject, defineEndpoints, requireUser } from '../core/endpoints'
import type { User } from '../core/users'
import { DAY, createState, now, formatServerTime } from '../core/state'
import { consign, consignments, sell } from './consignments'
import { signatures } from './digital'
import { give, goOver } from './gifts'
import { artUrl, collectibleOf, fen, findProduct, yuan } from './products'
import { escaped } from './productDetails'
import { orders, OrderStatus, type Order } from './order'
import {
  chainContent,
  chainId,
  copies,
  copiesOf,
  copyById,
  coverOf,
  draw,
  isOnSale,
  issue,
  leftOf,
  priceOf,
  seriesLedger,
  seriesById,
  soldOf,
  starsOf,
  workById,
  workRow,
  type Copy,
  type Series,
  type Work,
} from './seriesLedger'
import { openPurchase, purchases } from './seriesOrders'

const LIN = 1
const SONG = 2
const [SONGXIA, LANTIAN, BANMU, QIUSHUI, SHISHANG] = [900, 901, 902, 903, 904]

/** What the two users and some strangers have bought, sold and given away. */
createState(() => {
  const ago = (days: number) => now() - days * DAY
  const buy = (userId: number, workId: number, days: number) => issue(workById(workId)!, userId, ago(days))
  const order = (userId: number, { work }: Copy, number: number, days: number) => {
    const id = openPurchase(
      {
        userId,
        title: work.series.name,
        series: work.series,
        number,
        amount: work.fen * number,
        isOpen: () => true,
        deliver: () => undefined,
      },
      ago(days),
    )
    purchases.value.find((one) => one.id === id)!.payTime = ago(days)
  }
  const handBy = (copy: Copy, receiverId: number, days: number) => goOver(give(copy, receiverId), ago(days))

  const frost = buy(LIN, 70501, 70)
  order(LIN, frost, 1, 70)
  handBy(frost, SONGXIA, 52)

  const drawn = [70101, 70104, 70105, 70106, 70107, 70101].map((work) => buy(LIN, work, 41))
  order(LIN, drawn[0], 6, 41)
  handBy(drawn[5], SONG, 20)
  const plum = buy(BANMU, 70104, 39)
  handBy(plum, LIN, 6)

  const bowl = buy(LIN, 70201, 25)
  order(LIN, bowl, 1, 25)
  sell(consign(bowl, fen(42)), QIUSHUI, ago(12))
  const gourd = buy(SONG, 70202, 27)
  sell(consign(gourd, fen(55)), LIN, ago(9))
  const vase = buy(LIN, 70204, 15)
  order(LIN, vase, 1, 15)
  consign(vase, fen(68), ago(3))

  const lake = buy(SONG, 70102, 33)
  buy(SONG, 70103, 33)
  consign(lake, fen(66.5), ago(2))
  const offers: [userId: number, workId: number, yuan: number, days: number][] = [
    [SHISHANG, 70401, 72, 8],
    [QIUSHUI, 70502, 69.9, 4],
    [LANTIAN, 70105, 58, 1.2],
    [SONGXIA, 70202, 45, 0.6],
    [BANMU, 70103, 59.9, 0.2],
  ]
  for (const [userId, workId, price, days] of offers) consign(buy(userId, workId, 30), fen(price), ago(days))
  consignments.value.sort((one, other) => other.time - one.time)
  return undefined
})

const NO_SUCH = 402
const REFUSED = 700

const factsOf = (series: Series, origin: string): SeriesFacts => ({
  id: series.id,
  name: series.name,
  pic: coverOf(series, origin),
  publishTime: formatServerTime(series.publishTime),
  startTime: series.startTime ? formatServerTime(series.startTime) : null,
  price: series.price,
  desc: escaped(series.about.map((text) => `<p>${text}</p>`).join('')),
  nftStars: starsOf(series, origin),
})

const rewardOf = ({ reward }: Series, origin: string) =>
  reward ? { ...reward, pic: reward.art ? artUrl(origin, reward.art) : null } : null

const workFacts = (work: Work, origin: string) => ({
  ...workRow(work, origin),
  seriesId: work.series.id,
  desc: work.about ? escaped(`<p>${work.about}</p>`) : null,
  labels: work.series.labels,
  number: work.issued,
  soldNumber: soldOf(work),
  worksPrice: priceOf(work),
})

const copyRecord = (copy: Copy, origin: string): CopyRecord => ({
  ...workFacts(copy.work, origin),
  worksPrice: yuan(copy.work.fen),
  bid: chainId(`copy ${copy.id}`),
  onSell: copy.state === 'onSale',
  onGiving: copy.state === 'giving',
  royalty: copy.work.series.royalty,
  blockInfo: { data: copy.history.map((entry) => ({ chainContent: chainContent(entry, copy, origin) })) },
})

/** What the museum shows of a collectible: its number, the owner's signature and the key to it. */
function museumPiece(goodsId: number, number: number, user: User, origin: string) {
  const { name, work } = findProduct(goodsId)!
  const key = chainId(`key ${goodsId} ${number}`)
  return {
    name,
    goodsId,
    goodsPic: artUrl(origin, work.art),
    userGoodsNum: number,
    // not to be read from the code, which stands on the certificate
    password: chainId(`password ${goodsId} ${number}`).slice(2, 10),
    digitalSource: `${user.nickname}珍藏`,
    digitalCode: `${origin}/outside/certificate?code=${key.slice(2)}&goodsId=${goodsId}`,
  }
}

/** Whoever has paid for a piece in full has its collectible, too, unless the money went back. */
const isKept = ({ status, refund }: Order) =>
  status >= OrderStatus.paid && refund?.status !== RefundStatus.refunded

function collectionOf(user: User, origin: string): Collected[] {
  const mine = copiesOf(user.id)
  const series = seriesLedger.value.flatMap((one) => {
    const held = mine.filter(({ work }) => work.series === one)
    if (!held.length) return []
    // a picture that the user has stands for the series, or else its first one
    const copy = held.find(({ work }) => work.original) ?? held[0]
    const work = copy.work.original ?? one.works.find(({ original }) => original)!.original!
    const { id, name } = one
    const pic = coverOf(one, origin)
    return {
      ...museumPiece(collectibleOf(work).id, copy.id, user, origin),
      id,
      pic,
      name,
      number: held.length,
    }
  })
  const bought = orders.value
    .filter((order) => order.userId === user.id && isKept(order))
    .flatMap(({ id, goods }) =>
      goods.flatMap(({ goodsId, number }) => {
        const collectible = collectibleOf(findProduct(goodsId)!.work)
        return collectible ? { id, goodsId: collectible.id, number } : []
      }),
    )
  const pieces = bought.map(({ id, goodsId, number }) => {
    const piece = museumPiece(goodsId, id, user, origin)
    return { ...piece, ...signatures.value.get(id), pic: piece.goodsPic, number }
  })
  return [...series, ...pieces]
}

const isCount = (number: number) => Number.isInteger(number) && number > 0

defineEndpoints({
  'goods/getMyCollection': requireUser(({ user, origin }) => collectionOf(user, origin)),

  'series/:id': ({ values: [id], origin }) => {
    const series = seriesById(id)
    if (!series) return reject(NO_SUCH, '系列不存在')
    const record: SeriesRecord = {
      seriesDetailsVo: {
        ...factsOf(series, origin),
        seriesType: series.seriesType,
        number: leftOf(series),
        sumNumber: series.works.reduce((count, { issued }) => count + issued, 0),
      },
      nftReward: rewardOf(series, origin),
      worksListVo: series.works.map((work) => ({
        ...workRow(work, origin),
        price: yuan(work.fen),
        sumNumber: work.issued,
        soldNumber: soldOf(work),
      })),
    }
    return record
  },
  'series/works/detail': ({ input, origin }) => {
    const work = workById(input.worksId)
    if (!work) return reject(NO_SUCH, '作品不存在')
    const record: NewWork = { ...workFacts(work, origin), seriesType: work.series.seriesType }
    return { works: record }
  },
  'series/works/:id': ({ values: [id], origin }) => {
    const copy = copyById(id)
    return copy ? copyRecord(copy, origin) : reject(NO_SUCH, '作品不存在')
  },
  'series/works/user/have/:id': requireUser(({ values: [id], user, origin }) => {
    const series = seriesById(id)
    if (!series) return reject(NO_SUCH, '系列不存在')
    const mine = copiesOf(user.id)
    const record: OwnedSeries = {
      ...factsOf(series, origin),
      nftReward: rewardOf(series, origin),
      nftWorks: series.works.map((work) => ({
        ...workRow(work, origin),
        userHaveWorks: mine.filter((copy) => copy.work === work).map((copy) => copy.id),
      })),
    }
    return record
  }),

  'series/star/works/:id': ({ values: [id], origin }): CreatedWork[] =>
    seriesLedger.value
      .filter(({ isPublished }) => isPublished)
      .flatMap(({ works }) => works.filter(({ stars }) => stars.includes(Number(id))))
      .map((work) => ({
        ...workRow(work, origin),
        seriesCoverImg: coverOf(work.series, origin),
        number: work.issued,
        soldNumber: soldOf(work),
        worksPrice: priceOf(work),
      })),
  'series/star/series/:id': ({ values: [id], origin }): PublishedSeries[] =>
    seriesLedger.value
      .filter(({ stars }) => stars.includes(Number(id)))
      .map((series) => ({
        id: series.id,
        name: series.name,
        pic: coverOf(series, origin),
        published: Number(series.isPublished),
        issueType: series.issueType,
        nftWorks: series.works.map((work) => workRow(work, origin)),
      })),

  'series/buy/system/:id/:number': requireUser(({ values: [id, text], user }) => {
    const series = seriesById(id)
    const number = Number(text)
    if (series?.seriesType !== SeriesType.draw) return reject(REFUSED, '该系列不支持抽取')
    if (!isOnSale(series)) return reject(REFUSED, '尚未开售')
    if (!isCount(number) || number > leftOf(series)) return reject(REFUSED, '剩余份数不足')
    return openPurchase({
      userId: user.id,
      title: `${series.name} × ${number}`,
      series,
      number,
      amount: fen(series.price) * number,
      isOpen: () => number <= leftOf(series),
      deliver() {
        for (let count = 0; count < number; count++) issue(draw(series), user.id)
      },
    })
  }),
  'series/buy/works': requireUser(({ input, user }) => {
    const work = workById(input.worksId)
    const number = Number(input.number)
    if (work?.series.seriesType !== SeriesType.works) return reject(REFUSED, '该作品不单独出售')
    if (!isOnSale(work.series)) return reject(REFUSED, '尚未开售')
    const isThere = () => number <= work.issued - soldOf(work)
    if (!isCount(number) || !isThere()) return reject(REFUSED, '剩余份数不足')
    return openPurchase({
      userId: user.id,
      title: `《${work.name}》× ${number}`,
      series: work.series,
      number,
      amount: work.fen * number,
      isOpen: isThere,
      deliver() {
        for (let count = 0; count < number; count++) issue(work, user.id)
      },
    })
  }),
})

defineControls({
  /** Every copy with its owner. */
  copies: () => copies.value.map(({ id, work, ownerId, state }) => ({ id, workId: work.id, ownerId, state })),
  /** Puts a series into another state: {id, startsIn} in ms from now, {left} copies of each work, {price} of a draw. */
  series({ id, startsIn, left, price }) {
    const series = seriesById(id)
    if (!series) throw new Error(`no series ${id}`)
    if (startsIn !== undefined) series.startTime = now() + Number(startsIn)
    if (price !== undefined) series.price = Number(price)
    if (left !== undefined) for (const work of series.works) work.issued = soldOf(work) + Number(left)
  },
})
