import { localized } from '@/app/language'
import { openPage } from '@/app/openPage'
import { stored } from './stored'

/** One of the pieces that the app itself brings along. */
export interface Exhibit {
  id: number
  name: string
  picUrl: string
  description: string
  picArr: string[]
}

const picture = (key: string) => stored(`works/${key}.jpg`)

/** Pieces of one manner, each with so many pictures of its parts. */
const works = (manner: string, first: number, parts: readonly number[]): Exhibit[] =>
  parts.map((count, id) => {
    const key = `${manner}-${first + id}`
    const picArr = Array.from({ length: count }, (_, part) => picture(`${key}-${part + 1}`))
    return { id, name: '', picUrl: picture(key), description: '', picArr }
  })

export const DATES = '2021.01.23 -- 2021.04.28'

const exhibition = (listId: number, zh: string, en: string, list: Exhibit[], pictures: number) => ({
  listId,
  names: [zh, en] as const,
  picUrl: picture(`wide-${keyOf(list[0].picUrl)}`),
  works: list,
  /** Of the rooms and the pieces in them. */
  pictures: Array.from({ length: pictures }, (_, place) =>
    picture(`${keyOf(list[place % list.length].picUrl)}-2`),
  ),
})
/** A piece is known by the name of its picture. */
const keyOf = (image = '') => /([\w-]+)(\.jpg)?$/.exec(image)?.[1]

export const exhibitions = [
  exhibition(
    1,
    '沈砚秋书法展',
    'Calligraphy by Shen Yanqiu',
    works('calligraphy', 902, [4, 3, 4, 3, 4, 3, 4, 3, 4, 3]),
    7,
  ),
  exhibition(2, '陆知白书法展', 'Calligraphy by Lu Zhibai', works('calligraphy', 914, [3, 4, 3, 4, 3]), 5),
  exhibition(3, '顾青岩绘画展', 'Paintings by Gu Qingyan', works('ink', 103, [4, 3, 4]), 4),
]

export const exhibitionById = (id: unknown) => exhibitions.find(({ listId }) => listId === Number(id))

export const collections = [
  {
    names: ['佛像瓷板画', 'Porcelain plate painting of Buddha'] as const,
    works: works('plaque', 0, [4, 4, 4, 4, 4]),
  },
  {
    names: ['顾青岩绘画板块', 'Gu Qingyan painting section'] as const,
    works: works('ink', 108, [3, 4, 4, 3, 4]),
  },
]

export const nameOf = ({ names }: { names: readonly [zh: string, en: string] }) => localized(...names)

export const workOf = (image?: string) =>
  [...exhibitions, ...collections]
    .flatMap(({ works }) => works)
    .find(({ picUrl }) => keyOf(picUrl) === keyOf(image))

export const openWork = ({ picUrl }: Exhibit) =>
  openPage('/quillanCollection/pages/CollectionArtDetail/CollectionArtDetail', { image: keyOf(picUrl) })

/** The piece that the order list and the certificate page show. */
export const dish = {
  name: '清·粉彩花鸟海棠盘',
  picUrl: picture('begonia-0'),
  open: () => openPage('/quillanCollection/pages/DigitalArtDetail/DigitalArtDetail'),
}

export const openExhibition = (id: number) =>
  openPage('/quillanCollection/pages/specialShowList/specialShowList', { id })
