import { exhibitionTitles } from '../art/subjects'

export interface Exhibition {
  id: number
  title: string
  subtitle: string
  introduction: string
  /** Image key of the wide banner. */
  banner: string
  /** Image key of the auction poster. */
  poster: string
}

const exhibitionIntroductions = [
  '当代画家以江南、川西与皖南写生为起点，呈现山水画在今天的呼吸。展览按“云、石、松、水”分为四章。',
  '从万历浓艳的回青到康熙清丽的浙料，十二件青花器讲述一种蓝色的旅行。重点拍品含缠枝莲纹棒槌瓶。',
  '礼器的威严与香炉的温润同场呈现。专场设免保证金区，适合初次接触铜器的藏家。',
  '青年油画家以海、田野与抽象色域回应同一个问题：光落在哪里。',
  '从两寸手札到丈二大字，看书写如何安放一个人的日常。现场可预约定制书写。',
  '白玉、碧玉与青玉各成单元，山子、牌子与玉璧并陈，每件附材质检测证书。',
  '杯盘、香炉、印玺与佩饰，案头方寸亦有四时。',
  '以梅为首，竹与荷相继。几幅花鸟小品，为新年的墙面添一枝香。',
  '瑞兽、节气与一只打盹的猫，设计师带来年度新作，限量款同步首发。',
  '一把圈椅、一张平头案，如何与今天的房间相处？展览以四个真实居室作答。',
  '木刻、丝网与水印，独立版画家的签名限量作品，颜色有限，趣味无穷。',
  '天青、祭红、霁蓝、甜白：不着一笔，只看釉色。专场附柴窑烧成影像。',
]

export const exhibitions: Exhibition[] = exhibitionTitles.map(({ title, subtitle }, index) => ({
  id: index + 1,
  title,
  subtitle,
  introduction: exhibitionIntroductions[index],
  banner: `banner-${index}`,
  poster: `scene-${index}`,
}))

export interface Article {
  id: number
  title: string
  /** Image key, such as `porcelain-0`. */
  cover: string
  daysAgo: number
  /** HTML. `{art:<key>}` is replaced by the URL of the image with this key. */
  content: string
}

const articleDefinitions: [title: string, cover: string, daysAgo: number, paragraphs: string[]][] = [
  [
    '“山河入画”当代水墨名家邀请展开幕',
    'banner-0',
    2,
    [
      '展览汇集二十四位画家的近作八十余件，以写生为线索，重新讨论山水画中“可行、可望、可游、可居”的意义。',
      '开幕当天，三位参展画家现场合作完成六尺山水一幅，所得款项将用于乡村美育项目。',
      '线上展厅同步开放，用户可在展品页查看创作记录与链上证书。',
    ],
  ],
  [
    '如何看懂一件青花瓷：从器形、料色到底足',
    'porcelain-0',
    5,
    [
      '看青花，先看形。肩、腹、足的转折是否自然，往往比纹饰更能说明问题。',
      '再看料色。好的青花蓝而不浮，浓处沉入釉下，淡处有笔触的边界。',
      '最后看底足。修足的角度、露胎的颜色与旋痕，是工匠留下的签名。',
    ],
  ],
  [
    '春季线上拍卖日程公布',
    'scene-1',
    8,
    [
      '本季共设六个专场，覆盖瓷器、铜器、玉器、书画与文房。预展期间可免费申请高清图录与品相报告。',
      '请提前完成实名认证并缴纳保证金。竞拍结束前两分钟内有新出价，倒计时将自动顺延。',
      '成交后请于 48 小时内完成付款，逾期保证金不予退还。',
    ],
  ],
  [
    '区块链溯源服务升级：每件作品一张“身份证”',
    'jade-0',
    12,
    [
      '即日起，新上架作品均附链上编号，记录作者确认、鉴定、流转与持有信息。',
      '在商品页点击“链上溯源”，即可查看完整记录并下载证书。',
      '历史订单将分批补录，无需用户操作。',
    ],
  ],
  [
    '玉器日常养护的五个问题',
    'jade-3',
    16,
    [
      '玉需要戴吗？需要。适度佩戴可让表面更加油润，但洗浴、运动时应取下。',
      '能用精油保养吗？不建议。温水与软布已经足够。',
      '出现细小磕痕怎么办？请联系售后，由专业玉工评估是否抛光。',
    ],
  ],
  [
    '走进柴窑：一次不能重来的烧成',
    'porcelain-63',
    21,
    [
      '凌晨四点，投下最后一把松柴，窑温升至一千二百八十度。',
      '窑工不看温度计，只看火色与烟。他说，火会告诉你什么时候停。',
      '三天后开窑，三十六件天青釉瓶，留下十一件。',
    ],
  ],
  [
    '版画为什么要编号？',
    'print-0',
    27,
    [
      '画面下方的“12/99”表示全版共印 99 张，这是第 12 张。编号并不代表品质高低。',
      '印刷完成后，艺术家会在版上刻痕或销毁，以保证数量。',
      '收藏时请保留证书，并使用无酸材料装裱。',
    ],
  ],
  [
    '关于春节期间物流与客服安排的通知',
    'ink-3',
    33,
    [
      '春节期间订单正常提交，大件与易碎品将于初八起陆续发出。',
      '在线客服每日 9:00 至 18:00 值守，紧急售后请在订单页提交申请。',
      '祝您新岁安康，家有雅藏。',
    ],
  ],
]

export const articles: Article[] = articleDefinitions.map(([title, cover, daysAgo, paragraphs], index) => ({
  id: index + 1,
  title,
  cover,
  daysAgo,
  content: `<p><img src="{art:${cover}}"></p>${paragraphs.map((text) => `<p>${text}</p>`).join('')}`,
}))
