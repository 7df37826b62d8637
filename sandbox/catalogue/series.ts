import { Medium, IssueType, SeriesType } from '@/domain/series/records'
import type { seriesTitles } from '../art/subjects'
import { calculateCopyPrice, getArtwork, type Artwork } from './artworks'

/** A picture, text, video or piece of music of which a series sells numbered copies. */
export interface SeriesWorkDefinition {
  type: Medium
  name: string
  /** Depending on `type`: an image key, a file in `media`, or the text of the work. */
  content: string

  artistIds: number[]
  copyCount: number
  /** How many copies belong to simulated users from the start. */
  simulatedSaleCount: number
  /** The artwork that the copies show. Missing for videos, music and texts. */
  originalArtwork?: Artwork
  description?: string
}

/** Times are relative to the start of the sandbox. */
export interface SeriesDefinition {
  id: number
  name: (typeof seriesTitles)[number]
  seriesType: SeriesType
  issueType: IssueType
  isPublished: boolean
  /** What the artist gets when a copy is resold, in percent of the price. */
  royalty: number
  /** Separated by commas. */
  labels: string

  daysSincePublished: number

  /** Hours until the sale starts. Missing if it has started. */
  startsInHours?: number
  description: string[]
  reward?: { name: string; rule: string; imageKey?: string }
  works: SeriesWorkDefinition[]
}

const createPictureWork = (
  key: string,
  copyCount: number,
  simulatedSaleCount: number,
): SeriesWorkDefinition => {
  const originalArtwork = getArtwork(key)
  const { name, artistId, mall } = originalArtwork
  if (!artistId) throw new Error(`${name} of the ${mall} mall has no artist who could sign copies`)
  return {
    type: Medium.picture,
    name,
    content: key,
    artistIds: [artistId],
    copyCount,
    simulatedSaleCount,
    originalArtwork,
  }
}

const getOriginalArtworks = ({ works }: Pick<SeriesDefinition, 'works'>) =>
  works.flatMap(({ originalArtwork }) => originalArtwork ?? [])

/**
 * Price of a copy in whole yuan. If buyers choose a work, this is the lowest price in the series. If buyers get a random
 * work, this is the average price.
 */
export function getSeriesPrice(series: Pick<SeriesDefinition, 'works' | 'seriesType'>): number {
  const prices = getOriginalArtworks(series).map(calculateCopyPrice)
  if (series.seriesType === SeriesType.choice) return Math.min(...prices)
  return Math.round(prices.reduce((sum, price) => sum + price, 0) / prices.length)
}

export const getArtistIds = ({ works }: Pick<SeriesDefinition, 'works'>) => [
  ...new Set(works.flatMap(({ artistIds }) => artistIds)),
]

const poems = `一
雨停在半山。
石阶记得每一只鞋，
只有我忘了自己从哪里来。

二
松针落在砚台边，
墨便有了松的气味。
今日不画山，
今日替山研墨。

三
渡口没有船，
有一条绳子系着水。
对岸的人喊我的名字，
声音先湿了，才到。

四
雪后无字。
把门推开一线，
白从外面进来坐下，
茶凉了，它也不走。

跋
四帖写于同一个冬天。山行时不带纸，回来凭脚的酸痛记路；酸在膝的是上坡，酸在踵的是下坡，不酸的地方，多半是停下来看了很久。`

export const allSeries: SeriesDefinition[] = [
  {
    id: 701,
    name: '江山四时',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 5,
    labels: '水墨,山水,四时',
    daysSincePublished: 46,
    description: [
      '三位画家约定在同一年里各走一遍浙东的山：沈墨川画山，苏晚晴画花，林屿声记下听见的。四幅画、一段琴、一支短片和一页字，合起来是一年。',
      '每份作品都有独立编号与区块链凭证，抽取前不知道会遇见哪一件。',
    ],
    reward: {
      name: '沈墨川手题册页一开',
      rule: '集齐系列全部七件作品，可联系客服登记兑换，限前二十位。',
      imageKey: 'calligraphy-146',
    },
    works: [
      createPictureWork('ink-4', 120, 64),
      createPictureWork('ink-5', 120, 71),
      createPictureWork('ink-6', 120, 58),
      createPictureWork('ink-3', 80, 37),
      {
        type: Medium.audio,
        name: '松风入弦',
        content: 'zither.mp3',
        artistIds: [3],
        copyCount: 60,
        simulatedSaleCount: 22,
        description: '一张旧琴，录于山中无风的夜里。弦声停下之后，请再听几秒。',
      },
      {
        type: Medium.video,
        name: '云起时',
        content: 'clouds.mp4',
        artistIds: [1],
        copyCount: 60,
        simulatedSaleCount: 25,
        description: '镜头沿着长卷慢慢地走，云从山腰起来，又落回纸上。',
      },
      {
        type: Medium.text,
        name: '山行四帖',
        content: poems,
        artistIds: [1],
        copyCount: 40,
        simulatedSaleCount: 11,
      },
    ],
  },
  {
    id: 702,
    name: '青花小集',
    seriesType: SeriesType.choice,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 10,
    labels: '陶瓷,青花',
    daysSincePublished: 30,
    description: ['方鹤年从近年的窑档里选出四件青花，逐件环拍建档。画面里的每一处积料与开片，都与原器一致。'],
    works: [
      createPictureWork('porcelain-0', 100, 41),
      createPictureWork('porcelain-4', 60, 33),
      createPictureWork('porcelain-20', 30, 30),
      createPictureWork('porcelain-39', 50, 9),
    ],
  },
  {
    id: 703,
    name: '海的三种天气',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 5,
    labels: '油画,海',
    daysSincePublished: 1,
    startsInHours: 50,
    description: ['许闻溪在北方海岸住了六个冬天。这一组只取同一扇窗外的海：晴、涌、风暴之前。'],
    works: [
      createPictureWork('oil-0', 90, 0),
      createPictureWork('oil-7', 60, 0),
      createPictureWork('oil-14', 30, 0),
    ],
  },
  {
    id: 704,
    name: '粉色芍药',
    seriesType: SeriesType.choice,
    issueType: IssueType.single,
    isPublished: true,
    royalty: 8,
    labels: '油画,花卉',
    daysSincePublished: 18,
    description: ['清晨花市里最不整齐的一束，画家说它们吵了一路。'],
    works: [createPictureWork('oil-4', 88, 35)],
  },
  {
    id: 705,
    name: '霜红',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 5,
    labels: '陶瓷,红釉',
    daysSincePublished: 75,
    description: ['高温铜红，一窑只成一二。两件祭红由程怀瓷亲自挑选，限量发行。'],
    works: [createPictureWork('porcelain-1', 20, 19), createPictureWork('porcelain-15', 20, 19)],
  },
  {
    id: 706,
    name: '田野向晚',
    seriesType: SeriesType.choice,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 6,
    labels: '油画,风景',
    daysSincePublished: 2,
    startsInHours: 5,
    description: ['江野偏爱正午过后的一小时。这两幅画的是那一小时结束的时候。'],
    works: [createPictureWork('oil-3', 60, 0), createPictureWork('oil-10', 60, 0)],
  },
  {
    id: 707,
    name: '夜航',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: false,
    royalty: 5,
    labels: '水墨,月夜',
    daysSincePublished: 0,
    description: ['尚在筹备。'],
    works: [createPictureWork('ink-34', 100, 0)],
  },
]

/** Artworks of which digital copies exist. */
export const copiedArtworks = allSeries.flatMap(getOriginalArtworks)
