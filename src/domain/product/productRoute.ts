import { openPage, type PagePath, type Query } from '@/app/openPage'
import { Mall, SaleType, type CardRow } from './records'
import { cachePreview } from './cardPreviewCache'

/** How a goods is shown and where it opens; lists differ in which sale types they take for what. */
export type CardKind = 'lot' | 'fixed' | 'groupBuy' | 'points'

/** Nothing for goods that a list leaves out. */
export type CardKinds = Record<SaleType, CardKind | undefined>

export const everyKind: CardKinds = {
  [SaleType.fixed]: 'fixed',
  [SaleType.auction]: 'lot',
  [SaleType.groupBuy]: 'groupBuy',
  [SaleType.points]: 'points',
  [SaleType.digital]: undefined,
}

export const onlyFixedAndLots: CardKinds = {
  ...everyKind,
  [SaleType.groupBuy]: undefined,
  [SaleType.points]: undefined,
}

export const exceptPoints: CardKinds = { ...everyKind, [SaleType.points]: undefined }

/** What is had for points: it has no other price, and no other page sells it, whatever a list takes it for. */
const forPoints: Partial<Record<SaleType, CardKind>> = {
  [SaleType.groupBuy]: 'groupBuy',
  [SaleType.points]: 'points',
}

/** What a list shows a goods as, if at all. */
export function cardKindOf({ saleType }: Pick<CardRow, 'saleType'>, kinds = everyKind): CardKind | undefined {
  // sold in a way that this version does not know yet: it has a price all the same
  if (!(saleType in kinds)) return 'fixed'
  return kinds[saleType] && (forPoints[saleType] ?? kinds[saleType])
}

/** Whatever has no fixed price is shown like a lot. */
export const fixedOrLot: CardKinds = {
  [SaleType.fixed]: 'fixed',
  [SaleType.auction]: 'lot',
  [SaleType.groupBuy]: 'lot',
  [SaleType.points]: 'lot',
  [SaleType.digital]: undefined,
}

/** The ending of the picture that marks a mall's goods among those of others. */
export const badges: Record<Mall, 'ancient' | 'creative' | 'modern'> = {
  [Mall.main]: 'ancient',
  [Mall.digital]: 'modern',
  [Mall.cultural]: 'creative',
  [Mall.modern]: 'modern',
}

type Pages = Record<'lot' | 'fixed', PagePath>

const main: Pages = { lot: '/pages/auction/auction', fixed: '/pages/goods/goods' }

/** None for a mall that has no page for each of its goods. */
const pages: Record<Mall, Pages | undefined> = {
  [Mall.main]: main,
  [Mall.digital]: undefined,
  [Mall.cultural]: {
    lot: '/culCreation/pages/aucsDetail/aucsDetail',
    fixed: '/culCreation/pages/goodsDetail/goodsDetail',
  },
  [Mall.modern]: { lot: '/modernArt/pages/auction/auction', fixed: '/modernArt/pages/goods/goods' },
}

export const hasPages = (mall: Mall): boolean => pages[mall] !== undefined

/** The detail page of a goods as the mall shows it; `extras` go to the pages of lots and fixed prices. */
export function productRoute(
  { id }: { id: number },
  kind: CardKind,
  mall: Mall = Mall.main,
  extras: Query = {},
): [PagePath, Query] {
  if (kind === 'groupBuy') return ['/pages/buyTogether/buyTogetherDetails/buyTogetherDetails', { id }]
  if (kind === 'points') return ['/pointsRedemption/pages/points/points', { id }]
  return [(pages[mall] ?? main)[kind], { id, ...extras }]
}

export function productPageRoute(row: CardRow, kind: CardKind, mall?: Mall, extras?: Query) {
  cachePreview(row)
  openPage(...productRoute(row, forPoints[row.saleType] ?? kind, mall, extras))
}

type Sold = Pick<CardRow, 'id' | 'saleType' | 'tradingPlatform'>

/** To a piece that other pages tell of, where it is for sale by itself. */
export function openForSale(piece: Sold) {
  const kind = cardKindOf(piece)
  if (kind) openPage(...productRoute(piece, kind, piece.tradingPlatform))
}

/**
 * The page that shows a piece, when that is not `here`: a link may not know how it is sold, nor in which mall. What the
 * link tells beside it goes along, such as who invites.
 */
export function otherPageOf(
  piece: Sold,
  here: { mall: Mall; path: PagePath },
  link: Query,
): [PagePath, Query] | undefined {
  const kind = everyKind[piece.saleType]
  const route = kind && productRoute(piece, kind, piece.tradingPlatform ?? here.mall, link)
  return route && route[0] !== here.path ? route : undefined
}
