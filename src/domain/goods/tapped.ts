import type { GoodsRow } from './records'

let tapped: GoodsRow | undefined

/** Keeps the row whose card is tapped: its page shows it at once, before its own record is there. */
export const keepTapped = (row: GoodsRow) => (tapped = row)

export const tappedRow = (id: number) => (tapped?.id === id ? tapped : undefined)
