/** Demo texts of the community pages. */

/** Portrait numbers of the simulated collectors, by name: 7 stands for the image `portrait-7`. */
export const portraitNumberByName: Record<string, number> = {
  松下问: 7,
  半亩方塘: 3,
  石上流泉: 5,
  墨香居: 9,
  一苇: 11,
  南窗: 13,
  陶然: 14,
  研究室: 6,
  蓝田暖玉: 17,
  半亩塘: 19,
  秋水: 21,
  石上泉: 22,
  竹里馆: 23,
}

type CommentReply = [author: string, addressee: string, text: string]
export type Comment = [author: string, text: string, ...CommentReply[]]

/** Newest first. */
export const boardMessages: [hoursAgo: number, ...Comment][] = [
  [
    7,
    '山中听松客',
    '新入手一只缠枝莲纹梅瓶，照片里肩线很挺，可总觉得底足偏厚。各位怎么看？',
    ['松下问', '山中听松客', '梅瓶的肩线确实要看实物。上海预展我也去，周六下午一起看看底足？'],
    ['半亩方塘', '山中听松客', '底足厚未必是坏事，先看看露胎处有没有火石红。'],
    ['山中听松客', '半亩方塘', '有一圈，很淡，过渡自然。'],
    ['半亩方塘', '山中听松客', '那就放心一半了。'],
    ['一苇', '松下问', '周六我也在，能不能算我一个？'],
  ],
  [
    11,
    '一苇',
    '昨晚拍场的青玉把件，落槌比我想的低。大家最近都在等什么？',
    ['石上流泉', '一苇', '等年底。每年这个时候都安静。'],
    ['南窗', '一苇', '我在等自己的钱包。'],
  ],
  [
    20,
    '南窗',
    '请教：宣纸手卷受潮起了几点霉斑，自己能处理吗？',
    ['墨香居', '南窗', '千万别擦。放干燥处阴着，尽快找装裱师傅，霉斑用水洗会晕开。'],
    ['南窗', '墨香居', '谢谢，已经收进盒子里了。'],
    ['陶然', '南窗', '盒子里记得放一小包硅胶，别贴着纸。'],
  ],
  [29, '石上流泉', '白玉还是青玉？看久了，越来越喜欢青玉那点不声不响。'],
  [
    40,
    '江南青瓦居',
    '家里的画从客厅换到书房，忽然发现它原来是一张冬天的画。',
    ['山中听松客', '江南青瓦居', '换一面墙，就是换一张画。'],
  ],
  [
    52,
    '陶然',
    '第一次买紫砂壶，店家说要“开壶”，煮豆腐的办法是真的吗？',
    ['半亩方塘', '陶然', '热水冲几遍就好，豆腐留着吃。'],
  ],
  [66, '墨香居', '临了三个月《兰亭》，今天才看懂“之”字为什么每个都不一样。'],
  [
    75,
    '半亩方塘',
    '有人去过这次的单色釉预展吗？那只天青釉洗的开片特别密。',
    ['松下问', '半亩方塘', '去了，灯光偏暖，颜色要打个折扣看。'],
  ],
  [90, '松下问', '收到平台寄来的作品了，木箱钉得比我家的门还结实。'],
  [
    103,
    '一苇',
    '新手提问：参拍前的保证金，没有拍到的话多久退回？',
    ['江南青瓦居', '一苇', '我上次是当天晚上就退了。'],
  ],
  [121, '南窗', '把祖父留下的一方端砚拍了照，砚堂磨出了浅浅的一汪，像他写字的样子。'],
  [
    150,
    '山中听松客',
    '册页的锦面有点脱胶，想找一位靠谱的装裱师傅，杭州附近的最好。',
    ['墨香居', '山中听松客', '西泠附近有一位老师傅，私信你地址。'],
    ['江南青瓦居', '山中听松客', '谢谢分享，册页的装裱师傅已经联系上了。'],
  ],
  [170, '石上流泉', '铜炉养了两年，终于有了一点枣红。慢慢来，比什么蜡都好。'],
  [
    195,
    '陶然',
    '版画的编号“12/50”和“AP”，收藏的时候有区别吗？',
    ['一苇', '陶然', 'AP 是艺术家自留，数量少，不过品相更要紧。'],
  ],
  [214, '江南青瓦居', '今天的展柜里有一只小猫摆件，站在那儿看了十分钟，没买，现在后悔。'],
  [240, '墨香居', '书房朝西，下午的光直接落在字上。有没有不影响观看的防紫外玻璃推荐？'],
  [262, '半亩方塘', '终于等到那套茶杯补齐第六只，釉色居然一点不差。'],
  [290, '松下问', '提醒各位：寄送瓷器，杯口朝下，别朝上。'],
  [315, '一苇', '藏品不在多，每天愿意拿出来看一眼的，才算自己的。'],
  [
    340,
    '南窗',
    '请问确权转移以后，之前的持有人还会显示在链上记录里吗？',
    ['松下问', '南窗', '会的，历任都在，按时间排。'],
  ],
  [366, '石上流泉', '圈椅到家了，坐上去，人会自己坐直。'],
  [390, '陶然', '孩子问我，为什么画里的山没有颜色。我想了一晚上。'],
  [420, '江南青瓦居', '下个月的线下拍卖有人一起去吗？我从苏州出发。'],
  [455, '墨香居', '刚学会用放大镜看笔锋，像换了一双眼睛。'],
  [480, '半亩方塘', '大家好，我是新来的。喜欢瓷器，尤其喜欢有一点点歪的碗。'],
]

