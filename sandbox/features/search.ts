import { Mall, SaleType } from '@/domain/product/records'
import { artists, type Artist } from '../catalogue'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { createState } from '../core/state'
import { getArtUrl, products, toProductSummary } from './products'
import { escapeHtml } from './productDetails'

/** Newest keyword first. */
const searchHistoryByUserId = createState(() => new Map<number, string[]>())
const followedArtistIdsByUserId = createState(() => new Map<number, Set<number>>([[1, new Set([12, 19])]]))

export function saveSearch(userId: number, keyword: string) {
  const previousKeywords = searchHistoryByUserId.value.get(userId) ?? []
  searchHistoryByUserId.value.set(userId, [
    keyword,
    ...previousKeywords.filter((previousKeyword) => previousKeyword !== keyword),
  ])
}

const popularKeywordsByMall: Record<number, string[]> = {
  [Mall.main]: ['青花', '梅瓶', '山水', '香炉', '手镯', '圈椅'],
  [Mall.cultural]: ['手办', '品茗杯', '锦鲤', '福猫', '平安扣'],
  [Mall.modern]: ['海景', '版画', '抽象', '雕塑', '静物'],
}

const toArtistRow = (artist: Artist, origin: string) => ({
  id: artist.id,
  name: artist.name,
  pic: getArtUrl(origin, artist.portrait),
  sign: artist.isContractArtist,
  desc: escapeHtml(`<p>${artist.introduction}</p>`),
  background: getArtUrl(origin, artist.background),
  goods: products.value
    .filter(({ artwork, mall }) => artwork.artistId === artist.id && mall === Mall.cultural)
    .slice(0, 6)
    .map((product) => toProductSummary(product, origin)),
})

/** Finds the artists whose products the mall sells. Those with the most products come first. */
function findArtists(platform: unknown): Artist[] {
  const countProducts = ({ id }: Artist) =>
    products.value.filter(
      ({ artwork, mall }) => artwork.artistId === id && mall === Number(platform ?? Mall.cultural),
    ).length
  return artists.filter(countProducts).sort((a, b) => countProducts(b) - countProducts(a))
}

defineEndpoints({
  'search/index'({ input: { platform }, user }) {
    const collectibles = products.value.filter(({ saleType }) => saleType === SaleType.digital)
    const keywords =
      Number(platform) === Mall.digital
        ? collectibles.slice(0, 6).map(({ name }) => name)
        : (popularKeywordsByMall[Number(platform)] ?? popularKeywordsByMall[Mall.main])
    return {
      historyKeywordList: ((user && searchHistoryByUserId.value.get(user.id)) ?? []).map((keyword) => ({
        keyword,
      })),
      defaultKeyword: { keyword: keywords[0] },
      hotKeywordList: keywords.map((keyword, index) => ({
        id: index + 1,
        keyword,
        is_hot: index < 2 ? 1 : 0,
      })),
    }
  },
  'search/helper'({ input }) {
    const matchingProducts = products.value.filter(
      ({ name, mall }) => mall === Number(input.platform ?? mall) && name.includes(String(input.keyword)),
    )
    return [...new Set(matchingProducts.map(({ name }) => name))].slice(0, 10)
  },
  'search/clearhistory'({ user }) {
    if (user) searchHistoryByUserId.value.delete(user.id)
  },

  'author/list': ({ input: { platform, name = '' }, origin }) =>
    findArtists(platform)
      .filter((artist) => artist.name.includes(String(name)))
      .map((artist) => toArtistRow(artist, origin)),
  'author/recommend': ({ input, origin }) =>
    findArtists(input.platform)
      .filter(({ isContractArtist }) => isContractArtist)
      .slice(0, 8)
      .map((artist) => toArtistRow(artist, origin)),
  /**
   * GET returns the artists whom the user follows. POST makes the user follow an artist, or stop following the artist.
   */
  'author/subscribe': requireUser(({ method, input, user, origin }) => {
    const artistIds = followedArtistIdsByUserId.value.get(user.id) ?? new Set()
    if (method === 'GET')
      return artists.filter(({ id }) => artistIds.has(id)).map((artist) => toArtistRow(artist, origin))
    const id = Number(input.id)
    if (!artists.some((artist) => artist.id === id)) return reject(402, '艺术家不存在')
    if (!artistIds.delete(id)) artistIds.add(id)
    followedArtistIdsByUserId.value.set(user.id, artistIds)
    return []
  }),

  'channel/channelCode/select': ({ input }) => ({
    channelUrl: `https://velmora.example/channel/${String(input.id)}`,
  }),
})
