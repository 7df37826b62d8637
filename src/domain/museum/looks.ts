/** The strips below a certificate, each in the colour of the wall that the piece hangs on. */
export const strips = ['#1d4040', '#1e3f79', '#5c423a']

const family = (id: number, label: string, font: string) => ({ id, label, font })

/** The hands in which a name plate can be written, as the server knows them. */
export const fonts = [
  family(0, '九州真书', 'zihun125hao-jiuzhouzhenshu'),
  family(2, '虎啸手书', 'zihun96hao-huxiaoshoushu'),
  family(3, '洪亮毛笔隶书', 'zihun56hao-hongliangmaobilishujianti'),
  family(5, '蝉影隶书', 'zihun137hao-chanyinglishu'),
  family(7, '武林江湖体', 'zihun110hao-wulinjianghuti'),
  family(8, '少年和风体', 'zihun34hao-shaonianhefengti'),
  family(9, '行云飞白体', 'zihun19hao-xingyunfeibaiti'),
  family(10, '云霄体', 'zihun53hao-yunxiaoti'),
  family(11, '小茉莉', 'zihun168hao-xiaomoli'),
  family(12, '石头体', 'zihun20hao-shitouti'),
]

/** In px; the last one stands apart. */
export const sizes = [33, 35, 37, 39, 41, 43, 45]

export const colours = [
  '#ffffff',
  '#000000',
  '#cc9d4b',
  '#ffc000',
  '#d65719',
  '#d21717',
  '#259c76',
  '#22a4ac',
  '#4481c6',
  '#b063d0',
]
