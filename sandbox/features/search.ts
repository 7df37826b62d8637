import { Mall, SaleType } from '@/domain/product/records'
import { artists, type Artist } from '../catalogue'
import { reject, defineEndpoints, requireUser } from '../core/endpoints'
import { createState } from '../core/state'
import { artUrl, products, toProductSummary } from './products'
import { escaped } from './productDetails'

/** Keywords by user, the newest first. */
const searched = createState(() => new Map<number, string[]>())
/** Artists that a user follows. */
const followed = createState(() => new Map<number, Set<number>>([[1, new Set([12, 19])]]))

export function remember(userId: number, keyword: string) {
  const before = searched.value.get(userId) ?? []
  searched.value.set(userId, [keyword, ...before.filter((one) => one !== keyword)])
}

const hot: Record<number, string[]> = {
  [Mall.main]: ['青花', '梅瓶', '山水', '香炉', '手镯', '圈椅'],
  [Mall.cultural]: ['手办', '品茗杯', '锦鲤', '福猫', '平安扣'],
  [Mall.modern]: ['海景', '版画', '抽象', '雕塑', '静物'],
}

const artistRow = (artist: Artist, origin: string) => ({
  id: artist.id,
  name: artist.name,
  pic: artUrl(origin, artist.portrait),
  sign: artist.signed,
  desc: escaped(`<p>${artist.introduction}</p>`),
  background: artUrl(origin, artist.background),
  goods: products.value
    .filter(({ work, mall }) => work.artist === artist.id && mall === Mall.cultural)
    .slice(0, 6)
    .map((one) => toProductSummary(one, origin)),
})

/** Artists with works in the mall, those with most of them first. */
function artistsOf(platform: unknown): Artist[] {
  const count = ({ id }: Artist) =>
    products.value.filter(
      ({ work, mall }) => work.artist === id && mall === Number(platform ?? Mall.cultural),
    ).length
  return artists.filter(count).sort((one, other) => count(other) - count(one))
}

defineEndpoints({
  'search/index'({ input: { platform }, user }) {
    const digital = products.value.filter(({ saleType }) => saleType === SaleType.digital)
    const keywords =
      Number(platform) === Mall.digital
        ? digital.slice(0, 6).map(({ name }) => name)
        : (hot[Number(platform)] ?? hot[Mall.main])
    return {
      historyKeywordList: ((user && searched.value.get(user.id)) ?? []).map((keyword) => ({ keyword })),
      defaultKeyword: { keyword: keywords[0] },
      hotKeywordList: keywords.map((keyword, at) => ({ id: at + 1, keyword, is_hot: at < 2 ? 1 : 0 })),
    }
  },
  'search/helper'({ input }) {
    const found = products.value.filter(
      ({ name, mall }) => mall === Number(input.platform ?? mall) && name.includes(String(input.keyword)),
    )
    return [...new Set(found.map(({ name }) => name))].slice(0, 10)
  },
  'search/clearhistory'({ user }) {
    if (user) searched.value.delete(user.id)
  },

  'author/list': ({ input: { platform, name = '' }, origin }) =>
    artistsOf(platform)
      .filter((artist) => artist.name.includes(String(name)))
      .map((artist) => artistRow(artist, origin)),
  'author/recommend': ({ input, origin }) =>
    artistsOf(input.platform)
      .filter(({ signed }) => signed)
      .slice(0, 8)
      .map((artist) => artistRow(artist, origin)),
  /** GET tells whom the user follows, POST follows and unfollows in turn. */
  'author/subscribe': requireUser(({ method, input, user, origin }) => {
    const own = followed.value.get(user.id) ?? new Set()
    if (method === 'GET')
      return artists.filter(({ id }) => own.has(id)).map((artist) => artistRow(artist, origin))
    const id = Number(input.id)
    if (!artists.some((artist) => artist.id === id)) return reject(402, '艺术家不存在')
    if (!own.delete(id)) own.add(id)
    followed.value.set(user.id, own)
    return []
  }),

  'channel/channelCode/select': ({ input }) => ({
    channelUrl: `https://velmora.example/channel/${String(input.id)}`,
  }),
})
