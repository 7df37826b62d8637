/**
 * Defines what the artwork with each seed shows. Both the images and the titles in the catalogue are created from these
 * definitions, so that they match.
 */

const pickByIndex = <Item>(items: readonly Item[], index: number): Item =>
  items[Math.floor(index) % items.length]

const vesselForms = [
  '梅瓶',
  '玉壶春瓶',
  '天球瓶',
  '赏瓶',
  '葫芦瓶',
  '碗',
  '棒槌瓶',
  '罐',
  '花觚',
  '盘',
  '杯',
  '笔筒',
] as const
export type VesselForm = (typeof vesselForms)[number]

export const glazes = [
  '青花缠枝莲纹',
  '青花海水江崖纹',
  '天青釉',
  '青花冰梅纹',
  '祭红釉',
  '青花山水图',
  '粉青釉',
  '釉里红缠枝花卉纹',
  '霁蓝釉',
  '青花鱼藻纹',
  '钧釉玫瑰紫',
  '青花牡丹纹',
  '甜白釉',
  '黄地绿彩花卉纹',
  '茶叶末釉',
] as const
export type Glaze = (typeof glazes)[number]

export function getPorcelainSubject(seed: number) {
  const form = pickByIndex(vesselForms, seed)
  const glaze = pickByIndex(glazes, seed * 4 + Math.floor(seed / vesselForms.length) * 4)
  return { form, glaze, title: glaze + form }
}

const inkThemes = ['云山', '墨竹', '青绿', '寒梅', '雪景', '荷塘', '秋山', '月夜', '江帆'] as const
export type InkTheme = (typeof inkThemes)[number]

const inkTitlesByTheme: Record<InkTheme, string[]> = {
  云山: [
    '雨后江山图',
    '云壑松声',
    '溪山欲雨',
    '烟岚叠嶂图',
    '空山新雨',
    '万壑云起',
    '湿云出岫',
    '云深不知处',
    '春山欲晴',
    '白云幽居图',
  ],
  墨竹: [
    '清风劲节',
    '潇湘夜雨',
    '竹影横窗',
    '晴竹图',
    '一枝清影',
    '风竹四屏·之二',
    '高节凌云',
    '新篁解箨',
    '翠筠听雨',
    '露下竹声',
    '竹外一枝',
    '此君图',
    '虚心友石',
  ],
  青绿: [
    '千岩竞秀',
    '碧嶂丹崖图',
    '春江叠翠',
    '仙山楼观',
    '江山晴翠图',
    '青峦积翠',
    '蓬壶春晓',
    '金碧溪山',
    '秀岭长春',
    '暖翠浮岚',
  ],
  寒梅: [
    '寒香独步',
    '疏影横斜',
    '雪后一枝',
    '暗香浮动',
    '玉骨冰魂',
    '早春消息',
    '南枝初放',
    '铁干生春',
    '孤山月下',
    '数点梅花',
    '江南春信',
    '一树寒香',
    '雪里相逢',
  ],
  雪景: [
    '寒林雪霁图',
    '江干雪意',
    '雪满空山',
    '溪山暮雪',
    '灞桥风雪',
    '雪夜访友图',
    '万山积玉',
    '雪晴云淡',
    '寒江待渡',
    '小雪初晴',
  ],
  荷塘: [
    '荷净纳凉时',
    '藕花深处',
    '映日荷风',
    '清涟',
    '残荷听雨',
    '一池墨香',
    '露荷初醒',
    '水殿风来',
    '擎雨',
    '荷塘清趣',
    '风荷',
    '晓露浮香',
    '十里清香',
  ],
  秋山: [
    '秋山红树图',
    '霜林晚照',
    '丹枫夕岚',
    '秋壑鸣泉',
    '白帝秋深',
    '千林霜叶',
    '秋江待渡',
    '山居秋暝',
    '停车枫林晚',
    '秋色无远近',
  ],
  月夜: [
    '松月夜话',
    '明月松间照',
    '月涌大江流',
    '春江花月夜',
    '寒潭印月',
    '夜泊枫桥',
    '清夜无尘',
    '月满西楼',
    '静夜山影',
    '万里同孤月',
  ],
  江帆: [
    '孤帆远影',
    '渔舟唱晚',
    '烟江独钓',
    '潮平两岸阔',
    '归帆图',
    '楚江晓发',
    '江上数峰青',
    '一篷烟雨',
    '秋水长天',
    '沧浪清兴',
  ],
}

const scrollFormats = ['立轴', '横幅', '斗方'] as const