interface Post {
  hoursAgo: number
  author: string
  title: string
  isPublishedByPlatform?: true
  /** Only for posts published by the platform. */
  synopsis?: string
  /** HTML if the platform published the post, otherwise plain text. */
  content: string
  imageKeys: string[]
  comments?: Comment[]
}

export const posts: Post[] = [
  {
    hoursAgo: 9,
    author: '半亩方塘',
    title: '青花缠枝莲的“逗号叶”，到底从哪一朝开始变尖？',
    content:
      '把手边能看到实物的七件缠枝莲排在一起，叶片从肥厚的逗号慢慢拉长，尖端向里收。\n\n永乐的叶子像吸饱了水，宣德开始出现短促的回锋，到成化已经很文静。图一、图二是同一角度拍的两件，大家可以对照着看叶尖。\n\n我的样本太少，有新标本的朋友请补充。',
    imageKeys: ['porcelain-360', 'porcelain-374', 'porcelain-360-1'],
    comments: [
      [
        '松下问',
        '图二的叶尖有一处补笔，不知道是不是当时的画工自己改的。',
        ['半亩方塘', '松下问', '放大看青料是一次烧成的，应该是。'],
      ],
      ['石上流泉', '建议再加一列苏麻离青的晕散程度，和叶形对照更有意思。'],
      ['山中听松客', '我那只梅瓶的叶子介于图一和图二之间，周末拍清楚发上来。'],
    ],
  },
  {
    hoursAgo: 33,
    author: '墨香居',
    title: '一张无款山水的三条线索',
    content:
      '无款，无印，只有裱边上半行收藏者的小字。\n\n线索一：纸的帘纹很宽。\n线索二：远山用的是湿笔，近石却是干擦。\n线索三：那半行小字里的“壬”字写法很特别。\n\n三条线索都指向江南，但时间差了近百年。欢迎拍砖。',
    imageKeys: ['ink-54-1', 'ink-54-4'],
    comments: [
      [
        '南窗',
        '“壬”字中间一横特别长，我在一册尺牍里见过类似写法。',
        ['墨香居', '南窗', '可以发我看看吗？'],
        ['南窗', '墨香居', '晚上回家翻出来。'],
      ],
    ],
  },
  {
    hoursAgo: 70,
    author: '山中听松客',
    title: '用手机微距拍底足，我的一点经验',
    content:
      '侧光，不开闪光灯；手机离器物一掌宽；旁边放一把尺子。\n拍三张：正对、斜四十五度、贴着桌面。比拍三十张有用。',
    imageKeys: ['porcelain-365'],
    comments: [
      ['江南青瓦居', '“一掌宽”记住了。'],
      ['陶然', '加一张白纸垫在下面，颜色会准很多。'],
    ],
  },
  {
    hoursAgo: 118,
    author: '石上流泉',
    title: '和田籽料的皮色，怎么看是不是后加的',
    content:
      '看颜色是“长”进去的还是“盖”上去的。真皮在裂隙里最深，越往肉里越淡；后加的颜色浮在表面，裂口边缘会有一条死线。',
    imageKeys: ['jade-68', 'jade-150'],
  },
  {
    hoursAgo: 160,
    author: '一苇',
    title: '整理了近一年小件铜器的成交区间',
    content: '香炉、笔架、镇纸三类，共一百一十二件。结论很朴素：品相差一档，价格差一半。',
    imageKeys: ['bronze-132'],
  },
  {
    hoursAgo: 205,
    author: '陶然',
    title: '从一只歪碗说起：窑变与瑕疵的分界',
    content: '歪得好看是窑变，歪得难看是瑕疵。\n玩笑之后，认真列了四条标准，请各位补充。',
    imageKeys: [],
  },
  {
    hoursAgo: 260,
    author: '江南青瓦居',
    title: '小户型怎么挂一张大画',
    content: '别怕大。怕的是挂高了。画心齐眼，左右留一掌，屋子反而显得宽。',
    imageKeys: ['ink-7'],
  },
  {
    hoursAgo: 300,
    author: '南窗',
    title: '端砚的石眼，是装饰还是证据？',
    content: '老坑的眼多而活，但有眼的不一定是老坑。石眼只能当旁证。',
    imageKeys: [],
  },
  {
    hoursAgo: 28,
    author: '研究室',
    isPublishedByPlatform: true,
    title: '本季研究报告：单色釉的市场与审美',
    synopsis: '三百件单色釉的成交、釉色与器形，告诉我们买家正在看什么。',
    content:
      '<p>过去一个季度，平台共成交单色釉器物三百一十二件。我们把釉色、器形与成交价放在一起，得到三个有意思的结论。</p><h3>一、天青仍是最安静的热门</h3><p>天青釉的平均竞价次数最高，但成交价的波动最小。买家愿意等，也知道自己在等什么。</p><h3>二、小器优于大器</h3><p>高度在二十厘米以下的文房小件，溢价率比大瓶高出近四成。</p><blockquote>好的釉色，会让器形退到后面去。</blockquote><p>完整数据将在下月的线上讲座中讲解。</p>',
    imageKeys: ['porcelain-2', 'porcelain-9'],
    comments: [
      [
        '半亩方塘',
        '溢价率那一段能不能把文房和茶器分开统计？',
        ['研究室', '半亩方塘', '感谢建议，下期会分开列出。'],
      ],
      ['山中听松客', '“让器形退到后面去”，说得真好。'],
    ],
  },
  {
    hoursAgo: 190,
    author: '研究室',
    isPublishedByPlatform: true,
    title: '书画装裱形制小考',
    synopsis: '手卷、立轴、册页与镜心：形制决定了我们怎样看一张画。',
    content:
      '<p>手卷要两只手慢慢展开，立轴要退后三步，册页适合灯下独坐，镜心则属于今天的墙面。</p><p>形制不是包装，它规定了目光走过画面的速度。</p>',
    imageKeys: ['calligraphy-1'],
  },
  {
    hoursAgo: 430,
    author: '研究室',
    isPublishedByPlatform: true,
    title: '铜器锈色辨识手册（一）',
    synopsis: '红斑、绿锈与水银沁：附高清对照图。',
    content: '<p>锈色的层次比颜色本身更可靠。真锈由里向外生长，层与层之间有过渡；做旧的锈往往只有一层。</p>',
    imageKeys: ['bronze-0', 'bronze-2'],
  },
]

