import { createHash } from 'node:crypto'
import { Medium, IssueType, SeriesType, type Creator, type Artwork as WorkRow } from '@/domain/series/records'
import { seriesTitles } from '../art/subjects'
import { artists, calculateCopyPrice } from '../catalogue'
import {
  allSeries,
  getSeriesPrice,
  getArtistIds,
  type SeriesDefinition,
  type SeriesWorkDefinition,
} from '../catalogue/series'
import { portraitNumberByName } from '../catalogue/communityPosts'
import { getAvatarUrl, findUserById, type User } from '../core/users'
import { DAY, createState, HOUR, now, formatServerTime } from '../core/state'
import { getArtUrl, toFen, toYuan } from './products'

/** A series of digital works that the platform sells in numbered copies. */
export interface Series extends Omit<SeriesDefinition, 'works'> {
  artistIds: number[]
  /** In yuan. If buyers can choose between several works, this is the price of the cheapest work. */
  price: number
  publishTime: number
  /** Start of the sale. */
  startTime?: number
  works: SeriesWork[]
}

export interface SeriesWork extends SeriesWorkDefinition {
  id: number
  series: Series
  /** Price at which the platform sells a copy. */
  priceInFen: number
}

/** The publication of a copy, or a change of its owner. */
interface HistoryEntry {
  time: number
  /** 发行 (published), 购买 (bought) or 转赠 (given away). */
  action: string
  /** In fen. Missing for gifts. */
  price?: number
  /** Id of the new owner; 0 for the publication. */
  userId: number
}

/** A numbered copy of a digital work. */
export interface Copy {
  id: number
  work: SeriesWork
  ownerId: number
  /** A copy can't be for sale and given away at the same time. */
  state: 'kept' | 'onSale' | 'giving'
  /** Newest entry first. The last entry is the publication of the series. */
  history: HistoryEntry[]
}

export const seriesList = createState(() =>
  allSeries.map((definition): Series => {
    const { id, daysSincePublished, startsInHours, seriesType } = definition
    const price = getSeriesPrice(definition)
    const series: Series = {
      ...definition,
      price,
      artistIds: getArtistIds(definition),
      publishTime: now() - daysSincePublished * DAY,
      startTime: startsInHours && now() + startsInHours * HOUR,
      works: [],
    }
    series.works = definition.works.map((work, index) => ({
      ...work,
      id: id * 100 + index + 1,
      series,
      priceInFen: toFen(
        work.originalArtwork && seriesType === SeriesType.choice
          ? calculateCopyPrice(work.originalArtwork)
          : price,
      ),
    }))
    return series
  }),
)

export const findSeriesById = (id: unknown) => seriesList.value.find((series) => series.id === Number(id))
export const findWorkById = (id: unknown) =>
  seriesList.value.flatMap(({ works }) => works).find((work) => work.id === Number(id))

type Person = Pick<User, 'id' | 'nickname' | 'avatar'>

const demoCollectors: Person[] = ['松下问', '蓝田暖玉', '半亩塘', '秋水', '石上泉', '竹里馆'].map(
  (nickname, index) => ({
    id: 900 + index,
    nickname,
    avatar: `/art/portrait-${portraitNumberByName[nickname]}.jpg`,
  }),
)

export const findPerson = (id: number): Person =>
  findUserById(id) ?? demoCollectors.find((person) => person.id === id) ?? { id, nickname: '', avatar: '' }

export const copies = createState((): Copy[] => [])
export const findCopyById = (id: unknown) => copies.value.find((copy) => copy.id === Number(id))
export const findOwnedCopies = (userId: number) => copies.value.filter(({ ownerId }) => ownerId === userId)

/** Creates a new copy, which the platform sells to the first owner. */
export function issueCopy(work: SeriesWork, ownerId: number, time = now()): Copy {
  const copy: Copy = {
    id: 10_001 + copies.value.length,
    work,
    ownerId,
    state: 'kept',
    history: [
      { time, action: '购买', price: work.priceInFen, userId: ownerId },
      { time: work.series.publishTime, action: '发行', price: work.priceInFen, userId: 0 },
    ],
  }
  copies.value.push(copy)
  return copy
}

export function transferCopy(copy: Copy, ownerId: number, action: string, price?: number, time = now()) {
  Object.assign(copy, { ownerId, state: 'kept' })
  copy.history.unshift({ time, action, price, userId: ownerId })
}

export const countSoldCopies = (work: SeriesWork) =>
  work.simulatedSaleCount + copies.value.reduce((count, copy) => count + Number(copy.work === work), 0)
export const countAvailableCopies = ({ works }: Series) =>
  works.reduce((count, work) => count + work.copyCount - countSoldCopies(work), 0)
export const hasSaleStarted = ({ startTime = 0 }: Series) => now() > startTime

/** Each available copy has the same probability, so works with many copies are drawn more often. */
export function drawRandomWork(series: Series): SeriesWork {
  let copyIndex = Math.floor(Math.random() * countAvailableCopies(series))
  return series.works.find((work) => (copyIndex -= work.copyCount - countSoldCopies(work)) < 0)!
}

/** The cover shows the work if the series has only one. Otherwise, the cover shows a slipcase with the title. */
export const getCoverUrl = ({ name, issueType, works }: Series, origin: string) =>
  getArtUrl(origin, issueType === IssueType.single ? works[0].content : `folio-${seriesTitles.indexOf(name)}`)

export function toCreators({ artistIds }: Pick<SeriesWork, 'artistIds'>, origin: string): Creator[] {
  return artistIds.map((id) => {
    const { name, portrait, introduction: desc } = artists.find((artist) => artist.id === id)!
    return { id, name, pic: getArtUrl(origin, portrait), desc }
  })
}

/** Returns the text of a written work. For pictures, videos and music, returns the URL of the file. */
function resolveContent({ type, content }: SeriesWork, origin: string): string {
  if (type === Medium.text) return content
  return type === Medium.picture ? getArtUrl(origin, content) : `${origin}/media/${content}`
}

export const toWorkRow = (work: SeriesWork, origin: string): WorkRow => ({
  id: work.id,
  name: work.name,
  type: work.type,
  works: resolveContent(work, origin),
  nftStars: toCreators(work, origin),
})

/** Price in yuan, or 0 if users can't buy the work itself, but only a random work of the series. */
export const getDisplayedPrice = ({ series, priceInFen }: SeriesWork) =>
  series.seriesType === SeriesType.draw ? 0 : toYuan(priceInFen)

export const toChainId = (text: string) => `0x${createHash('sha1').update(text).digest('hex')}`

/** Converts a history entry to the JSON text that is stored for it on the blockchain. */
export function toChainContent(
  { time, action, price, userId }: HistoryEntry,
  copy: Copy,
  origin: string,
): string {
  const [artist] = toCreators(copy.work, origin)
  const person = findPerson(userId)
  const owner = userId
    ? { user: person.nickname, usePic: getAvatarUrl(person, origin) }
    : { user: artist.name, usePic: artist.pic }
  const type = price === undefined ? action : `${action}/n￥${toYuan(price)}`
  return JSON.stringify({ time: formatServerTime(time), content: { type, ...owner } })
}