export function getInkSubject(seed: number) {
  const theme = pickByIndex(inkThemes, seed)
  const variation = Math.floor(seed / inkThemes.length)
  return {
    theme,
    format: pickByIndex(scrollFormats, seed + variation),
    title: pickByIndex(inkTitlesByTheme[theme], variation),
  }
}

interface CalligraphyText {
  text: string
  /** Format of the artwork, such as a hanging scroll (立轴) or a fan (扇面). */
  form: '横披' | '立轴' | '斗方' | '对联' | '扇面'
  /** The poem or book that the text is from. */
  source?: string
}

const calligraphyTexts: CalligraphyText[] = [
  { text: '宁静致远', form: '横披' },
  { text: '空山新雨后天气晚来秋明月松间照清泉石上流', form: '立轴', source: '王维《山居秋暝》' },
  { text: '禅', form: '斗方' },
  { text: '海纳百川有容乃大壁立千仞无欲则刚', form: '对联', source: '古联' },
  { text: '清风明月', form: '扇面' },
  { text: '厚德载物', form: '横披' },
  { text: '白日依山尽黄河入海流欲穷千里目更上一层楼', form: '立轴', source: '王之涣《登鹳雀楼》' },
  { text: '福', form: '斗方' },
  { text: '春风大雅能容物秋水文章不染尘', form: '对联', source: '邓石如联' },
  { text: '惠风和畅', form: '扇面' },
  { text: '上善若水', form: '横披' },
  { text: '空山不见人但闻人语响返景入深林复照青苔上', form: '立轴', source: '王维《鹿柴》' },
  { text: '龙', form: '斗方' },
  { text: '书山有路勤为径学海无涯苦作舟', form: '对联', source: '古联' },
  { text: '听雨', form: '扇面' },
  { text: '天道酬勤', form: '横披' },
  { text: '千山鸟飞绝万径人踪灭孤舟蓑笠翁独钓寒江雪', form: '立轴', source: '柳宗元《江雪》' },
  { text: '寿', form: '斗方' },
  { text: '闲看庭前花开花落漫随天外云卷云舒', form: '对联', source: '《小窗幽记》' },
  { text: '高山流水', form: '扇面' },
  { text: '淡泊明志', form: '横披' },
  {
    text: '朝辞白帝彩云间千里江陵一日还两岸猿声啼不住轻舟已过万重山',
    form: '立轴',
    source: '李白《早发白帝城》',
  },
  { text: '和', form: '斗方' },
  { text: '室雅何须大花香不在多', form: '对联', source: '郑燮联' },
  { text: '观自在', form: '横披' },
  { text: '人闲桂花落夜静春山空月出惊山鸟时鸣春涧中', form: '立轴', source: '王维《鸟鸣涧》' },
  { text: '静', form: '斗方' },
  { text: '无量寿', form: '横披' },
  { text: '独坐幽篁里弹琴复长啸深林人不知明月来相照', form: '立轴', source: '王维《竹里馆》' },
  { text: '茶', form: '斗方' },
]

export const calligraphyScripts = [
  ['running', '行书'],
  ['cursive', '行草'],
  ['wild', '草书'],
] as const

export function getCalligraphySubject(seed: number) {
  const calligraphy = pickByIndex(calligraphyTexts, seed)
  const [typeface, script] = pickByIndex(
    calligraphyScripts,
    seed + Math.floor(seed / calligraphyTexts.length),
  )
  const halfLength = calligraphy.text.length / 2
  const punctuatedText =
    calligraphy.form === '对联'
      ? `${calligraphy.text.slice(0, halfLength)}，${calligraphy.text.slice(halfLength)}`
      : calligraphy.text
  const title =
    calligraphy.form === '立轴'
      ? `${script}${calligraphy.source}立轴`
      : `${script}“${punctuatedText}”${calligraphy.form}`
  return { ...calligraphy, typeface, script, title }
}

export const bronzeForms = ['三足圆鼎', '方尊', '簋', '觚', '宣德炉', '提梁卣', '罍', '博山炉'] as const
export const bronzeMotifs = ['兽面纹', '蟠螭纹', '云雷纹', '夔龙纹', '乳钉纹'] as const

const censerTitlesByForm: Record<string, string[] | undefined> = {
  宣德炉: [
    '冲耳乳足炉',
    '“玉堂清玩”款三足炉',
    '素面鼓腹炉',
    '“琴书侣”款冲耳炉',
    '栗壳色冲耳炉',
    '双耳三足炉',
    '“静远斋”款鼓腹炉',
    '藏经色三足炉',
  ],
  博山炉: [
    '错金博山炉',
    '高足博山炉',
    '错金云纹博山炉',
    '仙山博山炉',
    '承盘博山炉',
    '错金流云熏炉',
    '层峦博山炉',
    '海上仙山炉',
  ],
}

