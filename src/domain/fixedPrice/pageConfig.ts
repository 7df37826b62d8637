import type { PagePath, Query } from '@/app/openPage'
import type { ProductPageBaseConfig } from '../product/detail/pageConfig'

export interface ProductPageConfig extends ProductPageBaseConfig {
  getCartPath: () => PagePath
  checkoutQuery?: Query
  /** Shows the price even for the products in `globalData.hiddenPriceIds`. */
  showsHiddenPrices?: boolean
  /** Label of the button that confirms the chosen variant. It is not translated. */
  confirmText?: string
  countdownChannels?: { flashSale: number; goodThings: number }
  /** Shows a link to the blockchain certificate in the gallery. */
  linksCertificate?: boolean
  closesPageWhenSaleEnds?: boolean
}
