import { Mall, SaleType } from '@/domain/product/records'
import {
  SeriesType,
  type CollectionEntry,
  type ArtworkCopy as CopyRecord,
  type CreatorPageArtwork,
  type ArtworkDetails,
  type OwnedSeries,
  type PublishedSeries,
  type Series as SeriesFacts,
  type SeriesDetails,
} from '@/domain/series/records'
import { REJECTED, defineControls, reject, defineEndpoints, requireUser } from '../core/endpoints'
import type { User } from '../core/users'
import { DAY, createState, now, formatServerTime } from '../core/state'
import { createConsignment, consignments, completeSale } from './consignments'
import { signaturesByOrderId } from './digital'
import { startGift, completeGift } from './gifts'
import { getArtUrl, findCollectible, toFen, findProduct, toYuan, type Product } from './products'
import { escapeHtml } from './productDetails'
import { isReturned, orders, OrderStatus, type Order } from './order'
import {
  toChainContent,
  toChainId,
  copies,
  findOwnedCopies,
  findCopyById,
  getCoverUrl,
  drawRandomWork,
  hasSaleStarted,
  issueCopy,
  countAvailableCopies,
  getDisplayedPrice,
  seriesList,
  findSeriesById,
  countSoldCopies,
  toCreators,
  findWorkById,
  toWorkRow,
  type Copy,
  type Series,
  type SeriesWork,
} from './seriesLedger'
import { createPurchase, purchases } from './seriesOrders'

const FIRST_USER_ID = 1
const SECOND_USER_ID = 2
/** Ids of simulated collectors. */
const [SONGXIA_ID, LANTIAN_ID, BANMU_ID, QIUSHUI_ID, SHISHANG_ID] = [900, 901, 902, 903, 904]

/** Lets the demo users and simulated collectors buy, sell and give away copies in the past. */
createState(() => {
  const getTimeDaysAgo = (daysAgo: number) => now() - daysAgo * DAY
  /** Adds a copy that a user has bought from the platform. */
  const buyCopy = (userId: number, workId: number, daysAgo: number) =>
    issueCopy(findWorkById(workId)!, userId, getTimeDaysAgo(daysAgo))
  const addPaidOrder = (userId: number, { work }: Copy, quantity: number, daysAgo: number) => {
    const id = createPurchase(
      {
        userId,
        title: work.series.name,
        series: work.series,
        number: quantity,
        amount: work.priceInFen * quantity,
        isAvailable: () => true,
        deliver: () => undefined,
      },
      getTimeDaysAgo(daysAgo),
    )
    purchases.value.find((purchase) => purchase.id === id)!.payTime = getTimeDaysAgo(daysAgo)
  }
  const giveAway = (copy: Copy, receiverId: number, daysAgo: number) =>
    completeGift(startGift(copy, receiverId), getTimeDaysAgo(daysAgo))

  const frostCopy = buyCopy(FIRST_USER_ID, 70501, 70)
  addPaidOrder(FIRST_USER_ID, frostCopy, 1, 70)
  giveAway(frostCopy, SONGXIA_ID, 52)

  const drawnCopies = [70101, 70104, 70105, 70106, 70107, 70101].map((workId) =>
    buyCopy(FIRST_USER_ID, workId, 41),
  )
  addPaidOrder(FIRST_USER_ID, drawnCopies[0], 6, 41)
  giveAway(drawnCopies[5], SECOND_USER_ID, 20)
  const plumCopy = buyCopy(BANMU_ID, 70104, 39)
  giveAway(plumCopy, FIRST_USER_ID, 6)

  const bowlCopy = buyCopy(FIRST_USER_ID, 70201, 25)
  addPaidOrder(FIRST_USER_ID, bowlCopy, 1, 25)
  completeSale(createConsignment(bowlCopy, toFen(320)), QIUSHUI_ID, getTimeDaysAgo(9))
  const gourdCopy = buyCopy(SECOND_USER_ID, 70202, 27)
  completeSale(createConsignment(gourdCopy, toFen(55)), FIRST_USER_ID, getTimeDaysAgo(9))
  const vaseCopy = buyCopy(FIRST_USER_ID, 70204, 15)
  addPaidOrder(FIRST_USER_ID, vaseCopy, 1, 15)
  createConsignment(vaseCopy, toFen(68), getTimeDaysAgo(3))

  const lakeCopy = buyCopy(SECOND_USER_ID, 70102, 33)
  buyCopy(SECOND_USER_ID, 70103, 33)
  createConsignment(lakeCopy, toFen(66.5), getTimeDaysAgo(2))
  const demoOffers: [userId: number, workId: number, yuan: number, daysAgo: number][] = [
    [SHISHANG_ID, 70401, 72, 8],
    [QIUSHUI_ID, 70502, 69.9, 4],
    [LANTIAN_ID, 70105, 58, 1.2],
    [SONGXIA_ID, 70202, 45, 0.6],
    [BANMU_ID, 70103, 59.9, 0.2],
  ]
  for (const [userId, workId, price, daysAgo] of demoOffers)
    createConsignment(buyCopy(userId, workId, 15), toFen(price), getTimeDaysAgo(daysAgo))
  consignments.value.sort((a, b) => b.time - a.time)
  return undefined
})