export function getBronzeSubject(seed: number) {
  const form = pickByIndex(bronzeForms, seed)
  const motif = pickByIndex(bronzeMotifs, seed + Math.floor(seed / bronzeForms.length))
  const censerTitles = censerTitlesByForm[form]
  const title = censerTitles ? pickByIndex(censerTitles, seed / bronzeForms.length) : motif + form
  return { form, motif, title }
}

export const jadeForms = ['玉璧', '平安扣', '山水牌', '手镯', '山子', '玉玺', '蝉佩', '如意佩'] as const
export const jadeStones = ['和田白玉', '碧玉', '青玉', '黄玉', '翡翠', '墨玉'] as const

export function getJadeSubject(seed: number) {
  const form = pickByIndex(jadeForms, seed)
  const stone = pickByIndex(jadeStones, seed + Math.floor(seed / jadeForms.length) * 5)
  return { form, stone, title: stone + (form === '玉璧' ? '谷纹璧' : form === '玉玺' ? '螭钮印' : form) }
}

const oilThemes = ['海景', '静物', '抽象', '田野', '花卉', '林间', '山色'] as const
export type OilTheme = (typeof oilThemes)[number]

/**
 * Titles of the oil paintings by theme. Each title describes the color palette at the same index in `oil.ts`, so the
 * order matters.
 */
const oilTitlesByTheme: Record<OilTheme, string[]> = {
  海景: [
    '黄昏的海',
    '涌',
    '风暴前夜',
    '晚霞落海',
    '退潮之后',
    '海平线',
    '北岸·十一月',
    '暮色将至',
    '落日之后',
    '无声的浪',
  ],
  静物: [
    '橘子与陶罐',
    '蓝瓶与果子',
    '青瓷与柠檬',
    '白罐与秋果',
    '深蓝的瓶',
    '午后的桌面',
    '安静的早晨',
    '窗边静物',
    '旧物',
    '秋天的果实',
  ],
  抽象: [
    '无题·赭与蓝',
    '边界',
    '呼吸 No.7',
    '红色练习',
    '场域之三',
    '余温',
    '静默的重量',
    '日课·十二',
    '回声',
    '地层',
  ],
  田野: [
    '麦田与云',
    '六月的田',
    '收割以后',
    '油菜花开',
    '春耕时节',
    '风吹过坡地',
    '金色的路',
    '远方的村庄',
    '午后的原野',
    '田埂',
  ],
  花卉: [
    '粉色芍药',
    '黄花与蓝罐',
    '白花',
    '红花与影',
    '迟春',
    '野菊',
    '窗前的花',
    '盛夏的瓶花',
    '花开有声',
    '向阳',
  ],
  林间: [
    '秋天的树',
    '林间晨雾',
    '冬日白桦',
    '十月',
    '静谧之森',
    '雪落林间',
    '落叶时节',
    '穿过树林的光',
    '雪后',
    '金色白桦',
  ],
  山色: [
    '雪山晨曦',
    '高原湖',
    '紫色山谷',
    '晨光里的峰',
    '山与湖',
    '暮色群山',
    '山的寂静',
    '雪线之上',
    '晚霞',
    '初雪',
  ],
}

export function getOilSubject(seed: number) {
  const theme = pickByIndex(oilThemes, seed)
  const variation = Math.floor(seed / oilThemes.length)
  return { theme, variation, title: pickByIndex(oilTitlesByTheme[theme], variation) }
}

const printThemes = ['鹤与日', '猫', '群山', '浪', '锦鲤', '龟背竹', '月兔', '水果', '城', '虎'] as const
export type PrintTheme = (typeof printThemes)[number]

const printTitlesByTheme: Record<PrintTheme, string[]> = {
  鹤与日: ['鹤鸣九霄', '朝阳', '双鹤', '向日而飞', '瑞鹤'],
  猫: ['打盹的猫', '周日下午', '黑猫先生', '窗台', '晒太阳'],
  群山: ['山山', '重峦', '落日群山', '山的形状', '远行'],
  浪: ['大浪', '浪花一朵', '起潮', '潮信', '听海'],
  锦鲤: ['鱼乐', '锦鲤', '顺流', '九如', '游'],
  龟背竹: ['南方的房间', '龟背竹', '绿意', '一个夏天', '阳台'],
  月兔: ['月兔', '中秋', '捣药', '广寒', '望月'],
  水果: ['柿柿如意', '一半西瓜', '橙色', '丰收', '甜'],
  城: ['屋顶', '城南旧事', '白墙黑瓦', '水巷', '灯火'],
  虎: ['小老虎', '虎虎生威', '山君', '年兽的朋友', '布老虎'],
}

