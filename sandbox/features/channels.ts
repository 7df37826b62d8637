import { Mall, SaleType } from '@/domain/product/records'
import type { ChannelRow } from '@/domain/storefront/channels'
import type { Work } from '../catalogue'
import { defineEndpoints } from '../core/endpoints'

/** What decides where a goods is listed. */
export interface Listed {
  /** What is told of the piece: description, attributes, pictures, artist, brand, category. */
  work: Work
  saleType: SaleType
  mall: Mall
  offShelvesTime: number | null
}

type Holds = (goods: Listed) => boolean

export interface Channel {
  id: number
  name: string
  order: number
  mall: Mall
  parent?: number
  /** art key */
  icon: string
  /** 1: its children are the tabs of the modern-art home. */
  attributes: number
  holds: Holds
  child: Channel[]
  /** Answered by its id, but not among the channels of its mall. */
  unlisted?: boolean
}

const isLot: Holds = ({ saleType }) => saleType === SaleType.auction
const isFixed: Holds = ({ saleType }) => saleType === SaleType.fixed
const isForMoney: Holds = (goods) => isLot(goods) || isFixed(goods)
const made =
  (...manners: string[]): Holds =>
  ({ work }) =>
    manners.some((manner) => work.art.startsWith(manner))
const leavesSoon: Holds = (goods) => isFixed(goods) && goods.offShelvesTime !== null

/** What the round pictures of a mall's channels are cut from, by their order. */
const icons: Record<Mall, string[]> = {
  [Mall.main]: ['ink-0', 'porcelain-0', 'jade-0', 'bronze-4', 'calligraphy-2'],
  [Mall.digital]: ['oil-2'],
  [Mall.cultural]: ['toy-0', 'porcelain-10', 'toy-2', 'print-1', 'jade-9'],
  [Mall.modern]: ['oil-4', 'oil-0', 'print-5', 'print-2', 'sculpture-3', 'oil-2', 'sculpture-0'],
}
const iconOf = (mall: Mall, place: number) => `category-${icons[mall][place % icons[mall].length]}`

type Child = [name: string, holds: Holds, id?: number]

function channel(
  mall: Mall,
  id: number,
  name: string,
  order: number,
  children: Child[],
  holds: Holds = () => false,
  attributes = 0,
): Channel {
  const child = children.map(([childName, childHolds, childId], at) => ({
    id: childId ?? id * 10 + at + 1,
    name: childName,
    order: children.length - at,
    mall,
    parent: id,
    icon: iconOf(mall, at),
    attributes: 0,
    holds: childHolds,
    child: [],
  }))
  const holdsAny: Holds = (goods) => holds(goods) || child.some((one) => one.holds(goods))
  return { id, name, order, mall, icon: iconOf(mall, order / 10), attributes, holds: holdsAny, child }
}

const { main, cultural, modern } = Mall

/** Ids that the app has built in are those of the production server. */
export const channels: Channel[] = [
  channel(main, 200101450, '积分兑换', 60, [
    ['平台积分', ({ saleType }) => saleType === SaleType.points],
    ['商家积分', () => false],
  ]),
  channel(main, 100104, '合买专区', 50, [['正在合买', ({ saleType }) => saleType === SaleType.groupBuy]]),
  channel(main, 100102, '线上拍卖', 40, [
    ['拍场一', (goods) => isLot(goods) && made('porcelain', 'bronze')(goods)],
    ['拍场二', (goods) => isLot(goods) && made('ink', 'calligraphy')(goods)],
    ['一口价', (goods) => isFixed(goods) && made('jade', 'porcelain')(goods)],
  ]),
  channel(main, 200101542, '线下拍卖', 30, [['现场展品', made('bronze', 'furniture', 'jade')]]),
  channel(main, 200101436, '藏家交流', 20, [
    ['平台推荐', (goods) => isForMoney(goods) && made('ink')(goods)],
    ['藏家推荐', (goods) => isForMoney(goods) && made('porcelain')(goods)],
  ]),
  channel(
    main,
    200101448,
    '公益义卖',
    10,
    [],
    (goods) => isLot(goods) && made('calligraphy', 'ink', 'porcelain')(goods),
  ),
  channel(main, 200101460, '珠宝专区', 9, [['玉饰', (goods) => isForMoney(goods) && made('jade')(goods)]]),
  channel(main, 100100, '雅集', 8, [
    ['文人书房', made('ink', 'calligraphy'), 100101],
    ['茶席四时', made('porcelain'), 100103],
    ['金石有声', made('bronze', 'jade'), 100108],
  ]),

  channel(cultural, 200101538, '艺术机构', 10, [['入驻机构', () => true]]),
  channel(cultural, 100101399, '限时抢购', 0, [], leavesSoon),
  channel(cultural, 100101386, '好物推荐', 10, [], made('porcelain')),
  channel(cultural, 200101601, '茶事', 20, [
    ['雅致茶器', (goods) => isFixed(goods) && made('porcelain')(goods)],
  ]),
  channel(cultural, 200101602, '潮玩', 30, [['潮流玩具', made('toy')]]),
  channel(cultural, 200101603, '上墙', 40, [['装饰画', made('print')]]),

  channel(modern, 200101522, '品牌', 60, [['入驻品牌', () => true]]),
  channel(modern, 200101701, '拍卖', 50, [
    ['拍品', isLot, 100101570],
    ['拍场', () => false, 100101599],
  ]),
  channel(modern, 200101702, '一口价', 40, [['全部', isFixed]]),
  channel(modern, 200101703, '捡漏秒杀', 30, [
    ['今日秒杀', leavesSoon],
    ['版画专场', (goods) => leavesSoon(goods) && made('print')(goods)],
  ]),
  channel(modern, 200101704, '新人专享优惠', 20, [
    ['新人专享', (goods) => isFixed(goods) && goods.work.price < 6000],
  ]),
  channel(
    modern,
    200101705,
    '现代馆',
    10,
    [
      ['油画', made('oil')],
      ['版画', made('print')],
      ['雕塑', made('sculpture')],
      ['水墨', made('ink')],
    ],
    undefined,
    1,
  ),
  { ...channel(modern, 100107, '品牌推荐', 1, [['入驻品牌', () => true]]), unlisted: true },
]

const all = channels.flatMap((one) => [one, ...one.child])

export const channelById = (id: unknown) => all.find((one) => one.id === Number(id))

/** The channels and sub-channels that a goods lies in. */
export const channelsOf = (goods: Listed) =>
  all.filter(({ mall, holds }) => mall === goods.mall && holds(goods)).map(({ id }) => id)

defineEndpoints({
  'catalog/channel'({ input: { id, platform }, origin }) {
    const row = ({ id, name, order, attributes, icon, child }: Channel): ChannelRow => ({
      id,
      name,
      order,
      attributes,
      iconUrl: `${origin}/art/${icon}.jpg`,
      title: name,
      detail: `${origin}/art/${icon.replace('category', 'wide')}.jpg`,
      child: child.length ? child.map(row) : null,
    })
    const asked = id
      ? [channelById(id)].filter((one) => one !== undefined)
      : channels.filter(({ unlisted }) => !unlisted)
    return { channels: asked.filter(({ mall }) => !platform || mall === Number(platform)).map(row) }
  },
})
