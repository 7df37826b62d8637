import { globalData } from '@/app/globalData'
import { localized } from '@/app/language'
import type { Query } from '@/app/openPage'
import type { PriceText } from '@/components/Price.vue'
import { formatPrice } from '@/utils/price'
import { serverNow } from '@/utils/serverTime'
import { getPhase } from '@/utils/time'
import { getCardKind, type CardKind, type CardKinds } from './productRoute'
import type { CardRow, Mall } from './records'
import { getLotWindow, type SaleLabelOptions, type CreateSaleLabel } from './saleLabel'

/** `chain`: the product is registered on the blockchain. `noDeposit`: the lot requires no deposit. */
type Tag = 'chain' | 'noDeposit'

type CardTexts = Record<
  'traceability' | 'noDeposit' | 'bid' | 'times' | 'points' | 'priceUnit' | 'contractedArtist',
  string
>

/** Display options shared by all cards of a list. */
export interface CardOptions {
  texts: CardTexts
  mall?: Mall
  /** Maps sale types to kinds of cards. Products without a kind have no card. */
  kindBySaleType?: CardKinds
  /** Added to the URL when a lot or a product with a fixed price is opened. */
  linkQuery?: Query
  /** Handles taps; by default the product's page opens. */
  onOpen?: (product: CardRow, kind: CardKind) => void
  /** Shows a line about the sale, such as a countdown. */
  saleLabel?: SaleLabelOptions | CreateSaleLabel
  tags?: Partial<Record<CardKind, Tag[]>>
  /** Products of this mall get no "traceable" tag. */
  untraceableMall?: Mall
  /**
   * Formats a price. If `productId` is passed and the price of this product is hidden, returns another text instead.
   */
  formatProductPrice?: (price: number, productId?: number) => string
  /** Kinds of cards that always show the price, even if `formatProductPrice` would hide it. */
  alwaysPricedKinds?: CardKind[]
  /** With `retail`, lots show their fixed price instead of the current bid. */
  lotPrice?: 'retail'
  /** Prices in points have a coin icon instead of the unit. */
  hasCoinIcon?: boolean
  /** Names of the fields that contain the price in points, if a list doesn't use the default fields. */
  pointsFields?: Partial<Record<'groupBuy' | 'points', 'retailPrice' | 'counterPrice'>>
  /** Shows the former price, struck through, next to a fixed price. */
  showsFormerPrice?: boolean
  /** Kinds that show no price for the products in `globalData.hiddenPriceIds`. */
  hiddenPriceKinds?: CardKind[]
  hidesBidCount?: boolean
  /** Shows the artist below the price. With `on`, only artists with a public profile are shown. */
  showsArtist?: boolean | 'on'
  hidesPriceAfterEnd?: boolean
  /** Hides the "sold" stamp on all cards (`true`) or on cards of one kind. */
  hidesSoldStamp?: true | CardKind
  badgeKinds?: CardKind[]
  /**
   * Whether cards show the thumbnail or the original of their picture, and whether they crop it to fill the frame. By
   * default, cards show the cropped thumbnail.
   */
  pictureModes?: Partial<Record<CardKind, 'croppedOriginal' | 'wholeOriginal' | 'wholeThumbnail'>>
}

export interface CardView {
  kind: CardKind
  tags: string[]
  /** Missing if the price is hidden. */
  price?: PriceText
  formerPrice?: string
  bidCountText?: string
}

const defaultTags: Record<CardKind, Tag[]> = {
  lot: ['chain', 'noDeposit'],
  fixed: ['chain'],
  groupBuy: ['chain'],
  points: [],
}

const createPriceFormatter = ({ id }: CardRow, kind: CardKind, options: CardOptions) => {
  const { formatProductPrice = formatPrice, alwaysPricedKinds = [] } = options
  return (price = NaN) =>
    alwaysPricedKinds.includes(kind) ? formatProductPrice(price) : formatProductPrice(price, id)
}

function toPriceText(product: CardRow, kind: CardKind, options: CardOptions): CardView['price'] {
  const { texts, lotPrice, hiddenPriceKinds = [], pointsFields = {} } = options
  if (hiddenPriceKinds.includes(kind) && globalData.hiddenPriceIds.includes(product.id)) return undefined
  if (
    options.hidesPriceAfterEnd &&
    kind === 'lot' &&
    getPhase(getLotWindow(product), serverNow()) === 'ended'
  )
    return undefined
  const formatCardPrice = createPriceFormatter(product, kind, options)
  if (kind === 'groupBuy')
    return {
      sign: '',
      amount: String(product[pointsFields.groupBuy ?? 'pointsPrice'] ?? product.retailPrice ?? NaN),
      unit: `${texts.points}/${texts.priceUnit}`,
    }
  if (kind === 'points')
    return {
      sign: '',
      amount: formatCardPrice(product[pointsFields.points ?? 'retailPrice'] ?? product.retailPrice),
      unit: options.hasCoinIcon ? undefined : texts.points,
    }
  const currentPrice = product.bidCount ? product.bidPrice : product.startingPrice
  return {
    amount: formatCardPrice(kind === 'lot' && lotPrice !== 'retail' ? currentPrice : product.retailPrice),
  }
}

/**
 * Returns the texts of a product card, or undefined if the list doesn't show this kind of product. The label about the
 * sale comes from `toSaleLabel` instead, because its countdown changes every second.
 */
export function toCardView(product: CardRow, options: CardOptions): CardView | undefined {
  const kind = getCardKind(product, options.kindBySaleType)
  if (!kind) return undefined
  const { texts, showsFormerPrice, hidesBidCount } = options

  const isTagShown: Record<Tag, boolean> = {
    chain:
      !!product.goodsSn &&
      (options.untraceableMall === undefined || product.tradingPlatform !== options.untraceableMall),
    noDeposit: product.deposit === 0,
  }
  const tagTexts: Record<Tag, string> = { chain: texts.traceability, noDeposit: texts.noDeposit }
  const tags = (options.tags?.[kind] ?? defaultTags[kind])
    .filter((tag) => isTagShown[tag])
    .map((tag) => tagTexts[tag])

  const price = toPriceText(product, kind, options)
  const { counterPrice, retailPrice = 0 } = product
  const formerPrice =
    kind === 'fixed' && showsFormerPrice && counterPrice! > retailPrice
      ? createPriceFormatter(product, kind, options)(counterPrice!)
      : undefined
  return {
    kind,
    tags,
    price,
    // while the price is not announced, both texts are "coming soon"
    formerPrice: formerPrice === price?.amount ? undefined : formerPrice,
    bidCountText:
      kind === 'lot' && product.bidCount && !hidesBidCount
        ? [texts.bid, product.bidCount, texts.times].join(localized('', ' '))
        : undefined,
  }
}
