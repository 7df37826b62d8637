import { localized } from '@/app/language'
import { openPage } from '@/app/openPage'
import { getMuseumMediaUrl } from './mediaUrl'

/** An artwork whose data is part of the app, and is not requested from the server. */
export interface Exhibit {
  id: number
  name: string
  picUrl: string
  description: string
  detailPictures: string[]
}

const getPictureUrl = (fileName: string) => getMuseumMediaUrl(`works/${fileName}.jpg`)

/**
 * Creates exhibits. `detailCounts` contains the number of detail pictures of each exhibit. The file names of the
 * pictures contain consecutive numbers from `firstNumber`, such as "ink-103" and "ink-104".
 */
const createExhibits = (
  filePrefix: string,
  firstNumber: number,
  detailCounts: readonly number[],
): Exhibit[] =>
  detailCounts.map((count, id) => {
    const fileName = `${filePrefix}-${firstNumber + id}`
    const detailPictures = Array.from({ length: count }, (_, index) =>
      getPictureUrl(`${fileName}-${index + 1}`),
    )
    return { id, name: '', picUrl: getPictureUrl(fileName), description: '', detailPictures }
  })

export const EXHIBITION_DATES = '2021.01.23 -- 2021.04.28'

/** `zh` and `en` are the names of the exhibition, `pictureCount` is the number of pictures of its rooms. */
const createExhibition = (id: number, zh: string, en: string, exhibits: Exhibit[], pictureCount: number) => ({
  id,
  names: [zh, en] as const,
  picUrl: getPictureUrl(`wide-${extractPictureKey(exhibits[0].picUrl)}`),
  exhibits,
  /** Pictures of the rooms and the exhibits in them. */
  pictures: Array.from({ length: pictureCount }, (_, index) =>
    getPictureUrl(`${extractPictureKey(exhibits[index % exhibits.length].picUrl)}-2`),
  ),
})
/** The file name of a picture without its extension. Links identify an exhibit by this name. */
const extractPictureKey = (image = '') => /([\w-]+)(\.jpg)?$/.exec(image)?.[1]

export const exhibitions = [
  createExhibition(
    1,
    '沈砚秋书法展',
    'Calligraphy by Shen Yanqiu',
    createExhibits('calligraphy', 902, [4, 3, 4, 3, 4, 3, 4, 3, 4, 3]),
    7,
  ),
  createExhibition(
    2,
    '陆知白书法展',
    'Calligraphy by Lu Zhibai',
    createExhibits('calligraphy', 914, [3, 4, 3, 4, 3]),
    5,
  ),
  createExhibition(3, '纪云樵绘画展', 'Paintings by Ji Yunqiao', createExhibits('ink', 103, [4, 3, 4]), 4),
]

export const findExhibition = (id: unknown) => exhibitions.find((exhibition) => exhibition.id === Number(id))

/** Collections of exhibits that do not belong to an exhibition. */
export const collections = [
  {
    names: ['佛像瓷板画', 'Porcelain plaques with Buddha figures'] as const,
    exhibits: createExhibits('plaque', 0, [4, 4, 4, 4, 4]),
  },
  {
    names: ['纪云樵绘画板块', 'Paintings by Ji Yunqiao'] as const,
    exhibits: createExhibits('ink', 108, [3, 4, 4, 3, 4]),
  },
]

export const getLocalizedName = ({ names }: { names: readonly [zh: string, en: string] }) =>
  localized(...names)

/** `image` is the URL or the file name of the picture. */
export const findExhibit = (image?: string) =>
  [...exhibitions, ...collections]
    .flatMap(({ exhibits }) => exhibits)
    .find(({ picUrl }) => extractPictureKey(picUrl) === extractPictureKey(image))

export const openExhibit = ({ picUrl }: Exhibit) =>
  openPage('/quillanCollection/pages/CollectionArtDetail/CollectionArtDetail', {
    image: extractPictureKey(picUrl),
  })

/** Example of a collectible, displayed in the order list and on the certificate page. */
export const sampleCollectible = {
  name: '清·粉彩花鸟海棠盘',
  picUrl: getPictureUrl('begonia-0'),
  open: () => openPage('/quillanCollection/pages/DigitalArtDetail/DigitalArtDetail'),
}

export const openExhibition = (id: number) =>
  openPage('/quillanCollection/pages/specialShowList/specialShowList', { id })