export function getPrintSubject(seed: number) {
  const theme = pickByIndex(printThemes, seed)
  const variation = Math.floor(seed / printThemes.length)
  return {
    theme,
    variation,
    title: pickByIndex(printTitlesByTheme[theme], variation),
    edition: pickByIndex([99, 80, 120], seed),
  }
}

export const toyForms = ['月兔', '醒狮', '熊猫', '小鹿', '福猫', '年年有鱼', '不倒翁', '小恐龙'] as const
const toySeries = ['青花', '朱砂', '奶糖', '夜航', '春日', '墨色']

export function getToySubject(seed: number) {
  const form = pickByIndex(toyForms, seed)
  const series = pickByIndex(toySeries, Math.floor(seed / toyForms.length) * 5 + seed)
  return { form, series, title: `${form}手办·${series}款` }
}

export const sculptureForms = ['环', '对话', '生长', '卵石', '风', '拥抱'] as const
const sculptureMaterials = ['铸铜', '汉白玉', '不锈钢', '黑花岗岩'] as const

export function getSculptureSubject(seed: number) {
  const form = pickByIndex(sculptureForms, seed)
  const material = pickByIndex(sculptureMaterials, seed + Math.floor(seed / sculptureForms.length))
  return {
    form,
    material,
    title: `${form}·${['一', '二', '三', '四', '五', '六'][Math.floor(seed / sculptureForms.length) % 6]}`,
  }
}

export const furnitureForms = ['圈椅', '平头案', '官帽椅', '方凳', '架几案', '香几'] as const
const woods = ['黄花梨', '紫檀', '鸡翅木', '榉木'] as const

export function getFurnitureSubject(seed: number) {
  const form = pickByIndex(furnitureForms, seed)
  const wood = pickByIndex(woods, seed + Math.floor(seed / furnitureForms.length))
  return { form, wood, title: wood + form }
}

export const seriesTitles = [
  '江山四时',
  '青花小集',
  '海的三种天气',
  '粉色芍药',
  '霜红',
  '田野向晚',
  '夜航',
] as const

/**
 * Titles of exhibitions and auctions. The banner shows the artwork `artKey`. The auction's cover and posters show one
 * of its lots, `lotArtKey`.
 */
export const exhibitionTitles = [
  { title: '山河入画', subtitle: '当代水墨名家邀请展', artKey: 'ink-0', lotArtKey: 'ink-53' },
  { title: '青白之间', subtitle: '明清青花瓷专题', artKey: 'porcelain-108', lotArtKey: 'porcelain-42' },
  { title: '吉金铸史', subtitle: '青铜礼器与香具专场', artKey: 'bronze-0', lotArtKey: 'bronze-17' },
  { title: '光的秩序', subtitle: '新锐油画家联展', artKey: 'oil-0', lotArtKey: 'oil-34' },
  { title: '墨间行', subtitle: '当代书家的大字', artKey: 'calligraphy-2', lotArtKey: 'calligraphy-62' },
  { title: '石之美者', subtitle: '明清古玉专场', artKey: 'jade-0', lotArtKey: 'jade-16' },
  { title: '四时清供', subtitle: '文房雅玩小品拍卖', artKey: 'porcelain-130', lotArtKey: 'bronze-60' },
  { title: '梅开新岁', subtitle: '迎春花鸟画特展', artKey: 'ink-75', lotArtKey: 'ink-66' },
  { title: '潮玩造物', subtitle: '青年设计师文创市集', artKey: 'toy-0', lotArtKey: 'toy-20' },
  { title: '木石前盟', subtitle: '明式家具与当代空间', artKey: 'furniture-0', lotArtKey: 'furniture-12' },
  { title: '一纸千色', subtitle: '独立版画家限量作品', artKey: 'print-0', lotArtKey: 'print-30' },
  { title: '窑火传薪', subtitle: '单色釉瓷器专场', artKey: 'porcelain-583', lotArtKey: 'porcelain-340' },
] as const

/**
 * Titles of the banners that advertise a mall or the whole platform. Small banners have no space for the subtitle, and
 * show the `note` instead.
 */
