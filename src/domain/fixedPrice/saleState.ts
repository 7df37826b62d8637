import { splitDuration, getPhase, toMs } from '@/utils/time'
import { getSaleWindow, type SaleWindow } from '../product/saleLabel'

const DAY_SECONDS = 86400

const toSeconds = (ms: number) => Math.floor(ms / 1000)

/** Returns the seconds until the sale ends; `Infinity` if it has no end. */
export const getSecondsLeft = ({ offShelvesTime }: SaleWindow, now: number) =>
  offShelvesTime ? toSeconds(toMs(offShelvesTime)) - toSeconds(now) : Infinity

/** Whether to show a countdown: only during the last 24 hours of a sale, and only if the sale has a start time. */
export function showsSaleCountdown(product: SaleWindow, now: number): boolean {
  const secondsLeft = getSecondsLeft(product, now)
  return Boolean(product.onSellTime) && secondsLeft > 0 && secondsLeft <= DAY_SECONDS
}

/** Remaining hours, minutes and seconds, with two digits each. */
export function getCountdownParts(product: SaleWindow, now: number): string[] {
  const { totalHours, minutes, seconds } = splitDuration(getSecondsLeft(product, now) * 1000)
  return [totalHours, minutes, seconds].map(String)
}

interface SaleConditions {
  isTradingEnabled: boolean
  hasPrice: boolean
}

/** Returns which buy buttons to show. They are inactive until the product has loaded and its sale has started. */
export function getBuyButtons(
  product: (SaleWindow & { sold?: boolean }) | undefined,
  now: number,
  { isTradingEnabled, hasPrice }: SaleConditions,
): { kind: 'buy' | 'sold' | 'comingSoon' | 'none'; isInactive: boolean } {
  if (product?.sold) return { kind: 'sold', isInactive: false }
  const kind = !isTradingEnabled ? 'none' : hasPrice ? 'buy' : 'comingSoon'
  return { kind, isInactive: !product || getPhase(getSaleWindow(product), now) === 'before' }
}
