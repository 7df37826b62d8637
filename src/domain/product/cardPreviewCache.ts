import type { CardRow } from './records'

let tapped: CardRow | undefined

/** Keeps the row whose card is tapped: its page shows it at once, before its own record is there. */
export const cachePreview = (row: CardRow) => (tapped = row)

export const cachedPreview = (id: number) => (tapped?.id === id ? tapped : undefined)
