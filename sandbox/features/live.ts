import { LiveStatus, type LiveCategoryRow, type LiveGoodsRow, type LiveRoomRow } from '@/domain/live/records'
import { Mall, SaleType } from '@/domain/product/records'
import { brands } from '../catalogue'
import { defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import type { User } from '../core/users'
import { DAY, createState, HOUR, MINUTE, now } from '../core/state'
import { artUrl, currentPrice, products, yuan, type Product } from './products'

/** From a room's id to the number that following and counting go by. */
const NUMBERS = 1000

const FOLLOWED = 0
const ALL = 999
const HISTORY = 998

const HALF = 30 * MINUTE
const LENGTH = 3 * HOUR

const categories: LiveCategoryRow[] = [
  { id: ALL, name: '精选' },
  { id: 1, name: '书画' },
  { id: 2, name: '瓷器' },
  { id: 3, name: '玉与铜' },
  { id: 4, name: '油画版画' },
  { id: 5, name: '文创家居' },
  { id: HISTORY, name: '往期' },
]

export interface LiveRoom {
  id: number
  category: number
  name: string
  host: string
  brand: string
  /** art key */
  cover: string
  viewers: number
  likes: number
  startTime: number
  /** A state that the clock does not give. */
  status?: number
  /** Shown by WeChat's live player. */
  inPlayer?: boolean
}

/** A time of a day from now on. */
const evening = (days: number, hour: number) => new Date(now()).setHours(hour, 30, 0, 0) + days * DAY
const ago = (hours: number) => Math.floor(now() / HALF) * HALF - hours * HOUR

type Programme = [
  category: number,
  name: string,
  host: string,
  brand: string,
  cover: string,
  viewers: number,
  startTime: number,
  status?: number,
  inPlayer?: boolean,
]

const programme = (): Programme[] => [
  [2, '开窑现场：单色釉瓶一起看', '许澄', '澄泥堂', 'room-1', 12345, ago(1)],
  [1, '画家在场：一张山水的最后三笔', '周岫', '云岫山房', 'room-0', 8912, ago(0.5)],
  [3, '炉火温润：铜炉皮色怎么养', '严吉', '吉金阁', 'bronze-4', 3264, ago(1.5)],
  [5, '青花兔手办涂装夜，边画边聊', '小团', '墨屿文创', 'toy-0', 968, ago(1)],
  [2, '茶席歇一歇，稍后看盖碗', '沈时', '四时文房', 'room-4', 1207, ago(1), LiveStatus.paused],
  [3, '对灯细看：一块清代玉牌', '陆抱璞', '抱璞斋', 'jade-2', 0, evening(1, 19)],
  [1, '写一副自己的门联', '程松烟', '松烟书社', 'room-6', 0, evening(2, 14)],
  [4, '从一张风景开始收藏油画', '江北', '七楼空间', 'oil-3', 0, evening(2, 20)],
  [4, '版画为什么要编号', '阿拾', '墙上见', 'print-0', 20418, ago(27)],
  [5, '一把圈椅里的榫与卯', '鲁拙', '拙朴堂', 'furniture-0', 15730, ago(51)],
  [1, '荷与梅：花鸟小品赏析', '方塘', '半亩方塘', 'room-3', 6421, ago(74)],
  [2, '一只梅瓶要过几道关', '青禾', '青窑计划', 'room-9', 9876, ago(98)],
  [1, '上一季手札专场', '程松烟', '松烟书社', 'room-8', 310, ago(800), LiveStatus.expired],
  [3, '一只簋的纹饰从哪里看起', '史砺', '铸史堂', 'bronze-2', 2386, ago(0.5), undefined, true],
  [3, '谷纹璧：沁色与包浆', '陆抱璞', '抱璞斋', 'jade-0', 0, evening(1, 20), undefined, true],
]

export const liveRooms = createState((): LiveRoom[] =>
  programme().map(([category, name, host, brand, cover, viewers, startTime, status, inPlayer], at) => ({
    id: 801 + at,
    category,
    name,
    host,
    brand,
    cover,
    viewers,
    likes: viewers * 3 + at,
    startTime,
    status,
    inPlayer,
  })),
)

/** Each has its film under `media/rooms`: `assets/rooms.mts` makes them. */
export const roomCovers = () => liveRooms.value.map(({ cover }) => cover)

export function statusOf({ status, startTime }: LiveRoom) {
  if (status) return status
  if (now() < startTime) return LiveStatus.ahead
  return now() < startTime + LENGTH ? LiveStatus.live : LiveStatus.replay
}

/** What runs stands before what is to come, and that before what is over. */
const { live, paused, ahead, replay, expired } = LiveStatus
const order: number[] = [live, paused, ahead, replay, expired]
const placeOf = (room: LiveRoom) => order.indexOf(statusOf(room))

export const filmOf = ({ cover }: LiveRoom, origin: string) => `${origin}/media/rooms/${cover}.mp4`

function liveRoomRow(room: LiveRoom, origin: string): LiveRoomRow {
  const { id, name, host, brand, cover, viewers, startTime, inPlayer } = room
  const status = statusOf(room)
  const film = inPlayer ? null : filmOf(room, origin)
  return {
    id,
    roomId: id + NUMBERS,
    name,
    brandName: brand,
    brandPic: artUrl(origin, brands.find((one) => one.name === brand)!.logo),
    feedsImg: artUrl(origin, cover),
    hot: viewers > 8000,
    type: inPlayer ? 0 : 1,
    playDomain: film,
    status,
    count: viewers,
    startTime: startTime / 1000,
    anchorName: host,
    replayAddress: (status === LiveStatus.replay && film) || '',
  }
}

/** The rooms that users follow, by their numbers. */
const follows = createState(() => new Map([[1, new Set([1801, 1803, 1806])]]))

const isIn = (category: number, room: LiveRoom, user?: User) =>
  category === ALL ||
  (category === FOLLOWED && follows.value.get(user?.id ?? 0)?.has(room.id + NUMBERS)) ||
  category === room.category ||
  (category === HISTORY && statusOf(room) === LiveStatus.replay)

export const roomOf = ({ roomId }: Fields) =>
  liveRooms.value.find(({ id }) => id + NUMBERS === Number(roomId))

/** What the rooms of a category talk about. */
const manners: Record<number, RegExp> = {
  1: /^(ink|calligraphy)/,
  2: /^porcelain/,
  3: /^(jade|bronze)/,
  4: /^(oil|print)/,
  5: /^(toy|furniture)/,
}
const OFFERED = 6

const offered = ({ id, category }: LiveRoom) => {
  const fitting = products.value.filter(
    ({ work, saleType }) => saleType === SaleType.fixed && manners[category].test(work.art),
  )
  const first = (id * OFFERED) % Math.max(1, fitting.length)
  return [...fitting.slice(first), ...fitting.slice(0, first)].slice(0, OFFERED)
}

const detailPages: Record<Mall, string> = {
  [Mall.main]: 'pages/goods/goods',
  [Mall.digital]: 'pages/goods/goods',
  [Mall.cultural]: 'culCreation/pages/goodsDetail/goodsDetail',
  [Mall.modern]: 'modernArt/pages/goods/goods',
}

const goodsRow = (one: Product, origin: string): LiveGoodsRow => ({
  goodsId: one.id,
  coverImgUrl: artUrl(origin, one.work.art),
  name: one.name,
  goodsSn: one.goodsSn,
  price: yuan(currentPrice(one)),
  url: `${detailPages[one.mall]}?id=${one.id}`,
})

defineEndpoints({
  'live/getLiveCate': () => categories,
  'live/getLiveInfo': ({ input, origin, user }) =>
    liveRooms.value
      .filter((room) => isIn(Number(input.categoryId), room, user))
      .sort((one, other) => placeOf(one) - placeOf(other))
      .slice(0, Number(input.limit))
      .map((room) => liveRoomRow(room, origin)),
  'live/detail': ({ input, origin }) => {
    const room = liveRooms.value.find(({ id }) => id === Number(input.id))
    return room ? liveRoomRow(room, origin) : null
  },
  'live/getCount': ({ input }) => roomOf(input)?.likes ?? 0,
  'live/addCount': requireUser(({ input }) => {
    const room = roomOf(input)
    if (room) room.likes++
    return null
  }),
  'live/addPeople': ({ input }) => {
    const room = roomOf(input)
    if (room) room.viewers++
    return null
  },
  'live/getPeople': ({ input }) => roomOf(input)?.viewers ?? 0,
  'live/livesGoods': ({ input, origin }) => {
    const room = roomOf(input)
    return room ? offered(room).map((one) => goodsRow(one, origin)) : []
  },
  // "false" comes with a subscription that the live player knows of, "true" without one
  'live/follow': requireUser(({ input, user }) => {
    const numbers = follows.value.get(user.id) ?? new Set()
    follows.value.set(user.id, numbers)
    const number = Number(input.roomId)
    const isFollowing = input.isFollow === 'false'
    if (numbers.has(number) === isFollowing) return {}
    if (isFollowing) numbers.add(number)
    else numbers.delete(number)
    return { type: isFollowing ? 'add' : 'delete' }
  }),
  'live/liveKeyWord': () => ['加微信', '私下交易', '刷单', '代购返利', '骗子'],
})
