import { globalData } from '@/app/globalData'
import { localized } from '@/app/language'
import type { Query } from '@/app/openPage'
import type { PriceText } from '@/components/Price.vue'
import { defaultPriceFormat } from '@/utils/price'
import { serverNow } from '@/utils/serverTime'
import { phaseOf } from '@/utils/time'
import { cardKindOf, type CardKind, type CardKinds } from './productRoute'
import type { CardRow, Mall } from './records'
import { lotWindow, type SaleLabelOptions, type LabelWriter } from './saleLabel'

type Tag = 'chain' | 'noDeposit'

type CardTexts = Record<
  'traceability' | 'nomargin' | 'bid' | 'once' | 'integral' | 'piece' | 'Contractartist',
  string
>

/** What the cards of one list have in common; a constant of its page. */
export interface CardOptions {
  texts: CardTexts
  mall?: Mall
  /** A sale type without a kind gets an empty card. */
  kinds?: CardKinds
  /** Added to the links of lots and fixed prices. */
  extras?: Query
  /** What a tap does; else it opens the page of the goods. */
  open?: (row: CardRow, kind: CardKind) => void
  /** The line about the sale; without it the cards have none. */
  label?: SaleLabelOptions | LabelWriter
  tags?: Partial<Record<CardKind, Tag[]>>
  /** Goods of this mall are never called traceable. */
  unchained?: Mall
  priceText?: (price: number, brandId?: number, id?: number) => string
  /** Kinds whose price is told even for the goods that say "敬请期待". */
  told?: CardKind[]
  /** Lots tell their fixed price in place of the bid. */
  lotPrice?: 'retail'
  /** Points stand behind a coin, without their unit. */
  coin?: boolean
  /** Where the points of a card stand, when not in their usual field. */
  pointsIn?: Partial<Record<'groupBuy' | 'points', 'retailPrice' | 'counterPrice'>>
  /** The price before stands struck beside a fixed one. */
  former?: boolean
  /** Kinds whose price is left out for the app's hidden goods. */
  hides?: CardKind[]
  /** Lots do not tell how often somebody has bid. */
  silent?: boolean
  /** The artist under the price; `on`: only those who are shown. */
  author?: boolean | 'on'
  /** Lots have a price only until they have ended. */
  untilEnd?: boolean
  /** Sold goods look like the others, or only those of one kind do. */
  unstamped?: true | CardKind
  /** Kinds that hang a label over their picture. */
  badges?: CardKind[]
  /** Kinds whose picture is loaded as it is stored, filling its frame or standing whole in it; `fitted`: in list size, whole. */
  pictures?: Partial<Record<CardKind, 'filling' | 'whole' | 'fitted'>>
}

export interface CardView {
  kind: CardKind
  tags: string[]
  /** Nothing when it is hidden. */
  price?: PriceText
  former?: string
  bids?: string
}

const defaultTags: Record<CardKind, Tag[]> = {
  lot: ['chain', 'noDeposit'],
  fixed: ['chain'],
  groupBuy: ['chain'],
  points: [],
}

const writer = ({ brandId, id }: CardRow, kind: CardKind, form: CardOptions) => {
  const { priceText = defaultPriceFormat.priceToLocaleString, told = [] } = form
  return (price = NaN) => (told.includes(kind) ? priceText(price) : priceText(price, brandId, id))
}

function priceOf(row: CardRow, kind: CardKind, form: CardOptions): CardView['price'] {
  const { texts, lotPrice, hides = [], pointsIn = {} } = form
  if (hides.includes(kind) && globalData.hiddenPriceIds.includes(row.id)) return undefined
  if (form.untilEnd && kind === 'lot' && phaseOf(lotWindow(row), serverNow()) === 'ended') return undefined
  const write = writer(row, kind, form)
  if (kind === 'groupBuy')
    return {
      sign: '',
      amount: String(row[pointsIn.groupBuy ?? 'pointsPrice'] ?? row.retailPrice ?? NaN),
      unit: `${texts.integral}/${texts.piece}`,
    }
  if (kind === 'points')
    return {
      sign: '',
      amount: write(row[pointsIn.points ?? 'retailPrice'] ?? row.retailPrice),
      unit: form.coin ? undefined : texts.integral,
    }
  const bid = row.bidCount ? row.bidPrice : row.startingPrice
  return { amount: write(kind === 'lot' && lotPrice !== 'retail' ? bid : row.retailPrice) }
}

/** Everything on a card that the clock does not change. */
export function toCardView(row: CardRow, form: CardOptions): CardView | undefined {
  const kind = cardKindOf(row, form.kinds)
  if (!kind) return undefined
  const { texts, former, silent } = form

  const holds: Record<Tag, boolean> = {
    chain: !!row.goodsSn && (form.unchained === undefined || row.tradingPlatform !== form.unchained),
    noDeposit: row.deposit === 0,
  }
  const words: Record<Tag, string> = { chain: texts.traceability, noDeposit: texts.nomargin }
  const tags = (form.tags?.[kind] ?? defaultTags[kind]).filter((tag) => holds[tag]).map((tag) => words[tag])

  const before = (kind === 'fixed' && former && row.counterPrice) || 0
  return {
    kind,
    tags,
    price: priceOf(row, kind, form),
    former: before > 0 ? writer(row, kind, form)(before) : undefined,
    bids:
      kind === 'lot' && row.bidCount && !silent
        ? [texts.bid, row.bidCount, texts.once].join(localized('', ' '))
        : undefined,
  }
}
