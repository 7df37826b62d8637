import { localized, textsFor } from '@/app/language'
import { serviceTexts } from '@/lang/serviceTexts'
import { settings } from '@/settings'

export interface PictureCard {
  name: string
  url: string
  desc: string
}

const getMediaUrl = (file: string) => `${settings.mediaUrl}/${file}`

interface Instrument extends PictureCard {
  id: number
}

const createInstrument = (
  id: number,
  name: [zh: string, en: string],
  desc: [zh: string, en: string] = ['', ''],
): Instrument => ({
  id,
  name: localized(...name),
  url: getMediaUrl(`appraisal/instrument-${id}.jpg`),
  desc: localized(...desc),
})

export const getInstruments = () => [
  createInstrument(
    1,
    ['X射线荧光光谱仪', 'X-ray fluorescence spectrometer'],
    [
      '样品受X射线激发后，各元素会发出波长各不相同的荧光。仪器由波长辨认元素的种类，由强度测出元素的含量，几分钟内即可得到胎、釉与彩料的完整成分，全程不损伤藏品。',
      'Under X-rays every element gives off fluorescence of a wavelength of its own. The wavelength identifies the element, the intensity measures how much of it there is. Body, glaze and pigments are analysed within minutes, without any harm to the piece.',
    ],
  ),
  createInstrument(
    2,
    ['X射线手持荧光光谱仪', 'Handheld X-ray fluorescence spectrometer'],
    [
      '轻便，可手持，无损检测，数秒即得结果，适合大件与不便移动的藏品。合金模块可测钛、钒、铬、锰、铁、钴、镍、铜、锌、硒、锆、铌、钼、钌、钯、银、镉、铟、锡、锑、铪、钽、钨、铼、铱、铂、金、铅、铋共29种元素。',
      'Light, handheld and non-destructive, with results within seconds: made for pieces that are large or hard to move. Its alloy module detects 29 elements: Ti, V, Cr, Mn, Fe, Co, Ni, Cu, Zn, Se, Zr, Nb, Mo, Ru, Pd, Ag, Cd, In, Sn, Sb, Hf, Ta, W, Re, Ir, Pt, Au, Pb and Bi.',
    ],
  ),
  createInstrument(
    3,
    ['倒置金相显微镜', 'Inverted metallurgical microscope'],
    [
      '物镜位于载物台下方，配有长工作距离平场物镜与可调的反射照明，可观察大而不规则的器物。适用于分析金属的金相组织，以及釉面气泡、锈层、包浆与加工痕迹等表面形貌。',
      'Its objectives stand below the stage. With flat-field optics of a long working distance and adjustable reflected light it takes large and uneven pieces, and shows metallographic structure and surface morphology: bubbles in the glaze, layers of patina, traces of tools.',
    ],
  ),
  createInstrument(
    4,
    ['傅里叶变换红外光谱仪', 'Fourier transform infrared spectrometer'],
    [
      '不同的分子吸收不同波长的红外光。仪器将藏品的吸收光谱与标准谱库比对，可用于产品检测，以及珠宝、玉石与各类材料的鉴别，并能发现注胶、染色等人工处理。',
      'Molecules absorb infrared light each in their own way. The spectrum of a piece is compared with a library of standards, for product testing and for the identification of jewellery, jade and other materials. Resin fillings and dyes show as well.',
    ],
  ),
  createInstrument(
    5,
    ['X射线衍射仪', 'X-ray diffractometer'],
    [
      '每种晶体都有独特的衍射图谱，如同人的指纹。衍射线的位置与强度能够区分成分相近而矿物组成不同的材料，用于判断胎土的产地与烧成温度、玉石的种类以及颜料的年代特征。',
      'Every crystal has a diffraction pattern of its own, like a fingerprint. The positions and intensities of its lines tell mineral compositions apart, and with them the clay and the firing of a body, the kind of a jade and the age of a pigment.',
    ],
  ),
]

