import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { Mall } from '@/domain/product/records'
import { collections, exhibitions as shows } from '@/domain/museum/showcase'
import { exhibitionTitles } from '../art/subjects'
import { artists, articles, brands, exhibitions, workOf, works } from '../catalogue'
import { news } from '../catalogue/news'
import { allSeries } from '../catalogue/series'
import * as talk from '../catalogue/talk'
import { findEndpoint } from '../core/endpoints'
import { users } from '../core/users'
import { consignments } from './consignments'
import { products, findProduct } from './products'
import { liveRooms } from './live'
import { allAuctions } from './auctions'
import { seriesLedger } from './seriesLedger'

for (const file of readdirSync(import.meta.dirname))
  if (file.endsWith('.ts') && !file.endsWith('.test.ts')) await import(`./${file}`)

const origin = 'http://platform'
const ask = async (path: string, input = {}) => {
  const { handler, values } = findEndpoint(path)!
  return handler({ input, values, method: 'GET', token: '', user: users.value[0], origin })
}

/** A picture that somebody sees, with what is said beside it. */
interface Sight {
  place: string
  key: string
  title: string
  maker?: string
}

const pictures = ['picUrl', 'pic', 'goodsPic', 'works', 'coverImgUrl', 'url']
const keyIn = (address: unknown) =>
  /^http:..platform.art.([a-z]+-\d+)(?:-\d)?\.jpg$/.exec(String(address))?.[1]

/** All rows of a reply that show a single work under a name. */
function sightsIn(place: string, reply: unknown): Sight[] {
  if (typeof reply !== 'object' || !reply) return []
  const row = reply as Record<string, unknown>
  const key = pictures.map((field) => keyIn(row[field])).find(Boolean)
  const within = Object.values(row).flatMap((value) => sightsIn(place, value))
  const name = row.goodsName ?? row.name
  if (!key || !name || /^(artist|portrait|banner)/.test(key)) return within
  const { author, nftStars, starName } = row as {
    author?: { name: string } | null
    nftStars?: { name: string }[]
    starName?: string
  }
  const maker = author === null ? '佚名' : (author?.name ?? nftStars?.[0].name ?? starName)
  const title = String(name)
    .replace(/( · 数字藏品|·艺术品盲盒)$/, '')
    .replace(/^\S+ (?=.)|[《》]/g, '')
  return [{ place, key, title, maker }, ...within]
}

const calls: [path: string, input?: object][] = [
  ...[0, 1, 3, 4].map((tradingPlatform): [string, object] => ['goods/list', { tradingPlatform, limit: 999 }]),
  ...[301, 302, 303, 304, 305, 306, 307, 308, 309, 310].flatMap((id): [string, object][] => [
    ['take/detail', { id }],
    ['take/takeSoldGoods', { takeId: id }],
  ]),
  ...allSeries.map(({ id }): [string] => [`series/${id}`]),
  ...artists.map(({ id }): [string] => [`series/star/works/${id}`]),
  ['series/works/sell'],
  ['goods/getDigitIndex', { limit: 999 }],
  ['goods/getMyCollection'],
  ['box/goodsList'],
  ['order/list', { showType: 0, limit: 99 }],
  ...Array.from({ length: 15 }, (_, at): [string, object] => ['live/livesGoods', { roomId: 1801 + at }]),
]

const sights = (
  await Promise.all(calls.map(async ([path, input]) => sightsIn(path, await ask(path, input))))
).flat()

test('a work has one title and one maker, wherever it is seen', () => {
  expect(sights.length).toBeGreaterThan(500)
  const said = (what: 'title' | 'maker') => {
    const seen = new Map<string, Map<string, string>>()
    for (const { key, place, [what]: word } of sights) {
      const words = seen.get(key) ?? new Map<string, string>()
      seen.set(key, word ? words.set(word, place) : words)
    }
    return [...seen].filter(([, words]) => words.size > 1).map(([key, words]) => [key, ...words])
  }
  expect({ titles: said('title'), makers: said('maker') }).toEqual({ titles: [], makers: [] })
})

test('pictures of what collectors and museums have are of nothing that is sold here', async () => {
  const sold = new Set(sights.map(({ key }) => key))
  const { list } = (await ask('authenticate/list', { type: 0, pageSize: 99 })) as { list: { pics: string }[] }
  const theirs = list.flatMap(({ pics }) => pics.split(',').map(keyIn))
  const shown = [...shows, ...collections].flatMap(({ works }) =>
    works.map(({ picUrl }) => /([a-z]+-\d+)\.jpg$/.exec(picUrl)?.[1]),
  )
  expect([...theirs, ...shown].filter((key) => key && sold.has(key))).toEqual([])
})

test('a text names a work together with who made it', () => {
  const makers = new Map(
    sights.flatMap(({ title, maker }): [string, string][] => (maker ? [[title, maker]] : [])),
  )
  const told = [
    ...artists.map(({ name, introduction }) => name + introduction),
    ...allSeries.map((series) => JSON.stringify(series.about)),
    ...[articles, exhibitions, news, ...Object.values(talk)].flatMap((texts) =>
      Object.values(texts).map((text) => JSON.stringify(text)),
    ),
  ]
  const names = artists.map(({ name }) => name)
  const wrong = told.flatMap((text) =>
    [...text.matchAll(/《(.+?)》/g)].filter(([, title]) => {
      const named = names.filter((name) => text.includes(name))
      return makers.has(title) && named.length > 0 && !named.includes(makers.get(title)!)
    }),
  )
  expect(wrong.map(([title]) => title)).toEqual([])
})

test('a digital copy costs a small part of the work', () => {
  const copies = [
    ...products.value
      .filter(({ mall }) => mall === Mall.digital)
      .map(({ work, price, name }) => ({ name, share: price / 100 / work.price })),
    ...consignments.value.map(({ copy, price }) => ({ name: copy.work.name, price: price / 100 })),
    ...seriesLedger.value.flatMap(({ works }) => works.map(({ name, fen }) => ({ name, price: fen / 100 }))),
  ]
  const prices = new Map(works.map(({ name, price }) => [name, price]))
  const shares = copies.flatMap((copy) => {
    const price = prices.get(copy.name)
    const share = 'share' in copy ? copy.share : price && copy.price / price
    return share ? [{ name: copy.name, share }] : []
  })
  expect(shares.length).toBeGreaterThan(40)
  expect(shares.filter(({ share }) => share < 0.0005 || share > 0.05)).toEqual([])
})

test('the poster of a sale shows one of its lots', () => {
  const keys = new Map(
    allAuctions.value.map(({ art, goodsIds }) => [art, goodsIds.map((id) => findProduct(id)!.work.art)]),
  )
  expect(exhibitionTitles.filter(({ lot }, at) => keys.has(at) && !keys.get(at)!.includes(lot))).toEqual([])
})

test('a live room has pieces of its own house on its cover', () => {
  const others = liveRooms.value.filter(({ cover, brand }) => {
    const house = cover.startsWith('room') ? brand : brands.find(({ id }) => id === workOf(cover).brand)!.name
    return house !== brand
  })
  expect(others).toEqual([])
})
