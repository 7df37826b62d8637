import {
  LiveStatus,
  type LiveCategoryRow,
  type LiveProductRow,
  type LiveRoomRow,
} from '@/domain/live/records'
import { Mall, SaleType } from '@/domain/product/records'
import { brands } from '../catalogue'
import { defineEndpoints, requireUser, type JsonObject } from '../core/endpoints'
import type { User } from '../core/users'
import { DAY, createState, HOUR, MINUTE, now } from '../core/state'
import { getArtUrl, getCurrentPrice, isSold, products, toYuan, type Product } from './products'

/** Some endpoints identify a live room by its number instead of its id. The number is the id plus this offset. */
const ROOM_NUMBER_OFFSET = 1000

const FOLLOWED_CATEGORY_ID = 0
const ALL_CATEGORY_ID = 999
const REPLAY_CATEGORY_ID = 998

const HALF_HOUR = 30 * MINUTE
const STREAM_DURATION = 3 * HOUR

const categoryRows: LiveCategoryRow[] = [
  { id: ALL_CATEGORY_ID, name: '精选' },
  { id: 1, name: '书画' },
  { id: 2, name: '瓷器' },
  { id: 3, name: '玉与铜' },
  { id: 4, name: '油画版画' },
  { id: 5, name: '文创家居' },
  { id: REPLAY_CATEGORY_ID, name: '往期' },
]

export interface LiveRoom {
  id: number
  categoryId: number
  name: string
  /** Name of the presenter. */
  host: string
  /** Name of the brand that runs the room. */
  brand: string
  /** Image key, such as `room-1`. */
  cover: string
  viewerCount: number
  likeCount: number
  startTime: number
  /** Set only for paused and expired rooms. `getRoomStatus` derives the other statuses from the start time. */
  status?: number
  /** Whether the room is shown in WeChat's live player. */
  isInPlayer?: boolean
}

/** Returns the start time of a future stream: half past `hour`, in `days` days. */
const getFutureStreamTime = (days: number, hour: number) =>
  new Date(now()).setHours(hour, 30, 0, 0) + days * DAY
/** Returns the start time of a past stream, rounded down to a full or half hour. */
const getPastStreamTime = (hoursAgo: number) => Math.floor(now() / HALF_HOUR) * HALF_HOUR - hoursAgo * HOUR

type RoomDefinition = [
  categoryId: number,
  name: string,
  host: string,
  brand: string,
  cover: string,
  viewerCount: number,
  startTime: number,
  status?: number,
  isInPlayer?: boolean,
]

const createRoomDefinitions = (): RoomDefinition[] => [
  [2, '开窑现场：单色釉瓶一起看', '许澄', '澄泥堂', 'room-1', 12345, getPastStreamTime(1)],
  [1, '画家在场：一张山水的最后三笔', '周岫', '云岫山房', 'room-0', 8912, getPastStreamTime(0.5)],
  [3, '炉火温润：铜炉皮色怎么养', '严吉', '吉金阁', 'bronze-4', 3264, getPastStreamTime(1.5)],
  [5, '青花兔手办涂装夜，边画边聊', '小团', '墨屿文创', 'toy-0', 968, getPastStreamTime(1)],
  [2, '茶席歇一歇，稍后看盖碗', '沈时', '四时文房', 'room-4', 1207, getPastStreamTime(1), LiveStatus.paused],
  [3, '对灯细看：一块清代玉牌', '陆抱璞', '抱璞斋', 'jade-2', 0, getFutureStreamTime(1, 19)],
  [1, '写一副自己的门联', '程松烟', '松烟书社', 'room-6', 0, getFutureStreamTime(2, 14)],
  [4, '从一张风景开始收藏油画', '江北', '七楼空间', 'oil-3', 0, getFutureStreamTime(2, 20)],
  [4, '版画为什么要编号', '阿拾', '墙上见', 'print-0', 20418, getPastStreamTime(27)],
  [5, '一把圈椅里的榫与卯', '鲁拙', '拙朴堂', 'furniture-0', 15730, getPastStreamTime(51)],
  [1, '荷与梅：花鸟小品赏析', '方塘', '半亩方塘', 'room-3', 6421, getPastStreamTime(74)],
  [2, '一只梅瓶要过几道关', '青禾', '青窑计划', 'room-9', 9876, getPastStreamTime(98)],
  [1, '上一季手札专场', '程松烟', '松烟书社', 'room-8', 310, getPastStreamTime(800), LiveStatus.expired],
  [3, '一只簋的纹饰从哪里看起', '史砺', '铸史堂', 'bronze-2', 2386, getPastStreamTime(0.5), undefined, true],
  [3, '谷纹璧：沁色与包浆', '陆抱璞', '抱璞斋', 'jade-0', 0, getFutureStreamTime(1, 20), undefined, true],
]

export const liveRooms = createState((): LiveRoom[] =>
  createRoomDefinitions().map(
    ([categoryId, name, host, brand, cover, viewerCount, startTime, status, isInPlayer], index) => ({
      id: 801 + index,
      categoryId,
      name,
      host,
      brand,
      cover,
      viewerCount,
      likeCount: viewerCount * 3 + index,
      startTime,
      status,
      isInPlayer,
    }),
  ),
)

/** Image keys of all covers, from which `assets/liveRoomVideos.mts` generates the videos in `media/rooms`. */
export const listRoomCovers = () => liveRooms.value.map(({ cover }) => cover)

export function getRoomStatus({ status, startTime }: LiveRoom) {
  if (status) return status
  if (now() < startTime) return LiveStatus.upcoming
  return now() < startTime + STREAM_DURATION ? LiveStatus.live : LiveStatus.replay
}

