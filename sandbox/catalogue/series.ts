import { Medium, IssueType, SeriesType } from '@/domain/series/records'
import type { seriesTitles } from '../art/subjects'

export interface IssuedWork {
  type: Medium
  name: string
  /** An art key, a file under `media`, or the text itself. */
  content: string
  issued: number
  /** Whole yuan; drawn works cost what a draw costs. */
  price?: number
  /** Copies that strangers have. */
  sold: number
  about?: string
}

export interface IssuedSeries {
  id: number
  name: (typeof seriesTitles)[number]
  /** The digital collectible that stands for it in the museum. */
  goodsId: number
  /** Ids of artists. */
  stars: number[]
  seriesType: SeriesType
  issueType: IssueType
  isPublished: boolean
  price: number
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
    goodsId: 9001,
    stars: [1, 3],
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    price: 19.9,
    royalty: 5,
    labels: '水墨,山水,四时',
    age: 46,
    about: [
      '两位画家约定在同一年里各走一遍浙东的山：一位画看见的，一位记听见的。四幅画、一段琴、一支短片和一页字，合起来是一年。',
      '每份作品都有独立编号与区块链凭证，抽取前不知道会遇见哪一件。',
    ],
    reward: {
      name: '沈墨川手题册页一开',
      rule: '集齐系列全部七件作品，可联系客服登记兑换，限前二十位。',
      art: 'calligraphy-26',
    },
    works: [
      { type: Medium.picture, name: '寒林雪霁图', content: 'ink-4', issued: 120, sold: 64 },
      { type: Medium.picture, name: '荷净纳凉时', content: 'ink-5', issued: 120, sold: 71 },
      { type: Medium.picture, name: '秋山红树图', content: 'ink-6', issued: 120, sold: 58 },
      { type: Medium.picture, name: '寒香独步', content: 'ink-3', issued: 80, sold: 37 },
      {
        type: Medium.audio,
        name: '松风入弦',
        content: 'zither.mp3',
        issued: 60,
        sold: 22,
        about: '一张旧琴，录于山中无风的夜里。弦声停下之后，请再听几秒。',
      },
      {
        type: Medium.video,
        name: '云起时',
        content: 'clouds.mp4',
        issued: 60,
        sold: 25,
        about: '镜头沿着长卷慢慢地走，云从山腰起来，又落回纸上。',
      },
      { type: Medium.text, name: '山行四帖', content: walks, issued: 40, sold: 11 },
    ],
  },
  {
    id: 702,
    name: '青花小集',
    goodsId: 9005,
    stars: [10],
    seriesType: SeriesType.works,
    issueType: IssueType.series,
    isPublished: true,
    price: 36,
    royalty: 10,
    labels: '陶瓷,青花',
    age: 30,
    about: ['方鹤年从三十年的窑档里选出四件青花，逐件环拍建档。画面里的每一处积料与开片，都与原器一致。'],
    works: [
      {
        type: Medium.picture,
        name: '青花山水图碗',
        content: 'porcelain-5',
        issued: 100,
        price: 36,
        sold: 41,
      },
      {
        type: Medium.picture,
        name: '海水江崖纹葫芦瓶',
        content: 'porcelain-4',
        issued: 60,
        price: 48,
        sold: 33,
      },
      { type: Medium.picture, name: '鱼藻纹棒槌瓶', content: 'porcelain-6', issued: 30, price: 66, sold: 30 },
      {
        type: Medium.picture,
        name: '缠枝莲纹天球瓶',
        content: 'porcelain-14',
        issued: 50,
        price: 58,
        sold: 9,
      },
    ],
  },
  {
    id: 703,
    name: '海的三种天气',
    goodsId: 9021,
    stars: [14],
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    price: 29,
    royalty: 5,
    labels: '油画,海',
    age: 1,
    startsIn: 50,
    about: ['许闻溪在北方海岸住了六个冬天。这一组只取同一扇窗外的海：晴、涌、风暴之前。'],
    works: [
      { type: Medium.picture, name: '黄昏的海', content: 'oil-0', issued: 90, sold: 0 },
      { type: Medium.picture, name: '涌', content: 'oil-7', issued: 60, sold: 0 },
      { type: Medium.picture, name: '风暴前夜', content: 'oil-14', issued: 30, sold: 0 },
    ],
  },
  {
    id: 704,
    name: '粉色芍药',
    goodsId: 9024,
    stars: [18],
    seriesType: SeriesType.works,
    issueType: IssueType.single,
    isPublished: true,
    price: 58,
    royalty: 8,
    labels: '油画,花卉',
    age: 18,
    about: ['清晨花市里最不整齐的一束，画家说它们吵了一路。'],
    works: [{ type: Medium.picture, name: '粉色芍药', content: 'oil-4', issued: 88, price: 58, sold: 35 }],
  },
  {
    id: 705,
    name: '霜红',
    goodsId: 9007,
    stars: [13],
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: true,
    price: 25,
    royalty: 5,
    labels: '陶瓷,红釉',
    age: 75,
    about: ['高温铜红，一窑只成一二。两件祭红由程怀瓷亲自挑选，限量发行。'],
    works: [
      { type: Medium.picture, name: '祭红釉玉壶春瓶', content: 'porcelain-1', issued: 20, sold: 19 },
      { type: Medium.picture, name: '祭红釉赏瓶', content: 'porcelain-15', issued: 20, sold: 19 },
    ],
  },
  {
    id: 706,
    name: '田野向晚',
    goodsId: 9022,
    stars: [15],
    seriesType: SeriesType.works,
    issueType: IssueType.series,
    isPublished: true,
    price: 32,
    royalty: 6,
    labels: '油画,风景',
    age: 2,
    startsIn: 5,
    about: ['江野偏爱正午过后的一小时。这两幅画的是那一小时结束的时候。'],
    works: [
      { type: Medium.picture, name: '麦田与云', content: 'oil-3', issued: 60, price: 32, sold: 0 },
      { type: Medium.picture, name: '六月的田', content: 'oil-10', issued: 60, price: 32, sold: 0 },
    ],
  },
  {
    id: 707,
    name: '夜航',
    goodsId: 9015,
    stars: [1],
    seriesType: SeriesType.draw,
    issueType: IssueType.series,
    isPublished: false,
    price: 19.9,
    royalty: 5,
    labels: '水墨',
    age: 0,
    about: ['尚在筹备。'],
    works: [{ type: Medium.picture, name: '孤帆远影', content: 'ink-8', issued: 100, sold: 0 }],
  },
]
