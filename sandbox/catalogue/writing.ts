import { SeededRandom } from '../art/random'
import * as subjects from '../art/subjects'
import type { Discipline } from './artists'

/** The texts match the image of the artwork, because both are generated from the same seed. */
export interface ArtworkDescription {
  title: string
  /** Form, theme or subject of the artwork, such as "葫芦瓶" (gourd vase). It determines the category. */
  kind: string
  discipline: Discipline
  material: string
  size: string
  /** Three paragraphs: about the artwork, the technique and the care it needs. */
  story: string[]
}

export type ArtType = keyof typeof describeByType

const formatSize = (...sides: number[]) => `${sides.join(' × ')} cm`

const textByGlaze: Record<string, string> = {
  青花缠枝莲纹:
    '通体以青花绘缠枝莲，枝蔓回环不断，莲瓣尖劲，取“清廉连绵”之意；肩饰如意云头，胫部仰莲瓣一周，层次井然。',
  青花海水江崖纹:
    '腹部满绘海水，浪花层层相叠，山石自水中立起，寓“江山永固”。蓝白相间处留出细线，远看如有潮声。',
  天青釉: '釉色如雨过天晴，温润内敛，口沿与折棱处釉薄，微露香灰胎色。细密开片若隐若现，是此釉最耐看的地方。',
  青花冰梅纹: '以青花作冰裂地，留白处绘梅枝与落花，仿佛早春薄冰初解。冰纹疏密不一，全凭画者手上的节奏。',
  祭红釉:
    '高温铜红一次烧成，釉色沉着匀净，口沿一线灯草边，如雪覆朱霞。铜红对窑火极敏感，如此端正的颜色十不得一。',
  青花山水图: '通景绘山水，远岫、松亭、渔舟依次展开，转动器身如展手卷。分水五色俱足，近石浓而远山淡。',
  粉青釉: '釉层肥厚，色如新荷初展，光泽柔和似玉。造型转折处釉色略浅，勾出一道自然的轮廓。',
  釉里红缠枝花卉纹: '以铜红料绘缠枝花卉，红中微带灰绿苔点，笔线在釉下微微晕散，古意盎然。',
  霁蓝釉: '釉色深沉如夜空初静，匀净无瑕，口沿自然留白一线。静置案头，不需他物相衬。',
  青花鱼藻纹: '绘游鱼戏于水藻之间，鱼身点染虚实相生，寓“年年有余”。藻叶随器形弯转，水意自来。',
  钧釉玫瑰紫: '天蓝釉中泛出玫瑰紫斑，如晚霞入水，流动处可见蚯蚓走泥纹。入窑一色，出窑万彩，每件皆为孤品。',
  青花牡丹纹: '绘缠枝牡丹，花头饱满，瓣缘留白，叶脉以尖笔挑出。牡丹为富贵之花，青花写来却清雅。',
  甜白釉: '釉质莹润如凝脂，迎光可见胎体透影。无一笔纹饰，全以器形与光影取胜。',
  黄地绿彩花卉纹: '黄釉为地，绿彩绘缠枝花卉，色彩明丽而不失庄重，是节庆陈设的旧样式。',
  茶叶末釉: '釉面黄绿相间，细如茶末，古拙沉静。此釉需以铁结晶控制冷却，火候差一分则或青或褐。',
}

const textByVesselForm: Record<string, string> = {
  梅瓶: '小口短颈，丰肩敛腹，肩线一气呵成。宜插一枝梅，也宜空置。',
  玉壶春瓶: '撇口细颈，垂腹圈足，曲线柔和，是宋以来最受喜爱的瓶式。',
  天球瓶: '直颈圆腹，体势饱满，重心极稳，适合玄关与条案正中。',
  赏瓶: '撇口长颈，圆腹圈足，本为陈设与馈赠而作，端庄大方。',
  葫芦瓶: '上下两腹相叠，谐音“福禄”，束腰处最见拉坯功夫。',
  碗: '口沿外撇，弧腹圈足，捧在手中分量合宜，可用亦可赏。',
  棒槌瓶: '盘口直颈，折肩筒腹，画面开阔，适合通景绘画。',
  罐: '短颈丰肩，腹部圆浑，敦厚可亲，盛茶或独陈皆宜。',
  花觚: '仿古铜觚之形，撇口束腰，插高枝花材最见精神。',
  盘: '浅腹平底，圈足规整，可立架陈设，也可盛四时鲜果。',
  杯: '胎薄口圆，唇感舒适，容量约 120 毫升，宜绿茶与白茶。',
  笔筒: '直口直壁，内外施釉，置于案头，笔不乱而心定。',
}

