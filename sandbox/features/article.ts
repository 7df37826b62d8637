import { ArticleType } from '@/domain/article/records'
import { news } from '../catalogue/news'
import { paginate, reject, defineEndpoints } from '../core/endpoints'
import { DAY, createState, HOUR, now, formatServerTime } from '../core/state'
import { artUrl } from './products'

/** Where the app shows an article: the ancient-art mall's online and offline auctions. */
const Position = { online: 1, offline: 2 } as const

interface Article {
  id: number
  position?: number
  /** Absent: an announcement. */
  type?: number
  /** How often it has been opened. */
  count?: number
  title: string
  describe: string
  paragraphs: string[]
  /** art key */
  art: string
  addTime: number
}

type Told = [position: number, title: string, describe: string, art: string, ...paragraphs: string[]]

const told: Told[] = [
  [
    Position.online,
    '冬季线上拍卖将于本周六开槌',
    '瓷器、玉器与文房共两百余件，预展现已开放。',
    'porcelain-3',
    '冬季线上拍卖共分三场，自周六上午十点起依次开拍。全部拍品的图片、视频与检测报告已在拍品页公布。',
    '参拍前请确认已完成实名认证并缴纳保证金；缴纳拍场保证金后，可对该场所有拍品出价。',
  ],
  [
    Position.online,
    '关于调整线上拍卖结算时间的公告',
    '当日成交的拍品改为当日二十二点统一结算。',
    'calligraphy-1',
    '自本月起，当日成交的拍品于当日二十二点统一生成结算单。中拍者仍须在四十八小时内付清货款。',
  ],
  [
    Position.online,
    '宋元单色釉专场征集开启',
    '征集截至下月十五日，入选拍品免收图录费。',
    'porcelain-1',
    '本专场征集宋元时期单色釉瓷器。委托人可通过在线客服提交器物的尺寸、重量与六面照片，三个工作日内答复初审结果。',
  ],
  [
    Position.offline,
    '上海站预展：一场关于纸与墨的相会',
    '预展三日，免费入场，每日下午有专家导览。',
    'ink-2',
    '预展每日十点开放，十七点停止入场。书画拍品可在工作人员陪同下近距离观看，请勿携带液体入场。',
    '专家导览每日十四点开始，现场登记即可参加。',
  ],
  [
    Position.offline,
    '线下拍卖会竞买登记须知',
    '请携带本人身份证件，于开拍前一小时完成登记。',
    'bronze-2',
    '竞买人凭本人有效身份证件办理登记，缴纳保证金后领取竞买号牌。不能到场者，可在拍卖日前一日办理委托竞买。',
  ],
]

/** What one reads before a piece is examined. */
const notice: Omit<Article, 'addTime'> = {
  id: 93,
  position: 0,
  title: 'Velmora鉴定须知',
  describe: '',
  art: 'room-3',
  paragraphs: [
    '一、送检藏品须来源合法。持有人应携带本人身份证件，并提供藏品来源的说明；出土文物、来源不明的藏品不予受理。',
    '二、提交申请时，请上传正视、侧视、俯视三张清晰照片，并如实填写尺寸、重量与已知的修复情况。',
    '三、平台在三个工作日内完成审核。审核通过后请在线支付鉴定费，客服随后与您预约现场鉴定的时间。',
    '四、仪器检测均为无损检测，藏家可全程在场。需要取样时，须由双方另行签署协议。',
    '五、鉴定意见由仪器数据与专家意见共同得出，仅对送检藏品负责。鉴定报告出具后写入区块链，可凭编号随时查验。',
  ],
}

const articles = createState((): Article[] => [
  { ...notice, addTime: now() - 90 * DAY },
  ...told.map(([position, title, describe, art, ...paragraphs], place) => ({
    id: 701 + place,
    position,
    title,
    describe,
    art,
    paragraphs,
    addTime: now() - place * 3 * DAY - 5 * HOUR,
  })),
])

const newsArticles = createState((): Article[] =>
  news.map(([title, describe, art, ...paragraphs], place) => ({
    id: 751 + place,
    type: ArticleType.news,
    count: 40 + ((place * 37) % 90),
    title,
    describe,
    art,
    paragraphs,
    addTime: now() - place * 2.3 * DAY - 3 * HOUR,
  })),
)

const html = ({ paragraphs }: Article) => paragraphs.map((text) => `<p>${text}</p>`).join('')

const articleRow = (article: Article, content: string, origin: string) => {
  const { id, title, describe, addTime, art, type = ArticleType.notice, count = 0 } = article
  return {
    id,
    type,
    url: artUrl(origin, art),
    title,
    describe,
    content,
    addTime: formatServerTime(addTime),
    count,
  }
}

const escaped = (text: string) => text.replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;')

defineEndpoints({
  'article/listByPosition'({ input, origin }) {
    const shown = articles.value.filter(({ position }) => position === Number(input.position))
    return { data: paginate(shown, input).rows.map((article) => articleRow(article, html(article), origin)) }
  },
  'article/list': ({ input, origin }) =>
    paginate(newsArticles.value, input).rows.map((article) => articleRow(article, '', origin)),
  'article/activitiesList': ({ origin }) => [
    { activeLink: '/pageCopy/pages/topicSence/topicSence?id=301', picUrl: artUrl(origin, 'event-1') },
  ],
  'article/detail'({ input: { id }, origin }) {
    const article = [...articles.value, ...newsArticles.value].find((article) => article.id === Number(id))
    if (!article) return reject(404, '公告不存在')
    article.count = (article.count ?? 0) + 1
    const picture = `<p><img src="${artUrl(origin, article.art)}"></p>`
    return articleRow(article, escaped(html(article) + picture), origin)
  },
})
