import type { CardOptions } from '../product/cardView'
import {
  mainMallProduct,
  themedMallProduct,
  type ProductPageBaseOptions,
} from '../product/detail/pageOptions'
import type { AuctionTexts } from './texts'

/** How the lot page differs from mall to mall. */
export interface LotPageConfig extends ProductPageBaseOptions {
  texts: () => AuctionTexts
  /** See `stepDown`. */
  stepDownMargin: 'bidIncrement' | 'currentPrice'
  /** Label of the option to pay one deposit for the whole auction. */
  auctionDepositLabel: string
  relatedCards: Partial<CardOptions>
  /** Links the gallery to the product's blockchain certificate. */
  certificate?: boolean
  /** Shows pagination dots below the gallery. */
  galleryDots?: boolean
  /** Sends guests to the sign-in page as soon as the lot opens. */
  requiresSignIn?: boolean
  /** Lets the `sixCate` query parameter hide everything about the auction. */
  allowsViewOnly?: boolean
  /** The main button shows its hint rather than the amount when it has both. */
  prefersHint?: boolean
  /** Hides the "view more" toggle while all bids fit into the collapsed list. */
  hidesUnneededToggle?: boolean
  /** The panel with the latest bids has a "My bids" tab. */
  hasMyBidsTab?: boolean
  /** Offers more than one payment method for the deposit. */
  hasPaymentMethods?: boolean
  /** Shown while the deposit payment is being prepared. */
  preparingPaymentText: string
  /** Explains in a separate dialog that the user is bidding on too many lots. */
  explainsLotLimit?: boolean
  /** Sends an analytics event for each placed bid. */
  tracksBids?: boolean
}

export const mainMallLot = {
  ...mainMallProduct,
  requiresSignIn: true,
  allowsViewOnly: true,
  hasMyBidsTab: true,
  hasPaymentMethods: true,
  preparingPaymentText: '支付中',
  explainsLotLimit: true,
} as const satisfies Partial<LotPageConfig>
export const themedMallLot = {
  ...themedMallProduct,
  certificate: true,
  galleryDots: true,
  prefersHint: true,
  hidesUnneededToggle: true,
  preparingPaymentText: '支付中...',
  tracksBids: true,
} as const satisfies Partial<LotPageConfig>