/** Heights in cm. Vessels that are not listed are vases of 24 to 46 cm. */
const smallVesselHeights: Partial<Record<subjects.VesselForm, [min: number, max: number]>> = {
  杯: [6, 9],
  碗: [6, 9],
  盘: [4, 7],
  笔筒: [12, 17],
  罐: [14, 28],
}

const textByInkTheme: Record<string, string> = {
  云山: '画面以大片留白作云，山势在云间断续，墨色由浓入淡，只三五层便推出千里之远。近处松石用焦墨提醒，使满纸湿意有了骨力。',
  墨竹: '竿以中锋一笔而上，节处稍顿；叶则撇捺如书，浓者在前，淡者在后，风向一望便知。',
  青绿: '以赭石打底，石青、石绿多次罩染，峰顶略施泥金。色彩虽丽，山石勾勒仍见书写的力度。',
  寒梅: '老干用飞白横出，枝条向上挑起，花朵或全开或半含，以淡胭脂圈点。空处是雪，也是香。',
  雪景: '雪不着色，只以淡墨烘天与水，让纸白成为积雪。寒林枝桠用细笔写出，疏落处有鸦声。',
  荷塘: '泼墨作叶，趁湿以浓墨勾筋，水分在纸上自然漫开；荷花只用淡墨双钩，点一抹轻红。',
  秋山: '山石以淡赭皴染，林木点朱砂与藤黄，红叶不满山而秋意已足。一条泉水自高处落下，将画面引向深处。',
  月夜: '以淡墨层层染天，留出一轮月。山影沉静，水面微明，是画家所说“最难画的是安静”。',
  江帆: '水面几乎不着一笔，远帆一点，近岸数株杂树。虚处占去画面大半，观者的目光便随水而行。',
}

const textByOilTheme: Record<string, string> = {
  海景: '颜料以刮刀平推，浪脊处堆起厚度，光落上去便有了水的起伏。天空用稀薄的冷灰反复擦染，压住海面的力量。',
  静物: '光自左侧来，经过陶罐、果实与一块白布。色彩的冷暖交替比物件本身更重要，影子里仍有颜色。',
  抽象: '画面由数层透明与不透明的色域叠成，边缘经过打磨，露出下层的温度。靠近看是肌理，退后看是空间。',
  田野: '地平线压得很低，云影从坡地上移过。短促的笔触顺着风向排列，近处的色彩几乎能闻到土地的气味。',
  花卉: '花瓣一笔成形，不作修饰，厚涂的高光与薄染的背景彼此呼吸。瓶身的反光把窗外也带进画里。',
  林间: '竖直的树干把光切成一段一段，落叶与苔地用碎笔点出。站在画前，会不自觉放轻脚步。',
  山色: '山体以大块面概括，雪线和暗部之间只差半个色阶。湖面横扫数笔，倒影便安静下来。',
}

const textByPrintTheme: Record<string, string> = {
  鹤与日: '一轮红日，一对白鹤，背景只留纸色。刀口保留木纹，近看能读到板材的年轮。',
  猫: '大块黑色压住画面，只留两点眼睛的亮。轮廓圆润，却处处是刀痕。',
  群山: '山被简化为几道起伏的色带，由近及远渐次变浅，套色的边缘留有细小错位，正是手印的乐趣。',
  浪: '浪头卷起的一刻被定格为图案，蓝由三版叠印而成，白处全是纸。',
  锦鲤: '鱼身曲成一道弧，水只用几圈细线交代。红与墨色的对比明快，寓意也直白可喜。',
  龟背竹: '叶片的缺口与墙上的影子互为图形，绿色叠印两次，让室内多了一扇窗。',
  月兔: '满月里坐着一只兔子，桂枝从角落探入。画面安静，适合挂在床头。',
  水果: '把果实切开给你看，里面是甜的颜色。平涂的色块干净利落，让厨房与餐厅立刻明亮。',
  城: '屋顶一片连着一片，窗子亮着几盏。颜色只有四种，却住下了一整座城。',
  虎: '取布老虎的圆眼与花纹，用现代的几何重新排过，威风里带着憨气。',
}

