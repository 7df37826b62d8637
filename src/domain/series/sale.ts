import { serverNow } from '@/utils/serverTime'
import { toServerDate, toMs } from '@/utils/time'
import { Medium, type Series, type Star, type Work } from './records'

export type SaleState = 'waiting' | 'soldOut' | 'open'

const seconds = (ms: number) => Math.floor(ms / 1000)

/** The second in which a sale starts still belongs to the wait. */
export function saleState(startTime: string | null | undefined, left: number, now = serverNow()): SaleState {
  if (startTime && seconds(now) <= seconds(toMs(startTime))) return 'waiting'
  return left > 0 ? 'open' : 'soldOut'
}

export const dayText = (time: string) => toServerDate(toMs(time)).format('YYYY-MM-DD')
export const minuteText = (time: string) => toServerDate(toMs(time)).format('YYYY-MM-DD HH:mm')
export const shortMinuteText = (time: string) => toServerDate(toMs(time)).format('MM月DD日 HH:mm')

export const namesOf = (stars: readonly Pick<Star, 'name'>[] | null | undefined) =>
  (stars ?? []).map(({ name }) => name).join('/')

/** A picture shows itself, everything else its series. */
export const pictureOf = (work: Pick<Work, 'type' | 'works'>, series?: Pick<Series, 'pic'> | string) =>
  work.type === Medium.picture ? work.works : typeof series === 'string' ? series : (series?.pic ?? '')

/** The mark on the picture of what is no picture. */
export const markOf = (type: Medium): string | undefined =>
  ({
    [Medium.picture]: undefined,
    [Medium.audio]: '/static/seriesNft/static/audio.png',
    [Medium.video]: '/static/seriesNft/static/video.png',
    [Medium.text]: '/static/seriesNft/static/text.png',
  })[type]
