export interface Brand {
  id: number
  name: string
  introduction: string
  /** art key of the mark in the list */
  logo: string
  /** art key of the wide picture on the brand's page */
  cover: string
}

const houses: [name: string, logo: string, cover: string, introduction: string][] = [
  [
    '云岫山房',
    'category-ink-0',
    'banner-0',
    '云岫山房专事当代水墨的收藏与推广，每年春秋两季举办写生展。所有作品均由画家本人确认并附创作记录。',
  ],
  [
    '澄泥堂',
    'category-porcelain-0',
    'banner-1',
    '澄泥堂聚集景德镇与龙泉的十余位制瓷师傅，从拉坯、绘画到烧成都在同一座院子里完成。',
  ],
  [
    '吉金阁',
    'category-bronze-0',
    'banner-2',
    '吉金阁专注铜炉与仿古礼器，馆内常年陈列香事器具，并提供皮色养护。',
  ],
  ['北岸画廊', 'category-oil-0', 'banner-3', '北岸画廊代理二十余位青年油画家，关注风景与抽象之间的表达。'],
  [
    '松烟书社',
    'category-calligraphy-2',
    'banner-4',
    '松烟书社以书会友，整理出版当代书家手札，并承接匾额、楹联的定制书写。',
  ],
  [
    '琢光玉作',
    'category-jade-0',
    'banner-5',
    '琢光玉作只用天然玉料，不优化、不染色。每件作品随附材质检测与设计手稿。',
  ],
  [
    '四时文房',
    'category-porcelain-11',
    'banner-6',
    '四时文房整理笔、墨、香、茶的日常器物，让案头随节气更换。',
  ],
  ['拙朴堂', 'category-furniture-0', 'banner-9', '拙朴堂修复与制作明式家具，榫卯结构，不用一钉。'],
  [
    '一版工坊',
    'category-print-0',
    'banner-10',
    '一版工坊是一间开放的版画车间，艺术家在此制版、试印、编号，限量作品售完即毁版。',
  ],
  [
    '团圆造物',
    'category-toy-0',
    'banner-8',
    '团圆造物把节庆与瑞兽做成潮玩，设计、打样、涂装均在自有工作室完成。',
  ],
  [
    '回廊空间艺术机构',
    'category-sculpture-0',
    'banner-3',
    '回廊空间艺术机构为公共空间与私人住宅策划雕塑与装置，提供从选址到安装的服务。',
  ],
  ['半亩方塘', 'category-ink-5', 'banner-7', '半亩方塘收藏花鸟小品，尤重荷与梅，适合书房与茶室。'],
  [
    '青窑计划',
    'category-porcelain-2',
    'banner-11',
    '青窑计划资助年轻陶艺家驻窑创作，每季发布一组单色釉日用器。',
  ],
  [
    '墨屿文创',
    'category-print-4',
    'banner-8',
    '墨屿文创与画家合作，将原作转化为丝巾、茶器与装饰画，每件产品标注原作出处。',
  ],
]

export const brands: Brand[] = houses.map(([name, logo, cover, introduction], at) => ({
  id: 101 + at,
  name,
  introduction,
  logo,
  cover,
}))
