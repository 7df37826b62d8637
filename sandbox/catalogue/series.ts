import { Medium, IssueType, SeriesType } from '@/domain/series/records'
import type { seriesTitles } from '../art/subjects'
import { copyPrice, workOf, type Work } from './works'

export interface IssuedWork {
  type: Medium
  name: string
  /** An art key, a file under `media`, or the text itself. */
  content: string
  /** Ids of artists. */
  stars: number[]
  issued: number
  /** Copies that strangers have. */
  sold: number
  /** The work that a picture is a copy of. */
  original?: Work
  about?: string
}

export interface IssuedSeries {
  id: number
  name: (typeof seriesTitles)[number]
  seriesType: SeriesType
  issueType: IssueType
  isPublished: boolean
  royalty: number
  labels: string
  /** Days since it came out. */
  age: number
  /** Hours until its sale starts. */
  startsIn?: number
  about: string[]
  reward?: { name: string; rule: string; art?: string }
  works: IssuedWork[]
}

const copied = (key: string, issued: number, sold: number): IssuedWork => {
  const original = workOf(key)
  const { name, artist, mall } = original
  if (!artist) throw new Error(`${name} of the ${mall} mall has no maker who could sign copies`)
  return { type: Medium.picture, name, content: key, stars: [artist], issued, sold, original }
}

const originals = ({ works }: Pick<IssuedSeries, 'works'>) => works.flatMap(({ original }) => original ?? [])

/** Whole yuan: nobody knows what a draw brings, so it costs what its works do on the average. */
export function priceOfSeries(series: Pick<IssuedSeries, 'works' | 'seriesType'>): number {
  const prices = originals(series).map(copyPrice)
  if (series.seriesType === SeriesType.works) return Math.min(...prices)
  return Math.round(prices.reduce((sum, price) => sum + price, 0) / prices.length)
}

export const starsOfSeries = ({ works }: Pick<IssuedSeries, 'works'>) => [
  ...new Set(works.flatMap(({ stars }) => stars)),
]

const walks = `一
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

export const allSeries: IssuedSeries[] = [
  {
    id: 701,
    name: '江山四时',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 5,
    labels: '水墨,山水,四时',
    age: 46,
    about: [
      '三位画家约定在同一年里各走一遍浙东的山：沈墨川画山，苏晚晴画花，林屿声记下听见的。四幅画、一段琴、一支短片和一页字，合起来是一年。',
      '每份作品都有独立编号与区块链凭证，抽取前不知道会遇见哪一件。',
    ],
    reward: {
      name: '沈墨川手题册页一开',
      rule: '集齐系列全部七件作品，可联系客服登记兑换，限前二十位。',
      art: 'calligraphy-146',
    },
    works: [
      copied('ink-4', 120, 64),
      copied('ink-5', 120, 71),
      copied('ink-6', 120, 58),
      copied('ink-3', 80, 37),
      {
        type: Medium.audio,
        name: '松风入弦',
        content: 'zither.mp3',
        stars: [3],
        issued: 60,
        sold: 22,
        about: '一张旧琴，录于山中无风的夜里。弦声停下之后，请再听几秒。',
      },
      {
        type: Medium.video,
        name: '云起时',
        content: 'clouds.mp4',
        stars: [1],
        issued: 60,
        sold: 25,
        about: '镜头沿着长卷慢慢地走，云从山腰起来，又落回纸上。',
      },
      { type: Medium.text, name: '山行四帖', content: walks, stars: [1], issued: 40, sold: 11 },
    ],
  },
  {
    id: 702,
    name: '青花小集',
    seriesType: SeriesType.works,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 10,
    labels: '陶瓷,青花',
    age: 30,
    about: ['方鹤年从近年的窑档里选出四件青花，逐件环拍建档。画面里的每一处积料与开片，都与原器一致。'],
    works: [
      copied('porcelain-0', 100, 41),
      copied('porcelain-4', 60, 33),
      copied('porcelain-20', 30, 30),
      copied('porcelain-39', 50, 9),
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
    age: 1,
    startsIn: 50,
    about: ['许闻溪在北方海岸住了六个冬天。这一组只取同一扇窗外的海：晴、涌、风暴之前。'],
    works: [copied('oil-0', 90, 0), copied('oil-7', 60, 0), copied('oil-14', 30, 0)],
  },
  {
    id: 704,
    name: '粉色芍药',
    seriesType: SeriesType.works,
    issueType: IssueType.single,
    isPublished: true,
    royalty: 8,
    labels: '油画,花卉',
    age: 18,
    about: ['清晨花市里最不整齐的一束，画家说它们吵了一路。'],
    works: [copied('oil-4', 88, 35)],
  },
  {
    id: 705,
    name: '霜红',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 5,
    labels: '陶瓷,红釉',
    age: 75,
    about: ['高温铜红，一窑只成一二。两件祭红由程怀瓷亲自挑选，限量发行。'],
    works: [copied('porcelain-1', 20, 19), copied('porcelain-15', 20, 19)],
  },
  {
    id: 706,
    name: '田野向晚',
    seriesType: SeriesType.works,
    issueType: IssueType.series,
    isPublished: true,
    royalty: 6,
    labels: '油画,风景',
    age: 2,
    startsIn: 5,
    about: ['江野偏爱正午过后的一小时。这两幅画的是那一小时结束的时候。'],
    works: [copied('oil-3', 60, 0), copied('oil-10', 60, 0)],
  },
  {
    id: 707,
    name: '夜航',
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: false,
    royalty: 5,
    labels: '水墨,月夜',
    age: 0,
    about: ['尚在筹备。'],
    works: [copied('ink-34', 100, 0)],
  },
]

/** The works that somebody may have a copy of. */
export const copiedWorks = allSeries.flatMap(originals)
