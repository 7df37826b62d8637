import { localized } from '@/app/language'
import { settings } from '@/settings'

interface ChainService {
  id: number
  name: string
  /** Short description in the list of services. */
  desc: string
  icon: string
  backgroundUrl: string
  /** Title of the details page. */
  title: string
  /** Heading on the details page. */
  heading: string
  /** Text on the details page. */
  description: string
  /** Steps of the process: number, name and picture. */
  steps: { num: string; name: string; url: string }[]
}

/**
 * Creates the steps of a service. The file names of their pictures consist of `filePrefix` and the number of the step.
 */
const createSteps = (filePrefix: string, names: [zh: string, en: string][]) =>
  names.map(([zh, en], index) => ({
    num: `0${index + 1}`,
    name: localized(zh, en),
    url: `${settings.mediaUrl}/chain/${filePrefix}-${index + 1}.jpg`,
  }))

const toBackgroundUrl = (id: number) => `/static/navModule/static/images/huiyuan/qklsy_bgc${id}.png`

export const getChainServices = (): ChainService[] => [
  {
    id: 1,
    name: localized('区块链溯源', 'Blockchain traceability'),
    desc: localized('溯源流程说明', 'How the process works'),
    icon: 'chain',
    backgroundUrl: toBackgroundUrl(1),
    title: '溯源流程',
    heading: localized('区块链溯源流程介绍', 'How blockchain traceability works'),
    description: localized(
      '平台为消费者提供五重鉴定评估保障：仪器检测、专家鉴定评估、司法服务支持、数字防伪与区块链溯源。每一步的结果都随藏品保存，来处与去向皆可查验。',
      'The platform protects buyers by five methods: instrument testing, expert review, judicial service support, digital anti-counterfeiting and blockchain traceability. The result of each step stays with the piece, so that its history can be checked at any time.',
    ),
    steps: createSteps('trace', [
      ['机器设备检测', 'Instrument testing'],
      ['专家鉴定评估把关', 'Expert appraisal'],
      ['司法服务支持', 'Judicial service support'],
      ['数字防伪', 'Digital anti-counterfeiting'],
      ['区块链溯源', 'Blockchain traceability'],
    ]),
  },
  {
    id: 2,
    name: localized('区块链确权', 'Proof of ownership'),
    desc: localized('藏品所有权证明', 'Ownership certificate'),
    icon: 'transfer',
    backgroundUrl: toBackgroundUrl(2),
    title: '区块链确权',
    heading: localized('区块链确权介绍', 'How ownership is recorded on the blockchain'),
    description: localized(
      '藏品所有人提交身份证明、持有证明与权属证明，平台核验无误后在链上完成确权，所有权自此有据可依。',
      'The owner hands in proof of identity, of holding and of title. Once the platform has checked them, the ownership is confirmed on the chain.',
    ),
    steps: createSteps('right', [
      ['藏品所有人身份证明', 'Identity of the owner'],
      ['权属证明书', 'Certificate of ownership'],
    ]),
  },
  {
    id: 3,
    name: localized('区块链确真', 'Proof of authenticity'),
    desc: localized('藏品鉴定证明', 'Authenticity certificate'),
    icon: 'authentic',
    backgroundUrl: toBackgroundUrl(3),
    title: '区块链确真',
    heading: localized('区块链确真介绍', 'How authenticity is recorded on the blockchain'),
    description: localized(
      '藏品先经仪器检测，再由多位专家联合鉴定，确认真伪。鉴定过程有司法服务支持，结论保存在平台的区块链上。',
      'Each item is tested with instruments and then examined by several experts together. Judicial services back the result, which is stored on the platform’s blockchain.',
    ),
    steps: createSteps('real', [
      ['设备检测', 'Instrument testing'],
      ['专家鉴定把关', 'Expert appraisal'],
    ]),
  },
  {
    id: 4,
    name: localized('区块链确值', 'Proof of value'),
    desc: localized('藏品评估证明', 'Valuation certificate'),
    icon: 'value',
    backgroundUrl: toBackgroundUrl(4),
    title: '区块链确值',
    heading: localized('区块链确值介绍', 'How the value is recorded on the blockchain'),
    description: localized(
      '仪器检测之后，专家从历史、艺术、文化、工艺与使用价值五个方面评估藏品，再按品相系数调整，得出市场价值。',
      'After instrument testing, experts assess the historical, artistic, cultural, craft and practical value of an item. The result is adjusted for its condition to get the market value.',
    ),
    steps: createSteps('value', [
      ['专家鉴定图片', 'Expert appraisal photo'],
      ['评估证书', 'Valuation certificate'],
    ]),
  },
]