const { live, paused, upcoming, replay, expired } = LiveStatus
/** Lists show the rooms in this order. */
const statusOrder: number[] = [live, paused, upcoming, replay, expired]
const getSortPosition = (room: LiveRoom) => statusOrder.indexOf(getRoomStatus(room))

export const getVideoUrl = ({ cover }: LiveRoom, origin: string) => `${origin}/media/rooms/${cover}.mp4`

function toLiveRoomRow(room: LiveRoom, origin: string): LiveRoomRow {
  const { id, name, host, brand, cover, viewerCount, startTime, isInPlayer } = room
  const status = getRoomStatus(room)
  const video = isInPlayer ? null : getVideoUrl(room, origin)
  return {
    id,
    roomId: id + ROOM_NUMBER_OFFSET,
    name,
    brandName: brand,
    brandPic: getArtUrl(origin, brands.find((otherBrand) => otherBrand.name === brand)!.logo),
    feedsImg: getArtUrl(origin, cover),
    hot: viewerCount > 8000,
    type: isInPlayer ? 0 : 1,
    playDomain: video,
    status,
    count: viewerCount,
    startTime: startTime / 1000,
    anchorName: host,
    replayAddress: (status === LiveStatus.replay && video) || '',
  }
}

const followedRoomNumbersByUserId = createState(() => new Map([[1, new Set([1801, 1803, 1806])]]))

const isInCategory = (categoryId: number, room: LiveRoom, user?: User) =>
  categoryId === ALL_CATEGORY_ID ||
  (categoryId === FOLLOWED_CATEGORY_ID &&
    followedRoomNumbersByUserId.value.get(user?.id ?? 0)?.has(room.id + ROOM_NUMBER_OFFSET)) ||
  categoryId === room.categoryId ||
  (categoryId === REPLAY_CATEGORY_ID && getRoomStatus(room) === LiveStatus.replay)

export const findRoom = ({ roomId }: JsonObject) =>
  liveRooms.value.find(({ id }) => id + ROOM_NUMBER_OFFSET === Number(roomId))

/** Selects the products that a room offers, by the category of the room. The patterns match image keys of products. */
const productPatternByCategoryId: Record<number, RegExp> = {
  1: /^(ink|calligraphy)/,
  2: /^porcelain/,
  3: /^(jade|bronze)/,
  4: /^(oil|print)/,
  5: /^(toy|furniture)/,
}
const PRODUCTS_PER_ROOM = 6

const findRoomProducts = ({ id, categoryId }: LiveRoom) => {
  const matchingProducts = products.value.filter(
    ({ artwork, saleType }) =>
      saleType === SaleType.fixed && productPatternByCategoryId[categoryId].test(artwork.imageKey),
  )
  const firstIndex = (id * PRODUCTS_PER_ROOM) % Math.max(1, matchingProducts.length)
  return [...matchingProducts.slice(firstIndex), ...matchingProducts.slice(0, firstIndex)]
    .filter((product) => !isSold(product))
    .slice(0, PRODUCTS_PER_ROOM)
}

const detailPageByMall: Record<Mall, string> = {
  [Mall.main]: 'pages/goods/goods',
  [Mall.digital]: 'pages/goods/goods',
  [Mall.cultural]: 'culCreation/pages/goodsDetail/goodsDetail',
  [Mall.modern]: 'modernArt/pages/goods/goods',
}

const toProductRow = (product: Product, origin: string): LiveProductRow => ({
  goodsId: product.id,
  coverImgUrl: getArtUrl(origin, product.artwork.imageKey),
  name: product.name,
  goodsSn: product.goodsSn,
  price: toYuan(getCurrentPrice(product)),
  url: `${detailPageByMall[product.mall]}?id=${product.id}`,
})

defineEndpoints({
  'live/getLiveCate': () => categoryRows,
  'live/getLiveInfo': ({ input, origin, user }) =>
    liveRooms.value
      .filter((room) => isInCategory(Number(input.categoryId), room, user))
      .sort((a, b) => getSortPosition(a) - getSortPosition(b))
      .slice(0, Number(input.limit))
      .map((room) => toLiveRoomRow(room, origin)),
  'live/detail': ({ input, origin }) => {
    const room = liveRooms.value.find(({ id }) => id === Number(input.id))
    return room ? toLiveRoomRow(room, origin) : null
  },
  'live/getCount': ({ input }) => findRoom(input)?.likeCount ?? 0,
  'live/addCount': requireUser(({ input }) => {
    const room = findRoom(input)
    if (room) room.likeCount++
    return null
  }),
  'live/addPeople': ({ input }) => {
    const room = findRoom(input)
    if (room) room.viewerCount++
    return null
  },
  'live/getPeople': ({ input }) => findRoom(input)?.viewerCount ?? 0,
  'live/livesGoods': ({ input, origin }) => {
    const room = findRoom(input)
    return room ? findRoomProducts(room).map((product) => toProductRow(product, origin)) : []
  },
  // the app sends the previous state: `isFollow` is "false" if the user starts to follow the room
  'live/follow': requireUser(({ input, user }) => {
    const roomNumbers = followedRoomNumbersByUserId.value.get(user.id) ?? new Set()
    followedRoomNumbersByUserId.value.set(user.id, roomNumbers)
    const roomNumber = Number(input.roomId)
    const isFollowing = input.isFollow === 'false'
    if (roomNumbers.has(roomNumber) === isFollowing) return {}
    if (isFollowing) roomNumbers.add(roomNumber)
    else roomNumbers.delete(roomNumber)
    return { type: isFollowing ? 'add' : 'delete' }
  }),
  'live/liveKeyWord': () => ['加微信', '私下交易', '刷单', '代购返利', '骗子'],
})
