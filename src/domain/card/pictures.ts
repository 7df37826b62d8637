import { settings } from '@/settings'
import type { CardBack } from './backs'

export const getSmallCardPicture = (back: CardBack) => `/static/zefDANFT/static/images/card_${back}.png`
/** For cards that the user does not own. */
export const getGrayCardPicture = (back: CardBack) => `${settings.mediaUrl}/cards/grey-${back}.png`
export const getLargeCardPicture = (back: CardBack) => `${settings.mediaUrl}/cards/${back}.jpg`
/** Picture of the front, which all cards share. It is displayed until a card is revealed. */
export const cardFrontPicture = `${settings.mediaUrl}/cards/closed.jpg`

export const bannerPicture = `${settings.mediaUrl}/cards/banner.jpg`
export const prizePicture = `${settings.mediaUrl}/cards/prize.png`
