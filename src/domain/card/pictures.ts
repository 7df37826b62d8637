import { settings } from '@/settings'
import type { CardBack } from './backs'

/** Pictures of the back of a card: small for lists, gray for a card that the user lacks, and large. */
export const smallCardPicture = (key: CardBack) => `/static/zefDANFT/static/images/card_${key}.png`
export const grayCardPicture = (key: CardBack) => `${settings.mediaUrl}/cards/grey-${key}.png`
export const largeCardPicture = (key: CardBack) => `${settings.mediaUrl}/cards/${key}.jpg`
/** The front, shown until the card is revealed. */
export const cardFrontPicture = `${settings.mediaUrl}/cards/closed.jpg`

export const bannerPicture = `${settings.mediaUrl}/cards/banner.jpg`
export const prizePicture = `${settings.mediaUrl}/cards/prize.png`
