import { isDevServer } from '.'

/** Catalogue channels that the app has built in; the development server numbers some of them otherwise. */
const either = (production: number, dev: number) => (isDevServer ? dev : production)

export const channels = {
  flashSale: either(100101399, 100101567),
  goodThings: either(100101386, 100101568),
  groupBuys: 100104,
  pointsGoods: either(200101450, 100101573),
  onlineAuctions: 100102,
  offlineAuctions: either(200101542, 200101545),
  /** The brands of the modern-art mall, and those for who comes by a brand's code. */
  brands: either(200101522, 100101644),
  invitedBrands: either(100107, 100101565),
  /** The art institutions of the cultural-creative mall. */
  institutions: either(200101538, 100101644),
  /** What the platform and the collectors recommend. */
  recommended: 200101436,
  /** What is auctioned for charity. */
  charity: 200101448,
  /** Of the main mall, each with a picture of its own. */
  pictured: [100101, 100103, 100108],
}
