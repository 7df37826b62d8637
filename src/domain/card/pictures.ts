import { settings } from '@/settings'
import type { CardBack } from './backs'

/** A card's pictures: small for rows and grids, grey while none is held, and large as it lies in the hand. */
export const smallCard = (key: CardBack) => `/static/zefDANFT/static/images/card_${key}.png`
export const greyCard = (key: CardBack) => `${settings.media}/cards/grey-${key}.png`
export const largeCard = (key: CardBack) => `${settings.media}/cards/${key}.jpg`
/** Its front, as long as nobody has turned it. */
export const closedCard = `${settings.media}/cards/closed.jpg`

export const bannerPicture = `${settings.media}/cards/banner.jpg`
export const prizePicture = `${settings.media}/cards/prize.png`
