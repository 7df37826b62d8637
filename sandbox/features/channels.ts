import { Mall, SaleType } from '@/domain/product/records'
import type { ChannelRow } from '@/domain/storefront/channels'
import type { Artwork } from '../catalogue'
import { defineEndpoints } from '../core/endpoints'

/** The fields of a product that decide which channels (themed product lists) contain it. */
export interface ListingFields {
  artwork: Artwork
  saleType: SaleType
  mall: Mall
  /** End of the sale. Null if the product is sold without a time limit. */
  offShelvesTime: number | null
}

type ProductFilter = (product: ListingFields) => boolean

export interface Channel {
  id: number
  name: string
  /** Channels with higher numbers come first. */
  order: number
  mall: Mall
  parent?: number
  /** Image key, such as `category-ink-0`. */
  icon: string
  /** 1 if the subchannels are the tabs of the modern-art mall's home page. */
  attributes: number
  includes: ProductFilter
  child: Channel[]
  /** Whether the list of all channels omits this channel. The app can still request it by its id. */
  isUnlisted?: boolean
}

const isLot: ProductFilter = ({ saleType }) => saleType === SaleType.auction
const isFixedPrice: ProductFilter = ({ saleType }) => saleType === SaleType.fixed
const isSoldForMoney: ProductFilter = (product) => isLot(product) || isFixedPrice(product)
const hasArtType =
  (...artTypes: string[]): ProductFilter =>
  ({ artwork }) =>
    artTypes.some((artType) => artwork.imageKey.startsWith(artType))
/** Cups, bowls, plates and jars. The name of porcelain ends with its shape, so this excludes vases and brush pots. */
const isTeaware: ProductFilter = (product) =>
  hasArtType('porcelain')(product) && /[杯碗盘罐]$/.test(product.artwork.name)
const isLimitedTime: ProductFilter = (product) => isFixedPrice(product) && product.offShelvesTime !== null

/** Image keys of the artworks in the round channel icons. */
const iconImageKeysByMall: Record<Mall, string[]> = {
  [Mall.main]: ['ink-0', 'porcelain-0', 'jade-0', 'bronze-4', 'calligraphy-2'],
  [Mall.digital]: ['oil-2'],
  [Mall.cultural]: ['toy-0', 'porcelain-10', 'toy-2', 'print-1', 'jade-9'],
  [Mall.modern]: ['oil-4', 'oil-0', 'print-5', 'print-2', 'sculpture-3', 'oil-2', 'sculpture-0'],
}
const getIconImageKey = (mall: Mall, index: number) =>
  `category-${iconImageKeysByMall[mall][index % iconImageKeysByMall[mall].length]}`

type SubchannelDefinition = [name: string, includes: ProductFilter, id?: number]

function createChannel(
  mall: Mall,
  id: number,
  name: string,
  order: number,
  children: SubchannelDefinition[],
  includes: ProductFilter = () => false,
  attributes = 0,
): Channel {
  const child = children.map(([childName, childIncludes, childId], index) => ({
    id: childId ?? id * 10 + index + 1,
    name: childName,
    order: children.length - index,
    mall,
    parent: id,
    icon: getIconImageKey(mall, index),
    attributes: 0,
    includes: childIncludes,
    child: [],
  }))
  const includesAny: ProductFilter = (product) =>
    includes(product) || child.some((subchannel) => subchannel.includes(product))
  return {
    id,
    name,
    order,
    mall,
    icon: getIconImageKey(mall, order / 10),
    attributes,
    includes: includesAny,
    child,
  }
}

const { main, cultural, modern } = Mall

