import { createHash } from 'node:crypto'
import { Medium, IssueType, SeriesType, type Star, type Work as WorkRow } from '@/domain/series/records'
import { seriesTitles } from '../art/subjects'
import { artists, copyPrice } from '../catalogue'
import {
  allSeries,
  priceOfSeries,
  starsOfSeries,
  type IssuedSeries,
  type IssuedWork,
} from '../catalogue/series'
import { collectors } from '../catalogue/talk'
import { avatarOf, userById, type User } from '../core/users'
import { DAY, createState, HOUR, now, formatServerTime } from '../core/state'
import { artUrl, fen, yuan } from './products'

/** A series with its works; what is sold of them is counted from the copies. */
export interface Series extends Omit<IssuedSeries, 'works'> {
  /** Ids of artists. */
  stars: number[]
  /** Yuan; of single works that of the cheapest. */
  price: number
  publishTime: number
  startTime?: number
  works: Work[]
}

export interface Work extends IssuedWork {
  id: number
  series: Series
  /** Fen for a copy, as it came out. */
  fen: number
}

interface Entry {
  time: number
  action: string
  /** Fen; nothing for a gift. */
  price?: number
  userId: number
}

/** One numbered copy: it has one owner, and every list of both sides is read from here. */
export interface Copy {
  id: number
  work: Work
  ownerId: number
  /** It can't be sold and given away at once. */
  state: 'kept' | 'onSale' | 'giving'
  /** Newest first; the last one is its issue. */
  history: Entry[]
}

export const seriesLedger = createState(() =>
  allSeries.map((issued): Series => {
    const { id, age, startsIn, seriesType } = issued
    const price = priceOfSeries(issued)
    const series: Series = {
      ...issued,
      price,
      stars: starsOfSeries(issued),
      publishTime: now() - age * DAY,
      startTime: startsIn && now() + startsIn * HOUR,
      works: [],
    }
    series.works = issued.works.map((work, place) => ({
      ...work,
      id: id * 100 + place + 1,
      series,
      fen: fen(work.original && seriesType === SeriesType.works ? copyPrice(work.original) : price),
    }))
    return series
  }),
)

export const seriesById = (id: unknown) => seriesLedger.value.find((one) => one.id === Number(id))
export const workById = (id: unknown) =>
  seriesLedger.value.flatMap(({ works }) => works).find((one) => one.id === Number(id))

type Person = Pick<User, 'id' | 'nickname' | 'avatar'>

/** Collectors who have no phone here. */
const strangers: Person[] = ['松下问', '蓝田暖玉', '半亩塘', '秋水', '石上泉', '竹里馆'].map(
  (nickname, place) => ({ id: 900 + place, nickname, avatar: `/art/portrait-${collectors[nickname]}.jpg` }),
)

export const personOf = (id: number): Person =>
  userById(id) ?? strangers.find((one) => one.id === id) ?? { id, nickname: '', avatar: '' }

export const copies = createState((): Copy[] => [])
export const copyById = (id: unknown) => copies.value.find((one) => one.id === Number(id))
export const copiesOf = (userId: number) => copies.value.filter(({ ownerId }) => ownerId === userId)

/** A copy that the platform sells. */
export function issue(work: Work, ownerId: number, time = now()): Copy {
  const copy: Copy = {
    id: 10_001 + copies.value.length,
    work,
    ownerId,
    state: 'kept',
    history: [
      { time, action: '购买', price: work.fen, userId: ownerId },
      { time: work.series.publishTime, action: '发行', price: work.fen, userId: 0 },
    ],
  }
  copies.value.push(copy)
  return copy
}

export function handOver(copy: Copy, ownerId: number, action: string, price?: number, time = now()) {
  Object.assign(copy, { ownerId, state: 'kept' })
  copy.history.unshift({ time, action, price, userId: ownerId })
}

export const soldOf = (work: Work) =>
  work.sold + copies.value.reduce((count, copy) => count + Number(copy.work === work), 0)
export const leftOf = ({ works }: Series) =>
  works.reduce((count, work) => count + work.issued - soldOf(work), 0)
export const isOnSale = ({ startTime = 0 }: Series) => now() > startTime

/** What a draw brings: each copy that is left is as likely as any other. */
export function draw(series: Series): Work {
  let place = Math.floor(Math.random() * leftOf(series))
  return series.works.find((work) => (place -= work.issued - soldOf(work)) < 0)!
}

/** A single work stands for itself; a series has the picture of its case, which nobody takes for one of its works. */
export const coverOf = ({ name, issueType, works }: Series, origin: string) =>
  artUrl(origin, issueType === IssueType.single ? works[0].content : `folio-${seriesTitles.indexOf(name)}`)

export function starsOf({ stars }: Pick<Work, 'stars'>, origin: string): Star[] {
  return stars.map((id) => {
    const { name, portrait, introduction: desc } = artists.find((one) => one.id === id)!
    return { id, name, pic: artUrl(origin, portrait), desc }
  })
}

function contentOf({ type, content }: Work, origin: string): string {
  if (type === Medium.text) return content
  return type === Medium.picture ? artUrl(origin, content) : `${origin}/media/${content}`
}

export const workRow = (work: Work, origin: string): WorkRow => ({
  id: work.id,
  name: work.name,
  type: work.type,
  works: contentOf(work, origin),
  nftStars: starsOf(work, origin),
})

/** Of a drawn work nobody can name the price. */
export const priceOf = ({ series, fen }: Work) => (series.seriesType === SeriesType.draw ? 0 : yuan(fen))

export const chainId = (text: string) => `0x${createHash('sha1').update(text).digest('hex')}`

/** A line of a copy's history as the chain keeps it. */
export function chainContent({ time, action, price, userId }: Entry, copy: Copy, origin: string): string {
  const [star] = starsOf(copy.work, origin)
  const person = personOf(userId)
  const who = userId
    ? { user: person.nickname, usePic: avatarOf(person, origin) }
    : { user: star.name, usePic: star.pic }
  const type = price === undefined ? action : `${action}/n￥${yuan(price)}`
  return JSON.stringify({ time: formatServerTime(time), content: { type, ...who } })
}
