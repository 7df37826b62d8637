import type { Copy } from './records'

/** One holder of a copy, as its history shows them. */
export interface HistoryRow {
  time: string
  action: string
  /** With its currency sign; empty where no money was paid. */
  price: string
  user: string
  usePic: string
}

interface ChainContent {
  time?: string
  content?: { type?: string; user?: string; usePic?: string }
}

const ISSUE = '发行'

function read(chainContent: string): HistoryRow | undefined {
  try {
    const { time = '', content = {} } = JSON.parse(chainContent) as ChainContent
    // the chain joins the two with a slash and the letter n
    const [action, price = ''] = (content.type ?? '').split('/n')
    return { time, action, price, user: content.user ?? '', usePic: content.usePic ?? '' }
  } catch {
    return undefined
  }
}

/** The holders of a copy as the chain has them, the latest first. */
export const historyOf = ({ blockInfo }: Pick<Copy, 'blockInfo'>): HistoryRow[] =>
  (blockInfo?.data ?? []).flatMap(({ chainContent }) => {
    const row = read(chainContent)
    return row && row.action !== ISSUE ? row : []
  })

/** What was last paid for a copy; 0 where nobody has paid. */
export const lastPrice = (rows: readonly HistoryRow[]): number =>
  Number(rows.find(({ price }) => price)?.price.slice(1)) || 0
