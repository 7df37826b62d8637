import type { CardRow } from './records'

let tappedProduct: CardRow | undefined

/** Stores the product of a tapped card, so that the product page can show it while the details are loading. */
export const cachePreview = (product: CardRow) => (tappedProduct = product)

export const getCachedPreview = (id: number) => (tappedProduct?.id === id ? tappedProduct : undefined)
