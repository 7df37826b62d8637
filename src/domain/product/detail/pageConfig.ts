import type { PagePath, Query } from '@/app/openPage'
import { Mall } from '../records'
import type { FavoriteType } from './favorite'
import type { ProductDetails } from './details'
import type { DetailTexts } from './texts'

/** What differs between the product pages of the malls. These options exist for all sale types. */
export interface ProductPageBaseConfig {
  mall: Mall
  /** Path of the product page itself. */
  path: PagePath
  createTexts: () => DetailTexts
  /** Formats a price. Returns another text for products whose price is hidden. */
  formatProductPrice: (price: number, productId?: number) => string
  /** Returns the artist or brand to show, or `undefined` if they must not be shown. */
  getArtistOrBrand: (details: ProductDetails) => ArtistOrBrand | undefined
  /** Shows the artist or brand below the questions rather than above the description. */
  showsArtistLast?: boolean
  /** Product type whose frequently asked questions are shown. If it is missing, all questions are shown. */
  questionType?: number
  /** The page that opens when the user taps the product in the customer service chat. */
  servicePath: PagePath
  /** Ignores the invitation in a scanned QR code of the product: guests are not asked to sign in for a new-user discount. */
  ignoresInvitations?: boolean
  /** Shown instead of the name of an inviter who has none. */
  defaultInviterName?: string
  /** Closes an open invitation when the user leaves the page, so that it is gone when they return. */
  closesInvitationOnLeave?: boolean
  /** Shows neither an invitation nor coupons to users who scanned the QR code of the product. */
  hidesProductInvitation?: boolean
  /** Videos have the controls of the phone's own video player instead of those of the app. */
  hasNativeVideoControls?: boolean
  /** Shows links to the 3D view, the AR view and the provenance below the pictures. */
  hasViewLinks?: boolean
  hasShareButton?: boolean
  /**
   * Links to proofs of authenticity:
   * - `certificates`: links to all certificates
   * - `report`: a link to the evaluation report, only for products with a serial number
   * - `results`: a link to the evaluation report, labelled "View results"
   */
  proof?: 'certificates' | 'report' | 'results'
  /** Hides the code with which users can look up the product's provenance. Pages with `proof` show it by default. */
  hidesProvenanceCode?: boolean
  /** Shows the one-line description below the name. */
  showsBrief?: boolean
  /** The server sends the description as escaped HTML, which is unescaped and shown without the page's own styles. */
  isDescriptionEscaped?: boolean
  /** The list of favorites to which the product is added. */
  favoriteType?: FavoriteType
}

export const mainMallConfig = {
  mall: Mall.main,
  hasNativeVideoControls: true,
  hasViewLinks: true,
  proof: 'certificates',
} as const satisfies Partial<ProductPageBaseConfig>
export const themedMallConfig = {
  hasShareButton: true,
  proof: 'report',
  isDescriptionEscaped: true,
} as const satisfies Partial<ProductPageBaseConfig>

export interface ArtistOrBrand {
  name: string
  picture: string
  page?: [PagePath, Query]
}
