import { localized } from '@/app/language'
import type { PagePath } from '@/app/openPage'

export interface ServiceButton {
  icon: string
  title: string
  path: PagePath
}

/** Pages for the certificates of a product: blockchain record, appraisal and transfer of ownership. */
export const servicePages = {
  traceability: '/blockChain/pages/blockChainQklsy/qklsyIndex/qklsyIndex',
  appraisal: '/blockChain/pages/blockChainJdpg/blockChainJdpgIndex/blockChainJdpgIndex',
  transfer: '/blockChain/pages/blockChainQqzy/qqzyIndex/qqzyIndex',
} as const satisfies Record<string, PagePath>

export const getAncientServices = (): ServiceButton[] => [
  {
    icon: 'chain',
    title: localized('区块链溯源', 'Blockchain traceability'),
    path: servicePages.traceability,
  },
  {
    icon: 'authentic',
    title: localized('五步鉴定法', 'Five-step appraisal'),
    path: servicePages.appraisal,
  },
  { icon: 'transfer', title: localized('确权确值', 'Ownership and value'), path: servicePages.transfer },
]
