import { RESPONSE_TIMEOUT_MS } from './timeouts'
import { monotonicNow } from './time'

interface PollOptions {
  /** Pause between a reply and the next request. */
  intervalMs?: number
  /** No new request is sent after this time. */
  timeoutMs?: number
  /** Returns false once the result is no longer needed, for example after the page was closed. */
  shouldContinue?: () => boolean
}

export const wait = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms))

const ADDITIONAL_DATA_TIMEOUT_MS = 1000

/**
 * Waits for additional data of a page, but only briefly. Resolves with undefined if the data is late. The caller then
 * shows the page without the data, and may add it as soon as it arrives. Most replies are in time, so the page rarely
 * changes after it has appeared.
 */
export const waitBriefly = <Data>(additionalData: Promise<Data>): Promise<Data | undefined> =>
  Promise.race([additionalData, wait(ADDITIONAL_DATA_TIMEOUT_MS)])

/**
 * Repeats a request until its result is the expected one, for example until the server has registered a payment.
 * Resolves with that result, or with undefined after the timeout. Failed requests are repeated too.
 */
export async function pollUntil<Result>(
  fetchResult: () => Promise<Result | undefined>,
  isExpected: (result: Result) => unknown,
  { intervalMs = 1000, timeoutMs = 30_000, shouldContinue = () => true }: PollOptions = {},
): Promise<Result | undefined> {
  const deadline = monotonicNow() + timeoutMs
  while (shouldContinue()) {
    // a lost reply must not block the following requests
    const result = await Promise.race([fetchResult().catch(() => undefined), wait(RESPONSE_TIMEOUT_MS)])
    if (!shouldContinue()) break
    if (result !== undefined && isExpected(result)) return result
    if (monotonicNow() + intervalMs > deadline) break
    await wait(intervalMs)
  }
  return undefined
}
