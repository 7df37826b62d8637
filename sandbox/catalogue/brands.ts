import type { Discipline } from './artists'
import type { Mall } from './malls'

export interface Brand {
  id: number
  mall: Mall
  disciplines: Discipline[]
  name: string
  introduction: string
  /** Image key, such as `category-ink-0`. */
  logo: string
}

const brandRows: [mall: Mall, disciplines: string, name: string, logo: string, introduction: string][] = [
  [
    'main',
    '水墨',
    '云岫山房',
    'category-ink-0',
    '云岫山房专事当代水墨的收藏与推广，每年春秋两季举办写生展。所有作品均由画家本人确认并附创作记录。',
  ],
  [
    'main',
    '陶瓷',
    '澄泥堂',
    'category-porcelain-0',
    '澄泥堂聚集景德镇与龙泉的十余位制瓷师傅，从拉坯、绘画到烧成都在同一座院子里完成。',
  ],
  [
    'main',
    '铜艺',
    '吉金阁',
    'category-bronze-0',
    '吉金阁专注铜炉与仿古礼器，馆内常年陈列香事器具，并提供皮色养护。',
  ],
  [
    'modern',
    '油画',
    '北岸画廊',
    'category-oil-0',
    '北岸画廊代理二十余位青年油画家，关注风景与抽象之间的表达。',
  ],
  [
    'main',
    '书法',
    '松烟书社',
    'category-calligraphy-2',
    '松烟书社以书会友，整理出版当代书家手札，并承接匾额、楹联的定制书写。',
  ],
  [
    'main',
    '玉雕',
    '琢光玉作',
    'category-jade-0',
    '琢光玉作只用天然玉料，不优化、不染色。每件作品随附材质检测与设计手稿。',
  ],
  [
    'cultural',
    '陶瓷 铜艺',
    '四时文房',
    'category-porcelain-11',
    '四时文房整理笔、墨、香、茶的日常器物，让案头随节气更换。',
  ],
  ['main', '家具', '拙朴堂', 'category-furniture-0', '拙朴堂修复与制作明式家具，榫卯结构，不用一钉。'],
  [
    'modern',
    '版画',
    '一版工坊',
    'category-print-0',
    '一版工坊是一间开放的版画车间，艺术家在此制版、试印、编号，限量作品售完即毁版。',
  ],
  [
    'cultural',
    '文创',
    '团圆造物',
    'category-toy-0',
    '团圆造物把节庆与瑞兽做成潮玩，设计、打样、涂装均在自有工作室完成。',
  ],
  [
    'modern',
    '雕塑',
    '回廊空间艺术机构',
    'category-sculpture-0',
    '回廊空间艺术机构为公共空间与私人住宅策划雕塑与装置，提供从选址到安装的服务。',
  ],
  ['main', '水墨', '半亩方塘', 'category-ink-5', '半亩方塘收藏水墨小品，尤重荷与梅，适合书房与茶室。'],
  [
    'modern',
    '陶瓷',
    '青窑计划',
    'category-porcelain-2',
    '青窑计划资助陶艺家驻窑创作，每季开一次窑，公开选件。',
  ],
  [
    'cultural',
    '版画 文创',
    '墨屿文创',
    'category-print-4',
    '墨屿文创与画家合作，将原作转化为丝巾、茶器与装饰画，每件产品标注原作出处。',
  ],
  [
    'ancient',
    '陶瓷',
    '汲古轩',
    'category-porcelain-12',
    '汲古轩经营明清瓷器三代，每件器物附底足照片与传承记录，可预约上手。',
  ],
  ['ancient', '陶瓷', '问陶居', 'category-porcelain-13', '问陶居专收明清瓷器，修补处一律写明。'],
  [
    'ancient',
    '水墨 书法',
    '听松楼',
    'category-ink-8',
    '听松楼藏明清书画小品，重题跋与流传，每季整理一册图录。',
  ],
  ['ancient', '铜艺', '铸史堂', 'category-bronze-1', '铸史堂以铜炉与礼器见长，皮色养护四十年如一日。'],
  ['ancient', '玉雕', '抱璞斋', 'category-jade-4', '抱璞斋的古玉按用途陈列：佩在身上的，和摆在案上的。'],
  ['ancient', '家具', '停云馆', 'category-furniture-2', '停云馆修复明清家具，旧料旧工，不添新漆。'],

  ['modern', '油画', '远岸当代', 'category-oil-7', '远岸当代与驻地画家合作，只展画家自己选定的近作。'],
  ['modern', '油画', '七楼空间', 'category-oil-2', '七楼空间没有电梯，每一张画都是抱着走上来的。'],
  ['modern', '油画', '朝南画室', 'category-oil-4', '朝南画室由六位画家合租，光线好时开放参观。'],
  ['modern', '版画', '刻度版画', 'category-print-5', '刻度版画为每一版建立档案，记录刀、纸、油墨与印次。'],
  ['modern', '版画', '双日印所', 'category-print-2', '双日印所只在双日开机，单日用来晾干和反悔。'],
  ['modern', '水墨', '无边水墨', 'category-ink-7', '无边水墨推介四十岁以下的水墨作者，题材不限，尺幅不限。'],
  [
    'modern',
    '书法 水墨',
    '白盒书写',
    'category-calligraphy-3',
    '白盒书写把大字放进现代空间，提供装裱与上墙方案。',
  ],
  ['modern', '陶瓷', '土与火', 'category-porcelain-14', '土与火代理当代陶艺，每件作品附窑温曲线。'],
  ['modern', '雕塑', '可移动花园', 'category-sculpture-3', '可移动花园为阳台和庭院挑选能淋雨的雕塑。'],

  ['cultural', '文创', '小满造物局', 'category-toy-2', '小满造物局一年出二十四款小摆件，节气不到不发售。'],
  ['cultural', '陶瓷', '日日是好器', 'category-porcelain-10', '日日是好器只做每天用得上的杯、碗、罐与花器。'],
  [
    'cultural',
    '版画 水墨',
    '墙上见',
    'category-print-1',
    '墙上见把原作变成挂得起的装饰画，框与挂钩一并寄到。',
  ],
  ['cultural', '玉雕', '平安里', 'category-jade-9', '平安里把玉做得小一点、轻一点，日常也能戴。'],
  ['cultural', '铜艺 书法', '案上风', 'category-bronze-12', '案上风整理书桌：一炉、一扇、一方小字。'],
  [
    'cultural',
    '雕塑 陶瓷',
    '窗台计划',
    'category-sculpture-1',
    '窗台计划请陶艺家做小器，插一枝花，放在窗台上。',
  ],
]

export const brands: Brand[] = brandRows.map(([mall, disciplines, name, logo, introduction], index) => ({
  id: 101 + index,
  mall,
  disciplines: disciplines.split(' ') as Discipline[],
  name,
  introduction,
  logo,
}))
