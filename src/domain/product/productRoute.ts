import { openPage, type PagePath, type Query } from '@/app/openPage'
import { Mall, SaleType, type CardRow } from './records'
import { cachePreview } from './cardPreviewCache'

/** Decides how the card of a product looks, and which page opens. */
export type CardKind = 'lot' | 'fixed' | 'groupBuy' | 'points'

/**
 * The kind of card that a product list shows for each sale type. The list leaves out products whose sale type maps to
 * `undefined`.
 */
export type CardKinds = Record<SaleType, CardKind | undefined>

/** For lists that show all products except digital collectibles, which have their own lists. */
export const allKinds: CardKinds = {
  [SaleType.fixed]: 'fixed',
  [SaleType.auction]: 'lot',
  [SaleType.groupBuy]: 'groupBuy',
  [SaleType.points]: 'points',
  [SaleType.digital]: undefined,
}

export const onlyFixedAndLots: CardKinds = {
  ...allKinds,
  [SaleType.groupBuy]: undefined,
  [SaleType.points]: undefined,
}

export const allKindsExceptPoints: CardKinds = { ...allKinds, [SaleType.points]: undefined }

/**
 * Products that are paid with points always have these kinds, even in lists that map them to another kind:
 * they have no price in yuan, and can only be bought on their own pages.
 */
const pointsKinds: Partial<Record<SaleType, CardKind>> = {
  [SaleType.groupBuy]: 'groupBuy',
  [SaleType.points]: 'points',
}

/** Returns `undefined` for products that the list doesn't show. */
export function getCardKind({ saleType }: Pick<CardRow, 'saleType'>, kinds = allKinds): CardKind | undefined {
  // an unknown sale type, which a newer server version may use, is shown with its fixed price
  if (!(saleType in kinds)) return 'fixed'
  return kinds[saleType] && (pointsKinds[saleType] ?? kinds[saleType])
}

/** Last part of the file name of each mall's badge. Lists with products of several malls show the badges. */
export const mallBadges: Record<Mall, 'ancient' | 'creative' | 'modern'> = {
  [Mall.main]: 'ancient',
  [Mall.digital]: 'modern',
  [Mall.cultural]: 'creative',
  [Mall.modern]: 'modern',
}

type ProductPages = Record<'lot' | 'fixed', PagePath>

const mainMallPages: ProductPages = { lot: '/pages/auction/auction', fixed: '/pages/goods/goods' }

const productPages: Record<Mall, ProductPages | undefined> = {
  [Mall.main]: mainMallPages,
  [Mall.digital]: undefined,
  [Mall.cultural]: {
    lot: '/culCreation/pages/aucsDetail/aucsDetail',
    fixed: '/culCreation/pages/goodsDetail/goodsDetail',
  },
  [Mall.modern]: { lot: '/modernArt/pages/auction/auction', fixed: '/modernArt/pages/goods/goods' },
}

export const hasProductPages = (mall: Mall): boolean => productPages[mall] !== undefined

/** `extraQuery` is only added for lots and products with a fixed price. */
export function getProductRoute(
  { id }: { id: number },
  kind: CardKind,
  mall: Mall = Mall.main,
  extraQuery: Query = {},
): [PagePath, Query] {
  if (kind === 'groupBuy') return ['/pages/buyTogether/buyTogetherDetails/buyTogetherDetails', { id }]
  if (kind === 'points') return ['/pointsRedemption/pages/points/points', { id }]
  return [(productPages[mall] ?? mainMallPages)[kind], { id, ...extraQuery }]
}

/** Opens the page of a product. The page shows the data of the tapped card until the details have loaded. */
export function openFromCard(product: CardRow, kind: CardKind, mall?: Mall, extraQuery?: Query) {
  cachePreview(product)
  openPage(...getProductRoute(product, pointsKinds[product.saleType] ?? kind, mall, extraQuery))
}

type ProductLink = Pick<CardRow, 'id' | 'saleType' | 'tradingPlatform'>

/** Opens a product from outside the shop, such as an article. Does nothing if the product has no page. */
export function openProduct(product: ProductLink) {
  const kind = getCardKind(product)
  if (kind) openPage(...getProductRoute(product, kind, product.tradingPlatform))
}

/**
 * Returns the right page if a link has opened the wrong one, and `undefined` if `currentPage` is right. Links can be
 * older than the product's present sale type or mall. The other parameters of the link, such as the inviter, are kept.
 */
export function findCorrectPage(
  product: ProductLink,
  currentPage: { mall: Mall; path: PagePath },
  linkQuery: Query,
): [PagePath, Query] | undefined {
  const kind = allKinds[product.saleType]
  const route = kind && getProductRoute(product, kind, product.tradingPlatform ?? currentPage.mall, linkQuery)
  return route && route[0] !== currentPage.path ? route : undefined
}