/**
 * The instruments in the horizontal list on the service page. They differ from `getInstruments` in two ways: a portable
 * instrument replaces the fourth one, and two English names are shorter.
 */
export const getServicePageInstruments = () =>
  getInstruments().map((instrument) => {
    if (instrument.id === 1) return { ...instrument, name: localized(instrument.name, 'X-ray fluorescence') }
    if (instrument.id === 5)
      return { ...instrument, name: localized(instrument.name, 'X-ray diffractometer') }
    return instrument.id === 4
      ? createInstrument(6, ['便携式拉曼', 'Portable Raman spectrometer'])
      : instrument
  })

type ExpertRow = [zh: string, en: string, jobTitle: string, description: string]

const expertRows: ExpertRow[] = [
  [
    '顾砚清先生',
    'Yanqing Gu',
    '顾问',
    '从事文物研究与保护四十余年，长期主持馆藏器物的整理、著录与陈列，参与编写多部器物鉴定教材，曾任省级文物鉴定机构委员、博物馆学会理事。研究兼及陶瓷、玉器与文房，主张“先看来处，再看器物”，重视著录、递藏与实物的相互印证。现任Velmora文物艺术品高级顾问。',
  ],
  [
    '秦望舟先生',
    'Wangzhou Qin',
    '顾问',
    '艺术品经营与拍卖行业资深人士，国家注册拍卖师，主持过百余场书画、瓷器与当代艺术专场。熟悉艺术品的定价、征集与交易规则，长期为收藏机构提供藏品流通与资产配置的意见，并在高校讲授艺术市场课程。现任Velmora交易与拍卖顾问。',
  ],
  [
    '沈知微',
    'Zhiwei Shen',
    '顾问',
    '艺术史学者，美术学院教授、硕士研究生导师，主要研究近现代绘画与版画的技法和流传。策划过多个以纸本作品为主题的展览，发表论文三十余篇，担任多家美术馆的学术委员。擅长从材料、笔法与题跋入手，还原一件作品的创作过程。现任Velmora艺术顾问。',
  ],
  [
    '石守拙先生',
    'Shouzhuo Shi',
    '鉴评专家',
    '古陶瓷与青铜器鉴定专家，早年随师学习修复，后从事窑址调查与标本整理，过手器物数以万计。熟悉历代胎釉、锈色与铸造工艺的特征，擅长将目鉴经验与成分、显微数据相互对照，对仿古工艺亦有系统研究，常年为收藏团体开设实物课。现任Velmora古陶瓷与青铜器鉴评专家。',
  ],
  [
    '叶疏影',
    'Shuying Ye',
    '顾问',
    '国际艺术品鉴定与交流领域专家，曾在海外从事博物馆藏品研究与展览统筹十余年，熟悉西方油画、雕塑与装饰艺术的鉴定体系。通晓藏品出入境、来源调查与保险评估的国际惯例，促成多批海外藏品的回流与联合展出。现任Velmora国际艺术品鉴定统筹顾问。',
  ],
  [
    '温怀璞先生',
    'Huaipu Wen',
    '顾问',
    '工艺美术大师，从艺五十年，精于玉雕、木雕与牙角类工艺的材质辨识和工痕分析。作品多次在全国性工艺美术展览中获奖，并参与制定地方玉雕工艺的评价规范。能由一处刀痕、一段抛光判断工具与年代。现任Velmora雕刻工艺鉴评顾问。',
  ],
  [
    '陆听澜先生',
    'Tinglan Lu',
    '鉴评专家',
    '书画鉴定专家，书法与装裱兼修，长期从事明清及近现代书画的真伪研究。熟悉历代纸绢、印泥与装裱形制，建有个人印鉴与款识资料库，参与多家机构的书画藏品普查，并为青年鉴定人员授课。现任Velmora书画鉴评专家。',
  ],
]

interface Expert extends PictureCard {
  jobTitle: string
}

