import type { CardOptions } from '../product/cardView'
import { mainMallConfig, themedMallConfig, type ProductPageBaseConfig } from '../product/detail/pageConfig'
import type { AuctionTexts } from './texts'

/** Options of the lot page, which differ between the malls. */
export interface LotPageConfig extends ProductPageBaseConfig {
  createTexts: () => AuctionTexts
  /**
   * The "−" button normally lowers the amount of the next bid by one bid increment. If the amount exceeds the current
   * price by this margin or less, the button selects the minimum bid instead. The margin is as large as the bid
   * increment or as the current price itself.
   */
  minimumBidMargin: 'bidIncrement' | 'currentPrice'
  /** Label of the option to pay one deposit for all lots of the auction. */
  auctionDepositLabel: string
  relatedCardOptions: Partial<CardOptions>
  /** Shows a badge on the pictures. A tap on the badge opens the product's blockchain certificate. */
  hasCertificateBadge?: boolean
  /** Shows the gallery's pagination dots even for a single picture or video. */
  alwaysShowsGalleryDots?: boolean
  /** Sends guests to the sign-in page as soon as the lot opens. */
  requiresSignIn?: boolean
  /** Links with the query parameter `sixCate` open the page without price, bids and buttons. */
  allowsViewOnly?: boolean
  /** Shows the hint of the main button if the button has both a hint and an amount. By default, the amount is shown. */
  showsHintInsteadOfAmount?: boolean
  /** Hides the "view more" button if the collapsed bid list shows all bids. */
  hidesUnneededBidToggle?: boolean
  hasMyBidsTab?: boolean
  canChoosePaymentMethod?: boolean
  /** Shown while the app prepares the deposit payment. */
  preparingPaymentText: string
  /** If the user is bidding on too many lots, shows the app's explanation instead of the server's message. */
  explainsLotLimit?: boolean
  /** Sends an analytics event for each placed bid. */
  tracksBids?: boolean
}

export const mainMallLotConfig = {
  ...mainMallConfig,
  requiresSignIn: true,
  allowsViewOnly: true,
  hasMyBidsTab: true,
  canChoosePaymentMethod: true,
  preparingPaymentText: '支付中',
  explainsLotLimit: true,
} as const satisfies Partial<LotPageConfig>
export const themedMallLotConfig = {
  ...themedMallConfig,
  hasCertificateBadge: true,
  alwaysShowsGalleryDots: true,
  showsHintInsteadOfAmount: true,
  hidesUnneededBidToggle: true,
  preparingPaymentText: '支付中...',
  tracksBids: true,
} as const satisfies Partial<LotPageConfig>