const NOT_FOUND = 402

const toSeriesFields = (series: Series, origin: string): SeriesFacts => ({
  id: series.id,
  name: series.name,
  pic: getCoverUrl(series, origin),
  publishTime: formatServerTime(series.publishTime),
  startTime: series.startTime ? formatServerTime(series.startTime) : null,
  price: series.price,
  desc: escapeHtml(series.description.map((text) => `<p>${text}</p>`).join('')),
  nftStars: toCreators(series, origin),
})

const toReward = ({ reward }: Series, origin: string) =>
  reward ? { ...reward, pic: reward.imageKey ? getArtUrl(origin, reward.imageKey) : null } : null

const toDetailedWorkRow = (work: SeriesWork, origin: string) => ({
  ...toWorkRow(work, origin),
  seriesId: work.series.id,
  desc: work.description ? escapeHtml(`<p>${work.description}</p>`) : null,
  labels: work.series.labels,
  number: work.copyCount,
  soldNumber: countSoldCopies(work),
  worksPrice: getDisplayedPrice(work),
})

const toCopyRecord = (copy: Copy, origin: string): CopyRecord => ({
  ...toDetailedWorkRow(copy.work, origin),
  worksPrice: toYuan(copy.work.priceInFen),
  bid: toChainId(`copy ${copy.id}`),
  onSell: copy.state === 'onSale',
  onGiving: copy.state === 'giving',
  royalty: copy.work.series.royalty,
  blockInfo: { data: copy.history.map((entry) => ({ chainContent: toChainContent(entry, copy, origin) })) },
})

/** The owner's view of a copy, with the private signature and the password for viewing it. */
function toCollectedFields(goodsId: number, copyNumber: number, user: User, origin: string) {
  const { name, artwork } = findProduct(goodsId)!
  const certificateCode = toChainId(`key ${goodsId} ${copyNumber}`)
  return {
    name,
    goodsId,
    goodsPic: getArtUrl(origin, artwork.imageKey),
    userGoodsNum: copyNumber,
    // generate the password independently of `digitalCode`: the code is public, because it is printed on the certificate
    password: toChainId(`password ${goodsId} ${copyNumber}`).slice(2, 10),
    digitalSource: `${user.nickname}珍藏`,
    digitalCode: `${origin}/outside/collectible?code=${certificateCode.slice(2)}&goods=${goodsId}`,
  }
}

/** Buyers of a product own its digital edition once the order is fully paid, until they return the product. */
const includesCollectible = (order: Order) => order.status >= OrderStatus.paid && !isReturned(order)

/**
 * The main mall's pages for products and lots promise buyers a free digital edition. If the edition is not for sale, it
 * has no product of its own, and is represented by the product itself.
 */
function findIncludedCollectible(product: Product): Product | undefined {
  const { artwork, mall, saleType } = product
  const isPromised = mall === Mall.main && (saleType === SaleType.fixed || saleType === SaleType.auction)
  return findCollectible(artwork) ?? (isPromised ? product : undefined)
}

function listCollection(user: User, origin: string): CollectionEntry[] {
  const ownCopies = findOwnedCopies(user.id)
  const seriesEntries = seriesList.value.flatMap((series) => {
    const ownedCopies = ownCopies.filter(({ work }) => work.series === series)
    if (!ownedCopies.length) return []
    // represent the series by an owned copy that shows an artwork. If the user owns only videos, music or texts, use the
    // first artwork of the series
    const copy = ownedCopies.find(({ work }) => work.originalArtwork) ?? ownedCopies[0]
    const work =
      copy.work.originalArtwork ??
      series.works.find(({ originalArtwork }) => originalArtwork)!.originalArtwork!
    const { id, name } = series
    const pic = getCoverUrl(series, origin)
    return {
      ...toCollectedFields(findCollectible(work).id, copy.id, user, origin),
      id,
      pic,
      name,
      number: ownedCopies.length,
    }
  })
  const boughtCollectibles = orders.value
    .filter((order) => order.userId === user.id && includesCollectible(order))
    .flatMap(({ id, lines }) =>
      lines.flatMap(({ goodsId, number }) => {
        const collectible = findIncludedCollectible(findProduct(goodsId)!)
        return collectible ? { id, goodsId: collectible.id, number } : []
      }),
    )
  const collectibles = boughtCollectibles.map(({ id, goodsId, number }) => {
    const fields = toCollectedFields(goodsId, id, user, origin)
    return { ...fields, ...signaturesByOrderId.value.get(id), pic: fields.goodsPic, number }
  })
  return [...seriesEntries, ...collectibles]
}

const isValidQuantity = (quantity: number) => Number.isInteger(quantity) && quantity > 0

