import type { CardRow } from '@/domain/product/records'
import { shelfWindow, type SaleLabel } from '@/domain/product/saleLabel'
import { isDevServer } from '@/settings'
import { durationParts } from '@/utils/time'

/** Goods whose time is over leave the zone. */
export const isOver = (row: CardRow, now: number) => {
  const { end } = shelfWindow(row)
  return end > 0 && end <= now
}

/** The tabs that count down, by their places; the development server has them the other way round. */
const looks = isDevServer ? ['flashSale', 'goodThings'] : ['goodThings', 'flashSale']

/** Until when a bargain is on the shelf. */
export function bargainLabel(row: CardRow, now: number, tab: number, words: string): SaleLabel | undefined {
  const { end } = shelfWindow(row)
  if (!looks[tab] || end <= now) return undefined
  const { dd, isdhh, mm, ss } = durationParts(end - now)
  const isGoodThing = looks[tab] === 'goodThings'
  return {
    text: isGoodThing ? `${words} ` : `${words}:`,
    left: [dd, isdhh, mm, ss].join(':'),
    waiting: false,
    picture: isGoodThing ? '/static/static/images/haowu_time.png' : undefined,
  }
}
