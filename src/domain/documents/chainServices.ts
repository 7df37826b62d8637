import { localized } from '@/app/language'
import { settings } from '@/settings'

interface ChainService {
  id: number
  name: string
  desc: string
  icon: string
  bgc: string
  /** The title of its own page. */
  title: string
  text1: string
  text2: string
  steps: { num: string; name: string; url: string }[]
}

const steps = (folder: string, names: [zh: string, en: string][]) =>
  names.map(([zh, en], place) => ({
    num: `0${place + 1}`,
    name: localized(zh, en),
    url: `${settings.media}/chain/${folder}-${place + 1}.jpg`,
  }))

const background = (id: number) => `/static/navModule/static/images/huiyuan/qklsy_bgc${id}.png`

/** What the platform does for a piece on the chain. */
export const chainServices = (): ChainService[] => [
  {
    id: 1,
    name: localized('区块链溯源', 'Blockchain traceability'),
    desc: localized('溯源流程说明', 'process instruction'),
    icon: 'chain',
    bgc: background(1),
    title: '溯源流程',
    text1: localized('区块链溯源流程介绍', 'Introduction to blockchain traceability process'),
    text2: localized(
      '平台为消费者提供五重鉴定评估保障：仪器检测、专家鉴定评估、司法服务支持、数字防伪与区块链溯源。每一步的结果都随藏品保存，来处与去向皆可查验。',
      'The platform protects buyers by five methods: instrument testing, expert review, judicial service support, digital anti-counterfeiting and blockchain traceability. The result of each step stays with the piece, so that its history can be checked at any time.',
    ),
    steps: steps('trace', [
      ['机器设备检测', 'Machine and equipment inspection'],
      ['专家鉴定评估把关', 'Expert evaluation checks'],
      ['司法服务支持', 'Judicial certification escort'],
      ['数字防伪', 'Digital anti-counterfeiting'],
      ['区块链溯源', 'Blockchain traceability'],
    ]),
  },
  {
    id: 2,
    name: localized('区块链确权', 'Blockchain rights confirmation'),
    desc: localized('藏品所有权证明', 'Collection ownership certificate'),
    icon: 'transfer',
    bgc: background(2),
    title: '区块链确权',
    text1: localized('区块链确权介绍', 'Introduction to blockchain confirmation'),
    text2: localized(
      '藏品所有人提交身份证明、持有证明与权属证明，平台核验无误后在链上完成确权，所有权自此有据可依。',
      'The owner hands in proof of identity, of holding and of title. Once the platform has checked them, the ownership is confirmed on the chain.',
    ),
    steps: steps('right', [
      ['藏品所有人身份证明', 'Identification of the owner'],
      ['权属证明书', 'Certificate of ownership'],
    ]),
  },
  {
    id: 3,
    name: localized('区块链确真', 'Blockchain is real'),
    desc: localized('藏品鉴定证明', 'Collection identification Certificate'),
    icon: 'authentic',
    bgc: background(3),
    title: '区块链确真',
    text1: localized('区块链确真介绍', 'Blockchain is really introduced'),
    text2: localized(
      '藏品先经仪器检测，再由多位专家联合鉴定，确认真伪。鉴定过程有司法服务支持，结论保存在平台的区块链上。',
      'A piece is tested by machine and then examined by several experts together. Judicial services back the result, which is stored on the chain of the platform.',
    ),
    steps: steps('real', [
      ['设备检测', 'Equipment testingy'],
      ['专家鉴定把关', 'Expert appraisal check'],
    ]),
  },
  {
    id: 4,
    name: localized('区块链确值', 'Blockchain true value'),
    desc: localized('藏品评估证明', 'Collection Appraisal Certificate'),
    icon: 'value',
    bgc: background(4),
    title: '区块链确值',
    text1: localized('区块链确值介绍', 'Blockchain value introduction'),
    text2: localized(
      '仪器检测之后，专家从历史、艺术、文化、工艺与使用价值五个方面评估藏品，再按品相系数调整，得出市场价值。',
      'After machine testing, experts assess the historical, artistic, cultural, craft and use value of a piece. A coefficient for its condition then gives the market value.',
    ),
    steps: steps('value', [
      ['专家鉴定图片', 'Expert appraisal picture'],
      ['评估证书', 'Assessment Certificates'],
    ]),
  },
]
