import { Mall } from '@/domain/product/records'
import type { AuctionSummary } from '@/domain/auction/records'
import { exhibitionTitles } from '../art/subjects'
import { createAuctionArtworks, type ArtworkFilter, type Artwork } from '../catalogue/artworks'
import type { ArtType } from '../catalogue/writing'
import { getPageQrCodeUrl } from '../qrCodes'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import {
  getArtUrl,
  toFen,
  products,
  findProduct,
  toProductSummary,
  isSold,
  createAuctionLot,
  auctionLots,
  toYuan,
  type Product,
} from './products'
import { scheduleReminder } from './notices'

/** An event that sells many lots in the same period. One deposit allows bidding on all of them. */
export interface Auction {
  id: number
  mall: Mall
  name: string
  /** Index in `exhibitionTitles`, which also selects the banner and poster images. */
  exhibitionIndex: number
  startTime: number
  endTime: number
  /** In fen. */
  deposit: number
  /** Ids of the lots, and of the products with a fixed price that the auction page also lists. */
  goodsIds: number[]
  viewCount: number
  /** Ids of users who want to be notified of the start and end. */
  followerIds: Set<number>
}

interface AuctionDefinition {
  id: number
  mall: Mall
  exhibitionIndex: number
  /** In milliseconds from now. */
  startAndEndOffsets: [start: number, end: number]
  deposit: number
  /** Selects the artworks from the catalogue: those of this mall and of these art types. */
  artworkSource: [mall: Artwork['mall'], ...ArtType[]]
  lotCount?: number
  artworkFilter?: ArtworkFilter
}

const { main, cultural, modern } = Mall

const auctionDefinitions: AuctionDefinition[] = [
  {
    id: 301,
    mall: main,
    exhibitionIndex: 1,
    startAndEndOffsets: [-2 * HOUR, 3 * HOUR],
    deposit: 2000,
    artworkSource: ['ancient', 'porcelain'],
    artworkFilter: { name: /^[明清].*青花/ },
  },
  {
    id: 304,
    mall: main,
    exhibitionIndex: 5,
    startAndEndOffsets: [4 * MINUTE, 2 * HOUR],
    deposit: 3000,
    artworkSource: ['ancient', 'jade'],
  },
  {
    id: 305,
    mall: main,
    exhibitionIndex: 2,
    startAndEndOffsets: [-2 * DAY, -DAY],
    deposit: 2000,
    artworkSource: ['ancient', 'bronze'],
  },
  {
    id: 306,
    mall: main,
    exhibitionIndex: 6,
    startAndEndOffsets: [-HOUR, 8 * HOUR],
    deposit: 1000,
    artworkSource: ['ancient', 'porcelain', 'jade', 'calligraphy', 'bronze'],
    lotCount: 200,
    artworkFilter: { name: /(碗|杯|盘|炉|印|佩|牌|璧|扇面)$/ },
  },
  {
    id: 311,
    mall: main,
    exhibitionIndex: 4,
    startAndEndOffsets: [-HOUR, 10 * HOUR],
    deposit: 1000,
    artworkSource: ['main', 'calligraphy'],
    lotCount: 20,
  },
  {
    id: 312,
    mall: main,
    exhibitionIndex: 9,
    startAndEndOffsets: [-HOUR, 12 * HOUR],
    deposit: 3000,
    artworkSource: ['ancient', 'furniture'],
  },
  {
    id: 302,
    mall: cultural,
    exhibitionIndex: 10,
    startAndEndOffsets: [-HOUR, 5 * HOUR],
    deposit: 500,
    artworkSource: ['cultural', 'print'],
  },
  {
    id: 307,
    mall: cultural,
    exhibitionIndex: 8,
    startAndEndOffsets: [6 * MINUTE, DAY],
    deposit: 0,
    artworkSource: ['cultural', 'toy'],
  },
  {
    id: 308,
    mall: cultural,
    exhibitionIndex: 11,
    startAndEndOffsets: [-3 * DAY, -2 * DAY],
    deposit: 500,
    artworkSource: ['cultural', 'porcelain'],
    artworkFilter: { name: /^(天青|粉青|祭红|霁蓝|甜白|茶叶末)釉/ },
  },
  {
    id: 303,
    mall: modern,
    exhibitionIndex: 3,
    startAndEndOffsets: [-3 * HOUR, 30 * HOUR],
    deposit: 2000,
    artworkSource: ['modern', 'oil'],
  },
  {
    id: 309,
    mall: modern,
    exhibitionIndex: 0,
    startAndEndOffsets: [9 * MINUTE, 6 * HOUR],
    deposit: 1000,
    artworkSource: ['modern', 'ink'],
  },
  {
    id: 310,
    mall: modern,
    exhibitionIndex: 7,
    startAndEndOffsets: [-5 * DAY, -4 * DAY],
    deposit: 1000,
    artworkSource: ['modern', 'ink'],
    artworkFilter: { kinds: ['寒梅', '荷塘', '墨竹'] },
  },
]