export const getExperts = (): Expert[] =>
  expertRows.map(([zh, en, jobTitle, description], index) => ({
    name: localized(zh, en),
    url: `/static/blockChain/static/images/expert${index + 1}.jpg`,
    jobTitle: localized(jobTitle, index ? '' : 'Senior cultural and art consultant'),
    desc: localized(description, ''),
  }))

/** Photos of the rooms of the appraisal center, in the order of their markers on the floor plan. */
export const roomPhotos = [
  '会议室',
  '专家办公室',
  '会议室外侧走道',
  '门厅等候区',
  '鉴定师',
  '开放办公室',
  '办公室会客区',
  '董事长办公室',
].map((room) => getMediaUrl(`zhuangxiu/${room}.png`))

const appraisalSteps: [picture: string, title: [zh: string, en: string], text: [zh: string, en: string]][] = [
  [
    'appraisal/sample-1.jpg',
    ['申请鉴定评估', 'Application for appraisal'],
    [
      '在App内选择鉴定评估服务，填写藏品信息，阅读鉴定须知后提交申请。',
      'Choose the appraisal service in the app, fill in what you know of the piece, read the notice and submit.',
    ],
  ],
  [
    'zhuangxiu/门厅等候区.png',
    ['审核通过预约时间', 'Approval and appointment'],
    [
      '工作人员在三个工作日内完成审核，并与您约定现场鉴定的时间。',
      'The staff review the application within three working days and agree the time of the on-site appraisal with you.',
    ],
  ],
  [
    'zhuangxiu/会议室.png',
    ['鉴定现场签署协议', 'Signing the agreement on site'],
    [
      '请按约定时间携带藏品到达鉴定现场，由专人接待并签署协议。',
      'Bring the piece at the agreed time. A member of staff receives you, and the agreement is signed.',
    ],
  ],
  [
    'zhuangxiu/鉴定师.png',
    ['仪器检测', 'Instrument testing'],
    [
      '工作人员使用仪器对藏品进行检测，并出具检测报告。',
      'The piece is tested with instruments, and the test reports are issued.',
    ],
  ],
  [
    'zhuangxiu/专家办公室.png',
    ['专家鉴定', 'Expert appraisal'],
    [
      '仪器检测之后，由专家对藏品进行鉴定，并给出参考价值。',
      'After the tests, experts appraise the piece and give a reference value.',
    ],
  ],
  [
    'appraisal/paper-1.jpg',
    ['数字水印', 'Digital watermark'],
    [
      '鉴定证书带有数字水印，可以防伪，无法复制。',
      'The certificate carries a digital watermark against forgery and cannot be copied.',
    ],
  ],
  [
    'appraisal/paper-2.jpg',
    ['区块链溯源', 'Blockchain traceability'],
    [
      '藏品信息与鉴定记录写入区块链，用于溯源，并确真、确权、确值。',
      'The piece and its appraisal are recorded on the blockchain, to trace it and to confirm authenticity, ownership and price.',
    ],
  ],
  [
    'appraisal/paper-3.jpg',
    ['出具报告', 'Issuing the report'],
    [
      '出具Velmora鉴定证书，扫描证书上的二维码即可查看电子鉴定报告。',
      'A Velmora appraisal certificate is issued. Its QR code opens the electronic report.',
    ],
  ],
]

export const getProcessSteps = (): PictureCard[] =>
  appraisalSteps.map(([picture, title, text]) => ({
    name: localized(...title),
    url: getMediaUrl(picture),
    desc: localized(...text),
  }))

/** Sample photos that show how to photograph an item for an application. */
export function getSamplePhotos(): PictureCard[] {
  const { frontView, sideView, topView, detailView } = textsFor(serviceTexts)
  return [frontView, sideView, topView, detailView].map((name, index) => ({
    name,
    url: getMediaUrl(`appraisal/sample-${index + 1}.jpg`),
    desc: '',
  }))
}
