import type { ArtworkCopy } from './records'

/** A change of ownership of an artwork copy. */
export interface OwnershipEntry {
  time: string
  action: string
  /** With currency sign; empty for gifts. */
  price: string
  user: string
  userAvatar: string
}

interface ChainContent {
  time?: string
  content?: { type?: string; user?: string; usePic?: string }
}

const ISSUE = '发行'

function parseEntry(chainContent: string): OwnershipEntry | undefined {
  try {
    const { time = '', content = {} } = JSON.parse(chainContent) as ChainContent
    // the chain joins action and price with a literal "/n"
    const [action, price = ''] = (content.type ?? '').split('/n')
    return { time, action, price, user: content.user ?? '', userAvatar: content.usePic ?? '' }
  } catch {
    return undefined
  }
}

/** The owners of a copy as recorded on the blockchain, latest first. */
export const toOwnershipHistory = ({ blockInfo }: Pick<ArtworkCopy, 'blockInfo'>): OwnershipEntry[] =>
  (blockInfo?.data ?? []).flatMap(({ chainContent }) => {
    const entry = parseEntry(chainContent)
    return entry && entry.action !== ISSUE ? entry : []
  })

/** The latest price paid for a copy; 0 if it was never sold. */
export const lastPaidPrice = (entries: readonly OwnershipEntry[]): number =>
  Number(entries.find(({ price }) => price)?.price.slice(1)) || 0