const mallBannerTitles = [
  // modern-art mall
  { title: '光落之处', subtitle: '现代馆秋季新展', artKey: 'oil-3' },
  { title: '色域漫游', subtitle: '抽象绘画专场', artKey: 'oil-2' },
  { title: '一口价', subtitle: '看中就带走，不必等', artKey: 'print-2', note: '明码实价' },
  { title: '新人礼遇', subtitle: '第一件作品，从这里开始', artKey: 'oil-4', note: '仅限首单' },
  { title: '捡漏时刻', subtitle: '画廊库存，限时让价', artKey: 'print-5', note: '每日更新' },
  { title: '形与空', subtitle: '当代雕塑小展', artKey: 'sculpture-0' },
  { title: '与画廊同行', subtitle: '品牌与工作室入驻', artKey: 'oil-7', note: '品牌专区' },
  // cultural-creative mall
  { title: '瑞兽出门', subtitle: '节庆潮玩限量首发', artKey: 'toy-1', note: '本周上新' },
  {
    title: '一盏茶',
    subtitle: '手作茶器，日日茶事',
    artKey: 'porcelain-10',
    note: '每日好物',
  },
  { title: '周日的墙', subtitle: '选一张版画上墙', artKey: 'print-1', note: '装饰画' },
  {
    title: '案头小物',
    subtitle: '文房与香事，送人自用',
    artKey: 'porcelain-23',
    note: '书房雅物',
  },
  { title: '造物社', subtitle: '艺术机构原创联展', artKey: 'toy-2', note: '艺术机构' },
  // ancient-art mall
  { title: '瓷上千年', subtitle: '历代瓷器精选', artKey: 'porcelain-13', note: '古代馆' },
  { title: '松风满壁', subtitle: '明清书画小集', artKey: 'ink-8', note: '古代馆' },
  { title: '金石有声', subtitle: '铜器与香具专题', artKey: 'bronze-2', note: '古代馆' },
  { title: '温其如玉', subtitle: '历代玉器专题', artKey: 'jade-4', note: '古代馆' },
  { title: '坐有坐相', subtitle: '明清家具与书房', artKey: 'furniture-2', note: '古代馆' },
  // all malls
  { title: '名家精选', subtitle: '走近画家、匠人与藏家', artKey: 'ink-2' },
  { title: '茶席四时', subtitle: '一杯一盏，随季节换', artKey: 'porcelain-22' },
  { title: '文创有礼', subtitle: '把喜欢的东西用起来', artKey: 'toy-6' },
  { title: '云上展馆', subtitle: '足不出户，走进展览馆', artKey: 'sculpture-1' },
  { title: '文人书房', subtitle: '案上笔墨，壁间山水', artKey: 'porcelain-11' },
  { title: '名作藏卡', subtitle: '一盒一卡，背面古瓷', artKey: 'ink-3' },
  { title: '藏家转让', subtitle: '系列作品，从藏友手里捡漏', artKey: 'ink-9' },
  { title: '藏家中心', subtitle: '数字订单，藏卡与保证金', artKey: 'porcelain-30' },
] as const

export type ExhibitionTitle = (typeof exhibitionTitles)[number]['title']
export type BannerTitle = ExhibitionTitle | (typeof mallBannerTitles)[number]['title']

/** The texts and the artwork on a banner or a video cover. */
export interface TitledArtwork {
  title: string
  subtitle: string
  artKey: string
}

export const bannerTitles: readonly (TitledArtwork & { title: BannerTitle; note?: string })[] = [
  ...exhibitionTitles,
  ...mallBannerTitles,
]

export const platformVideoTitles: readonly TitledArtwork[] = [
  { title: '落槌之前', subtitle: '线上拍卖，实时出价', artKey: 'porcelain-13' },
  { title: '两双眼睛', subtitle: '每件拍品，两位专家目鉴', artKey: 'bronze-6' },
  { title: '来处可查', subtitle: '从登记到流转，逐笔上链', artKey: 'jade-4' },
  { title: '云上展馆', subtitle: '足不出户，走进展厅', artKey: 'furniture-0' },
  { title: '藏家说话', subtitle: '问真伪，聊来历，交朋友', artKey: 'bronze-4' },
  { title: '当代之声', subtitle: '青年艺术家的第一次亮相', artKey: 'sculpture-0' },
  { title: '好物日常', subtitle: '把喜欢的东西用起来', artKey: 'toy-0' },
  { title: '旧碗新生', subtitle: '公益拍卖，善款公示', artKey: 'mended-3' },
]