/** Themes of the silkscreen prints. All other prints are woodcuts. */
const silkscreenThemes: subjects.PrintTheme[] = ['猫', '龟背竹', '月兔', '水果', '锦鲤', '虎']

/** Paragraphs for `ArtworkDescription.story` that suit many artworks. */
const sharedParagraphs = {
  porcelain: [
    '坯体手工拉制，经修坯、荡釉、吹釉，以还原焰高温烧成。器底露胎处可见细腻旋痕，是手作的凭证。',
    '胎体选用陈腐三年以上的瓷泥，利坯后壁厚均匀，叩之清越。每窑只选釉面与器形俱佳者留用。',
  ],
  ink: [
    '松烟墨研开后分五色，染色取天然矿物与植物颜料，经久不褪。',
    '画面去掉了一切说明性的细节，留白与笔墨同样要紧。',
  ],
  care: [
    '建议装裱后悬挂于避免阳光直射处，相对湿度保持在百分之五十左右。随作品附证书。',
    '可按空间选择立轴、镜片或无酸卡纸装框；运输采用双层硬筒与防潮包装。',
  ],
}

export const describeByType = {
  porcelain(seed: number, random: SeededRandom): ArtworkDescription {
    const { form, glaze, title } = subjects.getPorcelainSubject(seed)
    const isWide = ['碗', '盘', '杯'].includes(form)
    const [minHeight, maxHeight] = smallVesselHeights[form] ?? [24, 46]
    const height = random.integer(minHeight, maxHeight)
    const diameter =
      form === '杯'
        ? random.integer(7, 9)
        : form === '盘'
          ? random.integer(18, 34)
          : isWide
            ? random.integer(13, 21)
            : Math.round(height * 0.6)
    return {
      title,
      kind: form,
      discipline: '陶瓷',
      material: glaze.startsWith('青花')
        ? '高岭瓷泥、青花钴料'
        : `瓷泥、${glaze.replace(/花卉纹|缠枝/g, '')}`,
      size: `高 ${height} cm，口径 ${isWide ? diameter : Math.round(height * (form === '笔筒' ? 0.8 : 0.27))} cm`,
      story: [
        textByGlaze[glaze],
        textByVesselForm[form] + random.pick(sharedParagraphs.porcelain),
        '瓷器附定制锦盒与证书。日常以软布拂尘即可，请避免骤冷骤热。',
      ],
    }
  },
  ink(seed: number, random: SeededRandom): ArtworkDescription {
    const { theme, format, title } = subjects.getInkSubject(seed)
    const [width, height] = { 立轴: [68, 136], 横幅: [136, 68], 斗方: [68, 68] }[format]
    return {
      title,
      kind: theme,
      discipline: '水墨',
      material:
        theme === '青绿' ? '绢本设色' : theme === '秋山' || theme === '寒梅' ? '纸本设色' : '纸本水墨',
      size: formatSize(width, height),
      story: [textByInkTheme[theme], random.pick(sharedParagraphs.ink), random.pick(sharedParagraphs.care)],
    }
  },
  calligraphy(seed: number, random: SeededRandom): ArtworkDescription {
    const { text, form, script, source, title } = subjects.getCalligraphySubject(seed)
    const size = { 横披: [138, 46], 立轴: [46, 138], 斗方: [50, 50], 对联: [34, 138], 扇面: [54, 24] }[form]
    return {
      title,
      kind: form,
      discipline: '书法',
      material: '纸本水墨',
      size: formatSize(...size) + (form === '对联' ? ' × 2' : ''),
      story: [
        form === '斗方'
          ? `一个“${text}”字独占满纸，起笔沉着，行笔果断，收笔处飞白自然散开。字少则难藏拙，笔画之间的空白同样经过安排。`
          : `此作以${script}写${source ?? `“${text}”`}，字距紧而行气舒，墨色由润入枯，再蘸再起，节奏清楚可读。`,
        '书者惯用兼毫长锋，提按之间见骨力；钤印朱白相间，与墨色互为映照。',
        random.pick(sharedParagraphs.care),
      ],
    }
  },
  bronze(seed: number, random: SeededRandom): ArtworkDescription {
    const { form, motif, title } = subjects.getBronzeSubject(seed)
    const height = form === '宣德炉' ? random.integer(7, 12) : random.integer(18, 38)
    return {
      title,
      kind: form,
      discipline: '铜艺',
      material: form === '博山炉' ? '铜，错金' : '铜',
      size: `高 ${height} cm，重 ${(height * height * 0.006 + 0.6).toFixed(1)} kg`,
      story: [
        form === '宣德炉'
          ? '炉作鼓腹，双耳冲天，三乳足承之。皮色栗壳带金，光含于内，久视愈温。'
          : form === '博山炉'
            ? '炉盖铸作层峦，燃香时烟自山隙出，如云绕仙山。座足盘曲，承以浅盘。'
            : `器身饰${motif}，以细密云雷为地，主纹凸起，层次分明。整体比例端严，有庙堂之气。`,
        '以失蜡法铸成，再经錾刻、打磨与多道热着色，纹饰转角清晰，无砂眼补铸。',
        '铜器宜常以干布擦拭，包浆会随时间更加沉着。附原配木座与锦盒。',
      ],
    }
  },
  jade(seed: number): ArtworkDescription {
    const { form, stone, title } = subjects.getJadeSubject(seed)
    const size = {
      玉璧: [9.6, 9.6, 0.8],
      平安扣: [3.8, 3.8, 0.7],
      山水牌: [6, 4, 0.8],
      手镯: [7.4, 7.4, 1.1],
      山子: [14, 9, 5],
      玉玺: [4.2, 4.2, 5.4],
      蝉佩: [5.4, 2.8, 1],
      如意佩: [5.6, 3.4, 0.9],
    }[form]
    const introduction = {
      玉璧: '璧面琢谷纹，颗颗圆起，排列有序，内外缘起棱一周。古人以璧礼天，今人取其圆满。',
      平安扣: '外圈圆满，内孔端正，全器光素，不着一刀纹饰，玉质好坏一目了然。',
      山水牌: '牌子方正，浅浮雕远山、孤松与扁舟，留白处即江水。',
      手镯: '圆条圆口，通体一色，佩戴日久更见油润。',
      山子: '依料形琢出山峦与栈道，巧留皮色作秋林，四面可观。',
      玉玺: '方台之上伏一螭兽，筋骨内敛。印面留平，可代刻姓名或斋号。',
      蝉佩: '以寥寥数刀分出头、翼、腹，线条挺直，取“一鸣惊人”之意。',
      如意佩: '如意云头对称相抱，边缘打磨圆润，贴身佩戴不硌手。',
    }[form]
    return {
      title,
      kind: form,
      discipline: '玉雕',
      material: stone,
      size: formatSize(...size),
      story: [
        introduction,
        `选用天然${stone}，质地细密，迎光可见柔和的絮状结构。琢磨细致，抛光匀净。`,
        '附材质检测证书。玉器忌磕碰与高温，佩戴后以软布轻拭即可。',
      ],
    }
  },
  oil(seed: number, random: SeededRandom): ArtworkDescription {
    const { theme, title } = subjects.getOilSubject(seed)
    return {
      title,
      kind: theme,
      discipline: '油画',
      material: '布面油画',
      size: formatSize(
        ...random.pick([
          [60, 50],
          [80, 60],
          [100, 80],
          [120, 90],
          [150, 120],
        ]),
      ),
      story: [
        textByOilTheme[theme],
        '作品绘于手工绷制的亚麻画布，使用耐光等级最高的颜料，表面覆可逆性上光油。背面有画家签名、题目与年份。',
        '随画附内框与收藏证书，可加配胡桃木或白色浮框。请避免悬挂在潮湿墙面或暖气上方。',
      ],
    }
  },
  print(seed: number, random: SeededRandom): ArtworkDescription {
    const { theme, title, edition } = subjects.getPrintSubject(seed)
    return {
      title,
      kind: theme,
      discipline: '版画',
      material: silkscreenThemes.includes(theme) ? '丝网版画' : '套色木刻',
      size: formatSize(
        ...random.pick([
          [40, 50],
          [50, 60],
          [30, 40],
        ]),
      ),
      story: [
        textByPrintTheme[theme],
        `由艺术家亲自制版并手工印制，全版限量 ${edition} 张，铅笔签名编号，印完即毁版。`,
        '采用 300 克纯棉版画纸，无酸卡纸装裱。每一张的墨色会有细微差别，这正是手工版画的可贵之处。',
      ],
    }
  },
  toy(seed: number, random: SeededRandom): ArtworkDescription {
    const { form, series, title } = subjects.getToySubject(seed)
    return {
      title,
      kind: form,
      discipline: '文创',
      material: random.pick(['环保搪胶', '陶瓷', '树脂']),
      size: `高 ${random.integer(9, 18)} cm`,
      story: [
        `${form}从传统吉祥图样里走出来，换上了“${series}”新装。圆头圆身，站在书桌、车台或床头都稳稳当当。`,
        '从手绘稿到泥塑原型前后改了九版，涂装分六道完成，腮红与花纹均为手工喷绘。',
        '内含主体一只、收藏卡一张与礼盒包装。适合 8 岁以上人群，请勿长时间暴晒。',
      ],
    }
  },
  sculpture(seed: number, random: SeededRandom): ArtworkDescription {
    const { form, material, title } = subjects.getSculptureSubject(seed)
    return {
      title,
      kind: form,
      discipline: '雕塑',
      material,
      size: `高 ${random.integer(28, 86)} cm`,
      story: [
        `作品以“${form}”为题，形体从一条连续的曲面展开，没有正面与背面。随着观看位置改变，空洞与实体不断交换。`,
        `${material}表面经逐级打磨，保留极轻的手工起伏，使光线在上面缓慢移动。`,
        '限量八件，另有艺术家自留两件。附底座、签名证书与安装说明，大件作品安排专人配送。',
      ],
    }
  },
  furniture(seed: number): ArtworkDescription {
    const { form, wood, title } = subjects.getFurnitureSubject(seed)
    const size = {
      圈椅: [60, 46, 98],
      平头案: [158, 42, 82],
      官帽椅: [58, 46, 112],
      方凳: [46, 46, 48],
      架几案: [196, 40, 86],
      香几: [42, 42, 88],
    }[form]
    return {
      title,
      kind: form,
      discipline: '家具',
      material: wood,
      size: formatSize(...size),
      story: [
        `${form}以明式为本，线脚简净，比例匀停。${wood}纹理自然舒展，不施彩绘，只以烫蜡养护，光泽温润。`,
        '全器榫卯结合，不用一钉，可拆可合。构件逐一对纹选料。',
        '请避免阳光直射与暖风直吹，以半干软布顺木纹擦拭。附保养蜡一盒，终身维护榫卯。',
      ],
    }
  },
}

export const describeArtwork = (artType: ArtType, seed: number): ArtworkDescription =>
  describeByType[artType](seed, new SeededRandom(`${artType}-${seed}-text`))

/** Finds the first unused seed whose artwork has one of the given kinds (see `ArtworkDescription.kind`). */
export function findUnusedSeed(artType: ArtType, kinds: string[], usedSeeds?: Set<number>): number {
  let seed = 0
  while (usedSeeds?.has(seed) || !kinds.includes(describeArtwork(artType, seed).kind)) seed++
  return seed
}
