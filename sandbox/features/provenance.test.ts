import { readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { Mall } from '@/domain/product/records'
import { collections, exhibitions as museumExhibitions } from '@/domain/museum/exhibits'
import { exhibitionTitles } from '../art/subjects'
import { artists, articles, brands, exhibitions, getArtwork, artworks } from '../catalogue'
import { news } from '../catalogue/news'
import { allSeries } from '../catalogue/series'
import * as communityPosts from '../catalogue/communityPosts'
import { findEndpoint } from '../core/endpoints'
import { users } from '../core/users'
import { consignments } from './consignments'
import { products, findProduct } from './products'
import { liveRooms } from './live'
import { allAuctions } from './auctions'
import { seriesList } from './seriesLedger'

for (const file of readdirSync(import.meta.dirname))
  if (file.endsWith('.ts') && !file.endsWith('.test.ts')) await import(`./${file}`)

const origin = 'http://platform'
const callEndpoint = async (path: string, input = {}) => {
  const { handler, pathParams } = findEndpoint(path)!
  return handler({ input, pathParams, method: 'GET', token: '', user: users.value[0], origin })
}

/** An artwork image in a reply, with the title and artist shown next to it. `key` is the image key. */
interface DisplayedArtwork {
  endpoint: string
  key: string
  title: string
  artist?: string
}

const imageFields = ['picUrl', 'pic', 'goodsPic', 'works', 'coverImgUrl', 'url']
const parseArtKey = (url: unknown) => /^http:..platform.art.([a-z]+-\d+)(?:-\d)?\.jpg$/.exec(String(url))?.[1]

/** Finds all objects in a reply that contain the image and the name of an artwork. */
function findArtworks(endpoint: string, reply: unknown): DisplayedArtwork[] {
  if (typeof reply !== 'object' || !reply) return []
  const replyObject = reply as Record<string, unknown>
  const key = imageFields.map((field) => parseArtKey(replyObject[field])).find(Boolean)
  const nestedArtworks = Object.values(replyObject).flatMap((value) => findArtworks(endpoint, value))
  const name = replyObject.goodsName ?? replyObject.name
  if (!key || !name || /^(artist|portrait|banner)/.test(key)) return nestedArtworks
  const { author, nftStars, starName } = replyObject as {
    author?: { name: string } | null
    nftStars?: { name: string }[]
    starName?: string
  }
  const artist = author === null ? '佚名' : (author?.name ?? nftStars?.[0].name ?? starName)
  const title = String(name)
    .replace(/( · 数字藏品|·艺术品盲盒)$/, '')
    .replace(/^\S+ (?=.)|[《》]/g, '')
  return [{ endpoint, key, title, artist }, ...nestedArtworks]
}

const requests: [path: string, input?: object][] = [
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
  ...Array.from({ length: 15 }, (_, index): [string, object] => [
    'live/livesGoods',
    { roomId: 1801 + index },
  ]),
]

const displayedArtworks = (
  await Promise.all(
    requests.map(async ([path, input]) => findArtworks(path, await callEndpoint(path, input))),
  )
).flat()

test('all endpoints send the same title and artist for an artwork', () => {
  expect(displayedArtworks.length).toBeGreaterThan(500)
  const findContradictions = (field: 'title' | 'artist') => {
    const valuesByKey = new Map<string, Map<string, string>>()
    for (const { key, endpoint, [field]: value } of displayedArtworks) {
      const endpointByValue = valuesByKey.get(key) ?? new Map<string, string>()
      valuesByKey.set(key, value ? endpointByValue.set(value, endpoint) : endpointByValue)
    }
    return [...valuesByKey].filter(([, values]) => values.size > 1).map(([key, values]) => [key, ...values])
  }
  expect({ titles: findContradictions('title'), artists: findContradictions('artist') }).toEqual({
    titles: [],
    artists: [],
  })
})

test('no artwork for sale appears as an appraised item or as a museum exhibit', async () => {
  const keysForSale = new Set(displayedArtworks.map(({ key }) => key))
  const { list } = (await callEndpoint('authenticate/list', { type: 0, pageSize: 99 })) as {
    list: { pics: string }[]
  }
  const appraisedKeys = list.flatMap(({ pics }) => pics.split(',').map(parseArtKey))
  const museumKeys = [...museumExhibitions, ...collections].flatMap(({ exhibits }) =>
    exhibits.map(({ picUrl }) => /([a-z]+-\d+)\.jpg$/.exec(picUrl)?.[1]),
  )
  expect([...appraisedKeys, ...museumKeys].filter((key) => key && keysForSale.has(key))).toEqual([])
})

test('news, posts and biographies credit each artwork they mention to its real artist', () => {
  const artistByTitle = new Map(
    displayedArtworks.flatMap(({ title, artist }): [string, string][] => (artist ? [[title, artist]] : [])),
  )
  const texts = [
    ...artists.map(({ name, introduction }) => name + introduction),
    ...allSeries.map((series) => JSON.stringify(series.description)),
    ...[articles, exhibitions, news, ...Object.values(communityPosts)].flatMap((texts) =>
      Object.values(texts).map((text) => JSON.stringify(text)),
    ),
  ]
  const artistNames = artists.map(({ name }) => name)
  const wrongMentions = texts.flatMap((text) =>
    [...text.matchAll(/《(.+?)》/g)].filter(([, title]) => {
      const mentionedArtists = artistNames.filter((name) => text.includes(name))
      return (
        artistByTitle.has(title) &&
        mentionedArtists.length > 0 &&
        !mentionedArtists.includes(artistByTitle.get(title)!)
      )
    }),
  )
  expect(wrongMentions.map(([title]) => title)).toEqual([])
})

test('a digital copy costs between 0.05 % and 5 % of the price of the artwork', () => {
  const copyPrices = [
    ...products.value
      .filter(({ mall }) => mall === Mall.digital)
      .map(({ artwork, price, name }) => ({ name, ratio: price / 100 / artwork.price })),
    ...consignments.value.map(({ copy, price }) => ({ name: copy.work.name, price: price / 100 })),
    ...seriesList.value.flatMap(({ works }) =>
      works.map(({ name, priceInFen }) => ({ name, price: priceInFen / 100 })),
    ),
  ]
  const priceByName = new Map(artworks.map(({ name, price }) => [name, price]))
  const priceRatios = copyPrices.flatMap((copy) => {
    const price = priceByName.get(copy.name)
    const priceRatio = 'ratio' in copy ? copy.ratio : price && copy.price / price
    return priceRatio ? [{ name: copy.name, ratio: priceRatio }] : []
  })
  expect(priceRatios.length).toBeGreaterThan(40)
  expect(priceRatios.filter(({ ratio }) => ratio < 0.0005 || ratio > 0.05)).toEqual([])
})

test('the poster of an auction shows one of its lots', () => {
  const lotKeysByExhibition = new Map(
    allAuctions.value.map(({ exhibitionIndex, goodsIds }) => [
      exhibitionIndex,
      goodsIds.map((id) => findProduct(id)!.artwork.imageKey),
    ]),
  )
  expect(
    exhibitionTitles.filter(
      ({ lotArtKey }, index) =>
        lotKeysByExhibition.has(index) && !lotKeysByExhibition.get(index)!.includes(lotArtKey),
    ),
  ).toEqual([])
})

test('the cover of a live room shows an artwork of the brand that runs the room', () => {
  const roomsWithForeignCover = liveRooms.value.filter(({ cover, brand }) => {
    const coverBrand = cover.startsWith('room')
      ? brand
      : brands.find(({ id }) => id === getArtwork(cover).brandId)!.name
    return coverBrand !== brand
  })
  expect(roomsWithForeignCover).toEqual([])
})
