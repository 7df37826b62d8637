import type { CardRow } from '@/domain/product/records'
import { getSaleWindow, type SaleLabel } from '@/domain/product/saleLabel'
import { isDevServer } from '@/settings'
import { splitDuration } from '@/utils/time'

export const hasEnded = (product: CardRow, now: number) => {
  const { end } = getSaleWindow(product)
  return end > 0 && end <= now
}

/**
 * The channels of the first two tabs. Only their products have a countdown. The platform's development server returns
 * these two channels in reverse order.
 */
const countdownChannels = isDevServer ? ['flashSale', 'goodThings'] : ['goodThings', 'flashSale']

/**
 * Creates the label with the countdown to the end of a sale. Undefined on tabs whose products have no countdown, and if
 * the sale has ended or has no end time.
 */
export function toBargainLabel(
  product: CardRow,
  now: number,
  tabIndex: number,
  countdownText: string,
): SaleLabel | undefined {
  const { end } = getSaleWindow(product)
  if (!countdownChannels[tabIndex] || end <= now) return undefined
  const { days, hours, minutes, seconds } = splitDuration(end - now)
  const isGoodThingsChannel = countdownChannels[tabIndex] === 'goodThings'
  return {
    text: isGoodThingsChannel ? `${countdownText} ` : `${countdownText}:`,
    countdown: [days, hours, minutes, seconds].join(':'),
    isInactive: false,
    background: isGoodThingsChannel ? '/static/static/images/haowu_time.png' : undefined,
  }
}
