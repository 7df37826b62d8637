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
export const GIFT = '转赠'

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

/**
 * The holders of a copy, the latest first. `told` may change what is told of a line; its place is counted with
 * the issue, which is not shown.
 */
export const historyOf = (
  { blockInfo }: Pick<Copy, 'blockInfo'>,
  told: (row: HistoryRow, place: number) => HistoryRow = (row) => row,
): HistoryRow[] =>
  (blockInfo?.data ?? []).flatMap(({ chainContent }, place) => {
    const row = read(chainContent)
    return row && row.action !== ISSUE ? told(row, place) : []
  })

/** The price that a new consignment starts with: the last one paid, where none is known. */
export const lastPrice = ([newest]: readonly HistoryRow[]): number => Number(newest?.price.slice(1)) || 0