/** These channels have the same ids as on the production server, because the app refers to some of them. */
export const channels: Channel[] = [
  createChannel(main, 200101450, '积分兑换', 60, [
    ['平台积分', ({ saleType }) => saleType === SaleType.points],
    ['商家积分', () => false],
  ]),
  createChannel(main, 100104, '合买专区', 50, [
    ['正在合买', ({ saleType }) => saleType === SaleType.groupBuy],
  ]),
  createChannel(main, 100102, '线上拍卖', 40, [
    ['拍场一', (product) => isLot(product) && hasArtType('porcelain', 'bronze')(product)],
    ['拍场二', (product) => isLot(product) && hasArtType('ink', 'calligraphy')(product)],
    ['一口价', (product) => isFixedPrice(product) && hasArtType('jade', 'porcelain')(product)],
  ]),
  createChannel(main, 200101542, '线下拍卖', 30, [['现场展品', hasArtType('bronze', 'furniture', 'jade')]]),
  createChannel(main, 200101436, '藏家交流', 20, [
    ['平台推荐', (product) => isSoldForMoney(product) && hasArtType('ink')(product)],
    ['藏家推荐', (product) => isSoldForMoney(product) && hasArtType('porcelain')(product)],
  ]),
  createChannel(
    main,
    200101448,
    '公益义卖',
    10,
    [],
    (product) => isLot(product) && hasArtType('calligraphy', 'ink', 'porcelain')(product),
  ),
  createChannel(main, 200101460, '珠宝专区', 9, [
    ['玉饰', (product) => isSoldForMoney(product) && hasArtType('jade')(product)],
  ]),
  createChannel(main, 100100, '雅集', 8, [
    ['文人书房', hasArtType('ink', 'calligraphy'), 100101],
    ['茶席四时', isTeaware, 100103],
    ['金石有声', hasArtType('bronze', 'jade'), 100108],
  ]),

  createChannel(cultural, 200101538, '艺术机构', 10, [['入驻机构', () => true]]),
  createChannel(cultural, 100101399, '限时抢购', 0, [], isLimitedTime),
  createChannel(cultural, 100101386, '好物推荐', 10, [], hasArtType('porcelain')),
  createChannel(cultural, 200101601, '茶事', 20, [
    ['雅致茶器', (product) => isFixedPrice(product) && isTeaware(product)],
  ]),
  createChannel(cultural, 200101602, '潮玩', 30, [['潮流玩具', hasArtType('toy')]]),
  createChannel(cultural, 200101603, '上墙', 40, [['装饰画', hasArtType('print')]]),

  createChannel(modern, 200101522, '品牌', 60, [['入驻品牌', () => true]]),
  createChannel(modern, 200101701, '拍卖', 50, [
    ['拍品', isLot, 100101570],
    ['拍场', () => false, 100101599],
  ]),
  createChannel(modern, 200101702, '一口价', 40, [['全部', isFixedPrice]]),
  createChannel(modern, 200101703, '捡漏秒杀', 30, [
    ['今日秒杀', isLimitedTime],
    ['版画专场', (product) => isLimitedTime(product) && hasArtType('print')(product)],
  ]),
  createChannel(modern, 200101704, '新人专享优惠', 20, [
    ['新人专享', (product) => isFixedPrice(product) && product.artwork.price < 6000],
  ]),
  createChannel(
    modern,
    200101705,
    '现代馆',
    10,
    [
      ['油画', hasArtType('oil')],
      ['版画', hasArtType('print')],
      ['雕塑', hasArtType('sculpture')],
      ['水墨', hasArtType('ink')],
    ],
    undefined,
    1,
  ),
  { ...createChannel(modern, 100107, '品牌推荐', 1, [['入驻品牌', () => true]]), isUnlisted: true },
]

const allChannels = channels.flatMap((channel) => [channel, ...channel.child])

export const findChannelById = (id: unknown) => allChannels.find((channel) => channel.id === Number(id))

/** Ids of all channels and subchannels that list the product. */
export const findChannelIds = (product: ListingFields) =>
  allChannels.filter(({ mall, includes }) => mall === product.mall && includes(product)).map(({ id }) => id)

defineEndpoints({
  'catalog/channel'({ input: { id, platform }, origin }) {
    const toRow = ({ id, name, order, attributes, icon, child }: Channel): ChannelRow => ({
      id,
      name,
      order,
      attributes,
      iconUrl: `${origin}/art/${icon}.jpg`,
      title: name,
      detail: `${origin}/art/${icon.replace('category', 'wide')}.jpg`,
      child: child.length ? child.map(toRow) : null,
    })
    const requestedChannels = id
      ? [findChannelById(id)].filter((channel) => channel !== undefined)
      : channels.filter(({ isUnlisted }) => !isUnlisted)
    return {
      channels: requestedChannels.filter(({ mall }) => !platform || mall === Number(platform)).map(toRow),
    }
  },
})