defineEndpoints({
  'goods/getMyCollection': requireUser(({ user, origin }) => listCollection(user, origin)),

  'series/:id': ({ pathParams: [id], origin }) => {
    const series = findSeriesById(id)
    if (!series) return reject(NOT_FOUND, '系列不存在')
    const reply: SeriesDetails = {
      seriesDetailsVo: {
        ...toSeriesFields(series, origin),
        seriesType: series.seriesType,
        number: countAvailableCopies(series),
        sumNumber: series.works.reduce((count, { copyCount }) => count + copyCount, 0),
      },
      nftReward: toReward(series, origin),
      worksListVo: series.works.map((work) => ({
        ...toWorkRow(work, origin),
        price: toYuan(work.priceInFen),
        sumNumber: work.copyCount,
        soldNumber: countSoldCopies(work),
      })),
    }
    return reply
  },
  'series/works/detail': ({ input, origin }) => {
    const work = findWorkById(input.worksId)
    if (!work) return reject(NOT_FOUND, '作品不存在')
    const reply: ArtworkDetails = { ...toDetailedWorkRow(work, origin), seriesType: work.series.seriesType }
    return { works: reply }
  },
  'series/works/:id': ({ pathParams: [id], origin }) => {
    const copy = findCopyById(id)
    return copy ? toCopyRecord(copy, origin) : reject(NOT_FOUND, '作品不存在')
  },
  'series/works/user/have/:id': requireUser(({ pathParams: [id], user, origin }) => {
    const series = findSeriesById(id)
    if (!series) return reject(NOT_FOUND, '系列不存在')
    const ownCopies = findOwnedCopies(user.id)
    const reply: OwnedSeries = {
      ...toSeriesFields(series, origin),
      nftReward: toReward(series, origin),
      nftWorks: series.works.map((work) => ({
        ...toWorkRow(work, origin),
        userHaveWorks: ownCopies.filter((copy) => copy.work === work).map((copy) => copy.id),
      })),
    }
    return reply
  }),

  'series/star/works/:id': ({ pathParams: [id], origin }): CreatorPageArtwork[] =>
    seriesList.value
      .filter(({ isPublished }) => isPublished)
      .flatMap(({ works }) => works.filter(({ artistIds }) => artistIds.includes(Number(id))))
      .map((work) => ({
        ...toWorkRow(work, origin),
        seriesCoverImg: getCoverUrl(work.series, origin),
        number: work.copyCount,
        soldNumber: countSoldCopies(work),
        worksPrice: getDisplayedPrice(work),
      })),
  'series/star/series/:id': ({ pathParams: [id], origin }): PublishedSeries[] =>
    seriesList.value
      .filter(({ artistIds }) => artistIds.includes(Number(id)))
      .map((series) => ({
        id: series.id,
        name: series.name,
        pic: getCoverUrl(series, origin),
        published: Number(series.isPublished),
        issueType: series.issueType,
        nftWorks: series.works.map((work) => toWorkRow(work, origin)),
      })),

  'series/buy/system/:id/:number': requireUser(({ pathParams: [id, quantityParam], user }) => {
    const series = findSeriesById(id)
    const quantity = Number(quantityParam)
    if (series?.seriesType !== SeriesType.draw) return reject(REJECTED, '该系列不支持抽取')
    if (!hasSaleStarted(series)) return reject(REJECTED, '尚未开售')
    if (!isValidQuantity(quantity) || quantity > countAvailableCopies(series))
      return reject(REJECTED, '剩余份数不足')
    return createPurchase({
      userId: user.id,
      title: `${series.name} × ${quantity}`,
      series,
      number: quantity,
      amount: toFen(series.price) * quantity,
      isAvailable: () => quantity <= countAvailableCopies(series),
      deliver() {
        for (let count = 0; count < quantity; count++) issueCopy(drawRandomWork(series), user.id)
      },
    })
  }),
  'series/buy/works': requireUser(({ input, user }) => {
    const work = findWorkById(input.worksId)
    const quantity = Number(input.number)
    if (work?.series.seriesType !== SeriesType.choice) return reject(REJECTED, '该作品不单独出售')
    if (!hasSaleStarted(work.series)) return reject(REJECTED, '尚未开售')
    const isAvailable = () => quantity <= work.copyCount - countSoldCopies(work)
    if (!isValidQuantity(quantity) || !isAvailable()) return reject(REJECTED, '剩余份数不足')
    return createPurchase({
      userId: user.id,
      title: `《${work.name}》× ${quantity}`,
      series: work.series,
      number: quantity,
      amount: work.priceInFen * quantity,
      isAvailable,
      deliver() {
        for (let count = 0; count < quantity; count++) issueCopy(work, user.id)
      },
    })
  }),
})

defineControls({
  listSeriesCopies: () =>
    copies.value.map(({ id, work, ownerId, state }) => ({ id, workId: work.id, ownerId, state })),
  /**
   * Changes a series. `startsIn` is the start of the sale in milliseconds from now, `left` is the number of available
   * copies of each work, and `price` is in yuan.
   */
  updateSeries({ id, startsIn, left, price }) {
    const series = findSeriesById(id)
    if (!series) throw new Error(`unknown series ${id}`)
    if (startsIn !== undefined) series.startTime = now() + Number(startsIn)
    if (price !== undefined) series.price = Number(price)
    if (left !== undefined)
      for (const work of series.works) work.copyCount = countSoldCopies(work) + Number(left)
  },
})