export interface LectureDefinition {
  title: string
  imageKey: string
  /** Name of a video in `media/rooms`, without its extension. */
  video?: string
  hasAudio?: boolean
  paragraphs: string[]
  /** Image keys of the pictures below the text. */
  pictures?: string[]
  comments?: Comment[]
}

export const lectures: LectureDefinition[] = [
  {
    title: '青花五百年：从苏麻离青到浙料',
    imageKey: 'porcelain-13',
    video: 'room-1',
    paragraphs: [
      '青花的蓝，从来不是一种蓝。本讲从钴料的产地说起，带您看懂晕散、铁斑与分水。',
      '主讲人：沈砚之，瓷器鉴定师，从业二十六年。',
    ],
    pictures: ['porcelain-13', 'porcelain-28'],
    comments: [
      ['半亩方塘', '第八分钟讲铁斑的那段，值得反复看。', ['山中听松客', '半亩方塘', '同感，我暂停了三次。']],
      ['陶然', '希望下一讲说说斗彩。'],
      ['一苇', '沈老师的声音让人很安心。'],
    ],
  },
  {
    title: '听一块玉：玉器的声音与手感',
    imageKey: 'jade-0',
    hasAudio: true,
    paragraphs: ['好玉有声，清越而长。本讲为音频，请戴上耳机，跟着声音分辨三种玉料。'],
    comments: [['石上流泉', '第三段声音是碧玉，我猜对了。']],
  },
  {
    title: '案头一炉香：铜炉的形与色',
    imageKey: 'bronze-4',
    video: 'bronze-4',
    hasAudio: true,
    paragraphs: ['从宣德炉的争议讲到今天的日用香炉。视频看器形，音频附有完整的问答。'],
    pictures: ['bronze-4', 'bronze-2'],
  },
  {
    title: '怎样给一张山水画留白',
    imageKey: 'ink-0',
    paragraphs: ['本讲为图文。留白不是没有画，是让看的人进来。'],
    pictures: ['ink-0', 'ink-44'],
  },
  {
    title: '圈椅里的力学',
    imageKey: 'furniture-0',
    video: 'furniture-0',
    paragraphs: ['一根弯材如何撑住一个人的重量？木作师傅带您拆开一把圈椅。'],
  },
  {
    title: '版画入门：木刻、丝网与水印',
    imageKey: 'print-0',
    video: 'print-0',
    paragraphs: ['三种版画，三种耐心。附签名与编号的读法。'],
  },
  {
    title: '碧玉与青玉，一盏灯就能分开',
    imageKey: 'jade-2',
    video: 'jade-2',
    paragraphs: ['侧光、透光与反光，三个步骤在家就能做。'],
  },
  {
    title: '油画的日常保养',
    imageKey: 'oil-3',
    video: 'oil-3',
    paragraphs: ['除尘、避光与温湿度。不要自己上光油。'],
  },
  { title: '一套茶器如何搭配', imageKey: 'porcelain-34', paragraphs: ['先有壶，再有杯，最后才是茶席。'] },
  {
    title: '书法里的呼吸：读懂行气',
    imageKey: 'calligraphy-2',
    hasAudio: true,
    paragraphs: ['字与字之间，有一口气。本讲为音频。'],
  },
  {
    title: '潮玩也是雕塑',
    imageKey: 'toy-0',
    video: 'toy-0',
    paragraphs: ['八位年轻作者谈形体、限量与喜欢。'],
  },
  {
    title: '拍卖图录怎么读',
    imageKey: 'calligraphy-1',
    paragraphs: ['估价、来源、品相报告：三处小字，决定一次举牌。'],
  },
]

/** Newest last. */
export const activities: [title: string, posterImageKey: string, ...rules: string[]][] = [
  [
    '青白之间·春日赏瓷会',
    'scene-1',
    '活动时间：本月第二个周六下午两点。',
    '每位藏友可携带一件瓷器到场，由专家现场点评。',
    '名额三十位，按报名先后确认。',
  ],
  [
    '墨间行·书画雅集',
    'scene-4',
    '活动时间：本月最后一个周日。',
    '现场可观看六件馆藏立轴，近距离讲解，请勿使用闪光灯。',
  ],
  [
    '潮玩造物·晒一晒你的展示柜',
    'scene-8',
    '在“藏友研究”发布展示柜的照片并附一句话，即可参加。',
    '评选结果于下月一日公布，前十名获赠定制藏书票一套。',
    '照片须为本人拍摄，不得出现他人肖像。',
  ],
]
