import { isDevServer } from '.'

/** Some channels have another ID on the development server. */
const selectIdByServer = (production: number, dev: number) => (isDevServer ? dev : production)

/** IDs of the product channels that the app refers to. */
export const channels = {
  flashSale: selectIdByServer(100101399, 100101567),
  goodThings: selectIdByServer(100101386, 100101568),
  groupBuys: 100104,
  pointsProducts: selectIdByServer(200101450, 100101573),
  onlineAuctions: 100102,
  offlineAuctions: selectIdByServer(200101542, 200101545),
  /** Brands in the modern-art mall; `invitedBrands` are shown to users who scanned a brand's QR code. */
  brands: selectIdByServer(200101522, 100101644),
  invitedBrands: selectIdByServer(100107, 100101565),
  /** Art institutions in the cultural-creative mall. */
  institutions: selectIdByServer(200101538, 100101644),
  /** Products recommended by the platform and by collectors. */
  recommended: 200101436,
  charity: 200101448,
  /** Channels of the main mall that have their own banner picture. */
  withOwnBanner: [100101, 100103, 100108],
}