const DEFAULT_LOT_COUNT = 12

const artworksByAuction = new Map(
  auctionDefinitions.map(
    ({ id, artworkSource: [mall, ...artTypes], lotCount = DEFAULT_LOT_COUNT, artworkFilter }) => [
      id,
      createAuctionArtworks(mall, artTypes, lotCount, id * 1000 + 1, artworkFilter),
    ],
  ),
)

export const allAuctions = createState(() =>
  auctionDefinitions.map((definition) => createAuction(definition)),
)

function createAuction(
  { id, mall, exhibitionIndex, startAndEndOffsets, deposit, artworkSource: [, artType] }: AuctionDefinition,
  artworks = artworksByAuction.get(id)!,
): Auction {
  const { title, subtitle } = exhibitionTitles[exhibitionIndex]
  const [startTime, endTime] = startAndEndOffsets.map((time) => now() + time)
  const lots = artworks.map((artwork, index) => ({
    ...createAuctionLot(artwork, index, {
      startTime,
      endTime,
      deposit: deposit && toFen(Math.max(100, Math.round(artwork.price / 100_000) * 1000)),
    }),
    mall,
  }))
  auctionLots.value.push(...lots)
  // auctions of the cultural mall also list some products with a fixed price
  const isRelatedProduct = ({ lot, artwork }: Product) =>
    !lot && artwork.mall === 'cultural' && artwork.imageKey.startsWith(artType)
  const relatedProducts = mall === cultural ? products.value.filter(isRelatedProduct).slice(0, 3) : []
  return {
    id,
    mall,
    name: `${title} · ${subtitle}`,
    exhibitionIndex,
    startTime,
    endTime,
    deposit: toFen(deposit),
    goodsIds: [...lots, ...relatedProducts].map((product) => product.id),
    viewCount: 800 + ((id * 377) % 4200),
    followerIds: new Set(),
  }
}

/**
 * Creates an auction with the title of an auction that has ended, so that the banners with this title always link to a
 * current or future auction. Returns the new lots, or an empty list if there already is such an auction.
 */
export function createFollowUpAuction({ exhibitionIndex }: Auction): Product[] {
  if (
    allAuctions.value.some(
      (otherAuction) => otherAuction.exhibitionIndex === exhibitionIndex && otherAuction.endTime > now(),
    )
  )
    return []
  const definition = auctionDefinitions.find((candidate) => candidate.exhibitionIndex === exhibitionIndex)!
  const { startAndEndOffsets, artworkSource, lotCount = DEFAULT_LOT_COUNT, artworkFilter } = definition
  const id = nextId()
  const [mall, ...artTypes] = artworkSource
  const followUp = createAuction(
    {
      ...definition,
      id,
      startAndEndOffsets: [HOUR / 2, HOUR / 2 + startAndEndOffsets[1] - startAndEndOffsets[0]],
    },
    createAuctionArtworks(mall, artTypes, lotCount, id * 1000 + 1, artworkFilter),
  )
  allAuctions.value.push(followUp)
  return followUp.goodsIds.map((goodsId) => findProduct(goodsId)!).filter(({ lot }) => lot)
}

export const auctionById = (id: unknown) => allAuctions.value.find((auction) => auction.id === Number(id))

export const auctionOfLot = (goodsId: number) =>
  allAuctions.value.find(({ goodsIds }) => goodsIds.includes(goodsId))

