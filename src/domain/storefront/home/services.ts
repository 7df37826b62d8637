import { localized } from '@/app/language'
import type { PagePath } from '@/app/openPage'

export interface ServiceTile {
  icon: string
  title: string
  path: PagePath
}

/** Where a piece's papers are kept, checked and handed on. */
export const servicePages = {
  traceability: '/blockChain/pages/blockChainQklsy/qklsyIndex/qklsyIndex',
  appraisal: '/blockChain/pages/blockChainJdpg/blockChainJdpgIndex/blockChainJdpgIndex',
  transfer: '/blockChain/pages/blockChainQqzy/qqzyIndex/qqzyIndex',
} as const satisfies Record<string, PagePath>

/** The services on the ancient-art home. */
export const ancientServices = (): ServiceTile[] => [
  {
    icon: 'chain',
    title: localized('区块链溯源', 'Blockchain traceability'),
    path: servicePages.traceability,
  },
  {
    icon: 'authentic',
    title: localized('五步鉴定法', 'Five-step identification'),
    path: servicePages.appraisal,
  },
  { icon: 'transfer', title: localized('确权确值', 'Truly value'), path: servicePages.transfer },
]
