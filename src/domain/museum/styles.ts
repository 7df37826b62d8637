/**
 * Colors of the strip below the artwork on a certificate: one for each photo of a museum wall that the user can choose as
 * the background, in the order of the photos (`wall-0.jpg`, `wall-1.jpg` …).
 */
export const certificateStripColors = ['#1d4040', '#1e3f79', '#5c423a']

const createFontOption = (id: number, label: string, font: string) => ({ id, label, font })

/** Fonts for nameplates, with the names that the server uses. */
export const nameplateFonts = [
  createFontOption(0, '九州真书', 'zihun125hao-jiuzhouzhenshu'),
  createFontOption(2, '虎啸手书', 'zihun96hao-huxiaoshoushu'),
  createFontOption(3, '洪亮毛笔隶书', 'zihun56hao-hongliangmaobilishujianti'),
  createFontOption(5, '蝉影隶书', 'zihun137hao-chanyinglishu'),
  createFontOption(7, '武林江湖体', 'zihun110hao-wulinjianghuti'),
  createFontOption(8, '少年和风体', 'zihun34hao-shaonianhefengti'),
  createFontOption(9, '行云飞白体', 'zihun19hao-xingyunfeibaiti'),
  createFontOption(10, '云霄体', 'zihun53hao-yunxiaoti'),
  createFontOption(11, '小茉莉', 'zihun168hao-xiaomoli'),
  createFontOption(12, '石头体', 'zihun20hao-shitouti'),
]

/** In px. */
export const nameplateFontSizes = [33, 35, 37, 39, 41, 43, 45]

export const nameplateColors = [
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
