import type { ArtworkCopy } from './records'

/** A change of ownership of an artwork copy. */
export interface OwnershipEntry {
  time: string
  /** For example 购买 (bought) or 转赠 (given away). */
  action: string
  /** Price with the currency sign; empty for gifts. */
  price: string
  newOwnerName: string
  newOwnerAvatarUrl: string
}

/**
 * An entry on the blockchain. `type` contains the action and the price, `user` the name of the new owner, and `usePic`
 * the URL of the owner's avatar.
 */
interface ChainContent {
  time?: string
  content?: { type?: string; user?: string; usePic?: string }
}

/** Action of the first entry on the blockchain, the issuance of the copy. It is not a change of ownership. */
const ISSUANCE = '发行'

function parseEntry(chainContent: string): OwnershipEntry | undefined {
  try {
    const { time = '', content = {} } = JSON.parse(chainContent) as ChainContent
    // action and price are separated by the two characters "/n", which are not a line break
    const [action, price = ''] = (content.type ?? '').split('/n')
    return { time, action, price, newOwnerName: content.user ?? '', newOwnerAvatarUrl: content.usePic ?? '' }
  } catch {
    return undefined
  }
}

/** Returns the owners of a copy, latest first, as recorded on the blockchain. */
export const toOwnershipHistory = ({ blockInfo }: Pick<ArtworkCopy, 'blockInfo'>): OwnershipEntry[] =>
  (blockInfo?.data ?? []).flatMap(({ chainContent }) => {
    const entry = parseEntry(chainContent)
    return entry && entry.action !== ISSUANCE ? entry : []
  })

/** 0 if the copy was never sold. */
export const findLastPaidPrice = (entries: readonly OwnershipEntry[]): number =>
  Number(entries.find(({ price }) => price)?.price.slice(1)) || 0
