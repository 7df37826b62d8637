import { serverNow } from '@/utils/serverTime'
import { toServerDate, toMs } from '@/utils/time'
import { Medium, type Series, type Creator, type Artwork } from './records'

export type SaleState = 'waiting' | 'soldOut' | 'open'

const toSeconds = (ms: number) => Math.floor(ms / 1000)

/** A sale opens one second after its start time. */
export function getSaleState(
  startTime: string | null | undefined,
  copiesLeft: number,
  now = serverNow(),
): SaleState {
  if (startTime && toSeconds(now) <= toSeconds(toMs(startTime))) return 'waiting'
  return copiesLeft > 0 ? 'open' : 'soldOut'
}

export const formatDay = (time: string) => toServerDate(toMs(time)).format('YYYY-MM-DD')
export const formatMinute = (time: string) => toServerDate(toMs(time)).format('YYYY-MM-DD HH:mm')
export const formatShortMinute = (time: string) => toServerDate(toMs(time)).format('MM月DD日 HH:mm')

export const joinNames = (stars: readonly Pick<Creator, 'name'>[] | null | undefined) =>
  (stars ?? []).map(({ name }) => name).join('/')

/** The picture to display for an artwork: itself if it is a picture, otherwise the cover of its series. */
export const artworkPicture = (
  work: Pick<Artwork, 'type' | 'works'>,
  series?: Pick<Series, 'pic'> | string,
) => (work.type === Medium.picture ? work.works : typeof series === 'string' ? series : (series?.pic ?? ''))

/** Icon for artworks that are not pictures. */
export const mediumIcon = (type: Medium): string | undefined =>
  ({
    [Medium.picture]: undefined,
    [Medium.audio]: '/static/seriesNft/static/audio.png',
    [Medium.video]: '/static/seriesNft/static/video.png',
    [Medium.text]: '/static/seriesNft/static/text.png',
  })[type]
