import { serverNow } from '@/utils/serverTime'
import { toServerDate, toMs } from '@/utils/time'
import { Medium, type Series, type Creator, type Artwork } from './records'

export type SaleState = 'waiting' | 'soldOut' | 'open'

const toSeconds = (ms: number) => Math.floor(ms / 1000)

/** Returns whether copies can be bought now. The sale opens one second after its start time. */
export function getSaleState(
  startTime: string | null | undefined,
  copiesLeft: number,
  now = serverNow(),
): SaleState {
  if (startTime && toSeconds(now) <= toSeconds(toMs(startTime))) return 'waiting'
  return copiesLeft > 0 ? 'open' : 'soldOut'
}

export const formatDate = (time: string) => toServerDate(toMs(time)).format('YYYY-MM-DD')
export const formatDateAndTime = (time: string) => toServerDate(toMs(time)).format('YYYY-MM-DD HH:mm')
export const formatShortDateAndTime = (time: string) => toServerDate(toMs(time)).format('MM月DD日 HH:mm')

export const joinNames = (creators: readonly Pick<Creator, 'name'>[] | null | undefined) =>
  (creators ?? []).map(({ name }) => name).join('/')

/** Returns the picture to display for an artwork. For audio, videos and texts, this is the cover of the series. */
export const getArtworkPictureUrl = (
  artwork: Pick<Artwork, 'type' | 'works'>,
  series?: Pick<Series, 'pic'> | string,
) =>
  artwork.type === Medium.picture ? artwork.works : typeof series === 'string' ? series : (series?.pic ?? '')

/** Path of the icon that marks an artwork as audio, video or text; undefined for pictures. */
export const getMediumIcon = (type: Medium): string | undefined =>
  ({
    [Medium.picture]: undefined,
    [Medium.audio]: '/static/seriesNft/static/audio.png',
    [Medium.video]: '/static/seriesNft/static/video.png',
    [Medium.text]: '/static/seriesNft/static/text.png',
  })[type]
