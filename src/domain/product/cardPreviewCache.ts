import type { CardRow } from './records'

let tappedRow: CardRow | undefined

/** Stores the row of a tapped card, so that the product page can show it while the details are loading. */
export const cachePreview = (row: CardRow) => (tappedRow = row)

export const getCachedPreview = (id: number) => (tappedRow?.id === id ? tappedRow : undefined)
