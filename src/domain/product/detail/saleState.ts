import { durationParts, phaseOf, toMs } from '@/utils/time'
import { shelfWindow, type SaleWindow } from '../saleLabel'

const DAY = 86400

const seconds = (ms: number) => Math.floor(ms / 1000)

/** Whole seconds until the goods goes off the shelves; never with no such time. */
export const secondsLeft = ({ offShelvesTime }: SaleWindow, now: number) =>
  offShelvesTime ? seconds(toMs(offShelvesTime)) - seconds(now) : Infinity

/** A sale that has a start counts down on its last day. */
export function countsDown(goods: SaleWindow, now: number): boolean {
  const left = secondsLeft(goods, now)
  return Boolean(goods.onSellTime) && left > 0 && left <= DAY
}

/** Hours, minutes and seconds of the last day in two digits each. */
export function countdownParts(goods: SaleWindow, now: number): string[] {
  const { hh, mm, ss } = durationParts(secondsLeft(goods, now) * 1000)
  return [hh, mm, ss].map(String)
}

interface Sale {
  /** The app's trading switch. */
  trading: boolean
  priced: boolean
}

/** What stands where goods are bought, and whether it waits: for the goods itself, or for its sale to start. */
export function buyButtons(
  goods: (SaleWindow & { sold?: boolean }) | undefined,
  now: number,
  { trading, priced }: Sale,
): { kind: 'buy' | 'sold' | 'comingSoon' | 'none'; waiting: boolean } {
  if (goods?.sold) return { kind: 'sold', waiting: false }
  const kind = !trading ? 'none' : priced ? 'buy' : 'comingSoon'
  return { kind, waiting: !goods || phaseOf(shelfWindow(goods), now) === 'before' }
}
