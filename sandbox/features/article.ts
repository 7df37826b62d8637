import { ArticleType } from '@/domain/article/records'
import { news } from '../catalogue/news'
import { paginate, reject, defineEndpoints } from '../core/endpoints'
import { DAY, createState, HOUR, now, formatServerTime } from '../core/state'
import { getArtUrl } from './products'

/** The two lists of articles in the ancient-art mall: about online auctions, and about offline auctions. */
const Position = { online: 1, offline: 2 } as const

interface Article {
  id: number
  /** For articles about auctions: the list that contains the article, see `Position`. */
  position?: number
  /** See `ArticleType`. Missing for announcements. */
  type?: number
  viewCount?: number
  title: string
  summary: string
  paragraphs: string[]
  imageKey: string
  addTime: number
}

type ArticleDefinition = [
  position: number,
  title: string,
  summary: string,
  imageKey: string,
  ...paragraphs: string[],
]

const articleDefinitions: ArticleDefinition[] = [
  [
    Position.online,
    '冬季线上拍卖即将开槌',
    '瓷器、玉器与文房共两百余件，预展现已开放。',
    'porcelain-3',
    '冬季线上拍卖各专场即将依次开拍。全部拍品的图片、视频与检测报告已在拍品页公布。',
    '参拍前请确认已完成实名认证并缴纳保证金；缴纳拍场保证金后，可对该场所有拍品出价。',
  ],
  [
    Position.online,
    '关于调整线上拍卖结算时间的公告',
    '当日成交的拍品改为当日二十二点统一结算。',
    'calligraphy-1',
    '自本月起，当日成交的拍品于当日二十二点统一生成结算单。中拍者仍须在四十八小时内付款。',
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

/** The terms that users read before they request an appraisal. */
const appraisalTerms: Omit<Article, 'addTime'> = {
  id: 93,
  position: 0,
  title: 'Velmora鉴定须知',
  summary: '',
  imageKey: 'room-3',
  paragraphs: [
    '一、送检藏品须来源合法。持有人应携带本人身份证件，并提供藏品来源的说明；出土文物、来源不明的藏品不予受理。',
    '二、提交申请时，请上传正视、侧视、俯视三张清晰照片，并如实填写尺寸、重量与已知的修复情况。',
    '三、平台在三个工作日内完成审核。审核通过后请在线支付鉴定费，客服随后与您预约现场鉴定的时间。',
    '四、仪器检测均为无损检测，藏家可全程在场。需要取样时，须由双方另行签署协议。',
    '五、鉴定意见由仪器数据与专家意见共同得出，仅对送检藏品负责。鉴定报告出具后写入区块链，可凭报告编号随时查验。',
  ],
}

const articles = createState((): Article[] => [
  { ...appraisalTerms, addTime: now() - 90 * DAY },
  ...articleDefinitions.map(([position, title, summary, imageKey, ...paragraphs], index) => ({
    id: 701 + index,
    position,
    title,
    summary,
    imageKey,
    paragraphs,
    addTime: now() - index * 3 * DAY - 5 * HOUR,
  })),
])

const newsArticles = createState((): Article[] =>
  news.map(([title, summary, imageKey, ...paragraphs], index) => ({
    id: 751 + index,
    type: ArticleType.news,
    viewCount: 40 + ((index * 37) % 90),
    title,
    summary,
    imageKey,
    paragraphs,
    addTime: now() - index * 2.3 * DAY - 3 * HOUR,
  })),
)

const toHtml = ({ paragraphs }: Article) => paragraphs.map((text) => `<p>${text}</p>`).join('')

const toArticleRow = (article: Article, content: string, origin: string) => {
  const { id, title, summary, addTime, imageKey, type = ArticleType.announcement, viewCount = 0 } = article
  return {
    id,
    type,
    url: getArtUrl(origin, imageKey),
    title,
    describe: summary,
    content,
    addTime: formatServerTime(addTime),
    count: viewCount,
  }
}

const escapeHtml = (text: string) => text.replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;')

defineEndpoints({
  'article/listByPosition'({ input, origin }) {
    const matchingArticles = articles.value.filter(({ position }) => position === Number(input.position))
    return {
      data: paginate(matchingArticles, input).rows.map((article) =>
        toArticleRow(article, toHtml(article), origin),
      ),
    }
  },
  'article/list': ({ input, origin }) =>
    paginate(newsArticles.value, input).rows.map((article) => toArticleRow(article, '', origin)),
  'article/activitiesList': ({ origin }) => [
    { activeLink: '/pageCopy/pages/topicSence/topicSence?id=301', picUrl: getArtUrl(origin, 'event-1') },
  ],
  'article/detail'({ input: { id }, origin }) {
    const article = [...articles.value, ...newsArticles.value].find((article) => article.id === Number(id))
    if (!article) return reject(404, '公告不存在')
    article.viewCount = (article.viewCount ?? 0) + 1
    const imageHtml = `<p><img src="${getArtUrl(origin, article.imageKey)}"></p>`
    return toArticleRow(article, escapeHtml(toHtml(article) + imageHtml), origin)
  },
})
