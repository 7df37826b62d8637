import { RESPONSE_TIMEOUT_MS } from './timeouts'
import { monotonicNow } from './time'

interface Patience {
  /** Pause between an answer and the next question. */
  every?: number
  /** After so long no further question is asked. */
  patience?: number
  /** False once nobody waits for the answer any more, as when the page has closed. */
  goesOn?: () => boolean
}

export const wait = (ms: number) => new Promise<undefined>((resolve) => setTimeout(resolve, ms))

/**
 * Asks the server again until its answer is the one hoped for: a payment that it hears of late, a draw that
 * is still under way. Gives that answer, or nothing when patience has ended; questions that fail are asked again.
 */
export async function pollUntil<Answer>(
  ask: () => Promise<Answer | undefined>,
  isSo: (answer: Answer) => unknown,
  { every = 1000, patience = 30_000, goesOn = () => true }: Patience = {},
): Promise<Answer | undefined> {
  const end = monotonicNow() + patience
  while (goesOn()) {
    // no single lost answer holds the others up
    const answer = await Promise.race([ask().catch(() => undefined), wait(RESPONSE_TIMEOUT_MS)])
    if (!goesOn()) break
    if (answer !== undefined && isSo(answer)) return answer
    if (monotonicNow() + every > end) break
    await wait(every)
  }
  return undefined
}