/** 0: not started, 1: running, 2: ended. */
const getPhase = ({ startTime, endTime }: Auction) => (now() < startTime ? 0 : now() < endTime ? 1 : 2)

function toAuctionSummary(auction: Auction, origin: string): AuctionSummary {
  const { id, name, exhibitionIndex, startTime, endTime, deposit, goodsIds, viewCount } = auction
  return {
    id,
    takeName: name,
    auctionUrl: getArtUrl(origin, `scene-${exhibitionIndex}`),
    shareImgUrl: getArtUrl(origin, `poster-${exhibitionIndex}`),
    position: 1,
    deposit: toYuan(deposit),
    startTime: formatServerTime(startTime),
    endTime: formatServerTime(endTime),
    explain: '&lt;p&gt;本专场拍品均经两位专家独立目鉴，附检测报告。&lt;/p&gt;',
    takeStatue: getPhase(auction),
    takeHeat: viewCount,
    goodsIds,
  }
}

const defaultAuctionPage = '/pageCopy/pages/topicSence/topicSence'
const auctionPageByMall: Record<Mall, string> = {
  [main]: defaultAuctionPage,
  [Mall.digital]: defaultAuctionPage,
  [cultural]: '/culCreation/pages/culCreationAuction/culCreationAuction',
  [modern]: defaultAuctionPage,
}

export const getAuctionPagePath = ({ id, mall }: Auction) => `${auctionPageByMall[mall]}?id=${id}`

/** Returns the fields that are in both replies about an auction: the details and the list of sold lots. */
function toSharedFields(auction: Auction, origin: string, userId = 0) {
  const sceneQuery = auction.mall === cultural ? `${auction.id}-${userId}-1` : `${auction.id}-${userId}`
  return {
    shareUserImage: getPageQrCodeUrl(origin, auctionPageByMall[auction.mall], { scene: sceneQuery }),
    isCollect: auction.followerIds.has(userId),
  }
}

const toLotRows = ({ goodsIds }: Auction, areSold: boolean, origin: string) =>
  goodsIds
    .map((id) => findProduct(id)!)
    .filter((product) => isSold(product) === areSold)
    .map((product) => toProductSummary(product, origin))

const rejectUnknownAuction = () => reject(404, '拍场不存在')

defineEndpoints({
  'take/findByStatue'({ input: { platform }, origin }) {
    const listAuctionsInPhase = (phase: number) =>
      allAuctions.value
        .filter((auction) => auction.mall === Number(platform) && getPhase(auction) === phase)
        .map((auction) => toAuctionSummary(auction, origin))
    return { before: listAuctionsInPhase(0), start: listAuctionsInPhase(1), after: listAuctionsInPhase(2) }
  },
  'take/detail'({ input: { id }, user, origin }) {
    const auction = auctionById(id)
    if (!auction) return rejectUnknownAuction()
    auction.viewCount++
    return {
      iteam: toAuctionSummary(auction, origin),
      goods: toLotRows(auction, false, origin),
      ...toSharedFields(auction, origin, user?.id),
    }
  },
  'take/takeSoldGoods'({ input: { takeId }, user, origin }) {
    const auction = auctionById(takeId)
    if (!auction) return rejectUnknownAuction()
    return {
      goods: toLotRows(auction, true, origin),
      deposit: toYuan(auction.deposit),
      ...toSharedFields(auction, origin, user?.id),
    }
  },
  'take/collect': requireUser(({ input: { takeId }, user }) => {
    const auction = auctionById(takeId)
    if (!auction) return rejectUnknownAuction()
    const { name, startTime, endTime, followerIds } = auction
    if (followerIds.delete(user.id)) return
    followerIds.add(user.id)
    const content = { message: name, link: getAuctionPagePath(auction) }
    const isFollowing = () => followerIds.has(user.id)
    scheduleReminder(startTime, user.id, { ...content, title: '您关注的拍场即将开始' }, isFollowing)
    scheduleReminder(endTime, user.id, { ...content, title: '您关注的拍场即将结束' }, isFollowing)
  }),
  'take/takeShare/:id': () => undefined,
  'take/censusOutRate': () => undefined,
})
