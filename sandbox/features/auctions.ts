import { Mall } from '@/domain/product/records'
import type { AuctionSummary } from '@/domain/auction/records'
import { exhibitionTitles } from '../art/subjects'
import { moreWorks, type Theme, type Work } from '../catalogue/works'
import type { Manner } from '../catalogue/writing'
import { pageCode } from '../qrCodes'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { DAY, createState, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import {
  artUrl,
  fen,
  products,
  findProduct,
  toProductSummary,
  isSold,
  sceneLot,
  sceneLots,
  yuan,
  type Product,
} from './products'

/** Lots that are auctioned together and share a deposit. */
export interface Auction {
  id: number
  mall: Mall
  name: string
  /** Number of its banner and its poster. */
  art: number
  startTime: number
  endTime: number
  /** Fen. */
  deposit: number
  goodsIds: number[]
  heat: number
  /** Ids of the users who want to hear of its start and its end. */
  followers: Set<number>
}

interface Plan {
  id: number
  mall: Mall
  art: number
  /** From now. */
  times: [start: number, end: number]
  deposit: number
  /** Where its lots are from. */
  shelf: [mall: Work['mall'], ...Manner[]]
  lots?: number
  theme?: Theme
}

const { main, cultural, modern } = Mall

const plans: Plan[] = [
  {
    id: 301,
    mall: main,
    art: 1,
    times: [-2 * HOUR, 3 * HOUR],
    deposit: 2000,
    shelf: ['ancient', 'porcelain'],
    theme: { name: /^[明清].*青花/ },
  },
  { id: 304, mall: main, art: 5, times: [4 * MINUTE, 2 * HOUR], deposit: 3000, shelf: ['ancient', 'jade'] },
  {
    id: 305,
    mall: main,
    art: 2,
    times: [-2 * DAY, -DAY],
    deposit: 2000,
    shelf: ['ancient', 'bronze'],
  },
  {
    id: 306,
    mall: main,
    art: 6,
    times: [-HOUR, 8 * HOUR],
    deposit: 1000,
    shelf: ['ancient', 'porcelain', 'jade', 'calligraphy', 'bronze'],
    lots: 200,
    theme: { name: /(碗|杯|盘|炉|印|佩|牌|璧|扇面)$/ },
  },
  {
    id: 311,
    mall: main,
    art: 4,
    times: [-HOUR, 10 * HOUR],
    deposit: 1000,
    shelf: ['main', 'calligraphy'],
    lots: 20,
  },
  {
    id: 312,
    mall: main,
    art: 9,
    times: [-HOUR, 12 * HOUR],
    deposit: 3000,
    shelf: ['ancient', 'furniture'],
  },
  {
    id: 302,
    mall: cultural,
    art: 10,
    times: [-HOUR, 5 * HOUR],
    deposit: 500,
    shelf: ['cultural', 'print'],
  },
  { id: 307, mall: cultural, art: 8, times: [6 * MINUTE, DAY], deposit: 0, shelf: ['cultural', 'toy'] },
  {
    id: 308,
    mall: cultural,
    art: 11,
    times: [-3 * DAY, -2 * DAY],
    deposit: 500,
    shelf: ['cultural', 'porcelain'],
    theme: { name: /^(天青|粉青|祭红|霁蓝|甜白|茶叶末)釉/ },
  },
  { id: 303, mall: modern, art: 3, times: [-3 * HOUR, 30 * HOUR], deposit: 2000, shelf: ['modern', 'oil'] },
  { id: 309, mall: modern, art: 0, times: [9 * MINUTE, 6 * HOUR], deposit: 1000, shelf: ['modern', 'ink'] },
  {
    id: 310,
    mall: modern,
    art: 7,
    times: [-5 * DAY, -4 * DAY],
    deposit: 1000,
    shelf: ['modern', 'ink'],
    theme: { kinds: ['寒梅', '荷塘', '墨竹'] },
  },
]

const LOTS = 12

const works = new Map(
  plans.map(({ id, shelf: [mall, ...manners], lots = LOTS, theme }) => [
    id,
    moreWorks(mall, manners, lots, id * 1000 + 1, theme),
  ]),
)

export const allAuctions = createState(() => plans.map((plan) => open(plan)))

function open({ id, mall, art, times, deposit, shelf: [, manner] }: Plan, pieces = works.get(id)!): Auction {
  const { title, subtitle } = exhibitionTitles[art]
  const [startTime, endTime] = times.map((time) => now() + time)
  const lots = pieces.map((work, place) => ({
    ...sceneLot(work, place, {
      startTime,
      endTime,
      deposit: deposit && fen(Math.max(100, Math.round(work.price / 100_000) * 1000)),
    }),
    mall,
  }))
  sceneLots.value.push(...lots)
  // some pieces of the shop hang beside the lots
  const isAkin = ({ lot, work }: Product) => !lot && work.mall === 'cultural' && work.art.startsWith(manner)
  const beside = mall === cultural ? products.value.filter(isAkin).slice(0, 3) : []
  return {
    id,
    mall,
    name: `${title} · ${subtitle}`,
    art,
    startTime,
    endTime,
    deposit: fen(deposit),
    goodsIds: [...lots, ...beside].map((one) => one.id),
    heat: 800 + ((id * 377) % 4200),
    followers: new Set(),
  }
}

/**
 * Announces the next auction under the title of one that has ended, with other pieces: what names it always leads to
 * one that runs or is to come. Tells its lots.
 */
export function announceNext({ art }: Auction): Product[] {
  if (allAuctions.value.some((other) => other.art === art && other.endTime > now())) return []
  const plan = plans.find((one) => one.art === art)!
  const { times, shelf, lots = LOTS, theme } = plan
  const id = nextId()
  const [mall, ...manners] = shelf
  const next = open(
    { ...plan, id, times: [HOUR / 2, HOUR / 2 + times[1] - times[0]] },
    moreWorks(mall, manners, lots, id * 1000 + 1, theme),
  )
  allAuctions.value.push(next)
  return next.goodsIds.map((goodsId) => findProduct(goodsId)!).filter(({ lot }) => lot)
}

export const auctionById = (id: unknown) => allAuctions.value.find((scene) => scene.id === Number(id))

export const auctionOfLot = (goodsId: number) =>
  allAuctions.value.find(({ goodsIds }) => goodsIds.includes(goodsId))

/** 0 before its start, 1 running, 2 ended. */
const stateOf = ({ startTime, endTime }: Auction) => (now() < startTime ? 0 : now() < endTime ? 1 : 2)

function sceneRow(scene: Auction, origin: string): AuctionSummary {
  const { id, name, art, startTime, endTime, deposit, goodsIds, heat } = scene
  return {
    id,
    takeName: name,
    auctionUrl: artUrl(origin, `scene-${art}`),
    shareImgUrl: artUrl(origin, `poster-${art}`),
    position: 1,
    deposit: yuan(deposit),
    startTime: formatServerTime(startTime),
    endTime: formatServerTime(endTime),
    explain: '&lt;p&gt;本专场拍品均经两位专家独立目鉴，附检测报告。&lt;/p&gt;',
    takeStatue: stateOf(scene),
    takeHeat: heat,
    goodsIds,
  }
}

const sharedPage = '/pageCopy/pages/topicSence/topicSence'
const pages: Record<Mall, string> = {
  [main]: sharedPage,
  [Mall.digital]: sharedPage,
  [cultural]: '/culCreation/pages/culCreationAuction/culCreationAuction',
  [modern]: sharedPage,
}

export const scenePage = ({ id, mall }: Auction) => `${pages[mall]}?id=${id}`

/** What both lists of a scene tell beside their goods. */
function shared(scene: Auction, origin: string, userId = 0) {
  const code = scene.mall === cultural ? `${scene.id}-${userId}-1` : `${scene.id}-${userId}`
  return {
    shareUserImage: pageCode(origin, pages[scene.mall], { scene: code }),
    isCollect: scene.followers.has(userId),
  }
}

const lotsOf = ({ goodsIds }: Auction, sold: boolean, origin: string) =>
  goodsIds
    .map((id) => findProduct(id)!)
    .filter((one) => isSold(one) === sold)
    .map((one) => toProductSummary(one, origin))

const missing = () => reject(404, '拍场不存在')

defineEndpoints({
  'take/findByStatue'({ input: { platform }, origin }) {
    const rows = (state: number) =>
      allAuctions.value
        .filter((scene) => scene.mall === Number(platform) && stateOf(scene) === state)
        .map((scene) => sceneRow(scene, origin))
    return { before: rows(0), start: rows(1), after: rows(2) }
  },
  'take/detail'({ input: { id }, user, origin }) {
    const scene = auctionById(id)
    if (!scene) return missing()
    scene.heat++
    return {
      iteam: sceneRow(scene, origin),
      goods: lotsOf(scene, false, origin),
      ...shared(scene, origin, user?.id),
    }
  },
  'take/takeSoldGoods'({ input: { takeId }, user, origin }) {
    const scene = auctionById(takeId)
    if (!scene) return missing()
    return {
      goods: lotsOf(scene, true, origin),
      deposit: yuan(scene.deposit),
      ...shared(scene, origin, user?.id),
    }
  },
  'take/collect': requireUser(({ input: { takeId }, user }) => {
    const scene = auctionById(takeId)
    if (!scene) return missing()
    if (!scene.followers.delete(user.id)) scene.followers.add(user.id)
  }),
  'take/takeShare/:id': () => undefined,
  'take/censusOutRate': () => undefined,
})
