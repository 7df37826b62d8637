/**
 * After this time without a reply, in ms, the app informs the user. The request continues, and its reply is accepted
 * however late it arrives.
 */
export const RESPONSE_TIMEOUT_MS = 5000

export const TIMED_OUT = 'no reply in time'

/** Rejects with `TIMED_OUT` if there is no reply in time, for callers that can continue without the reply. */
export function withTimeout<Result>(result: Promise<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(TIMED_OUT), RESPONSE_TIMEOUT_MS)
    result.finally(() => clearTimeout(timer)).then(resolve, reject)
  })
}

let pendingUserInputs = 0

/**
 * Marks a promise that waits for the user, who reads a message or pays in the payment app, so that it doesn't count as a
 * slow reply.
 */
export async function duringUserInput<Result>(input: Promise<Result>): Promise<Result> {
  pendingUserInputs++
  try {
    return await input
  } finally {
    pendingUserInputs--
  }
}

/**
 * Calls `onSlow` once if the user has waited for the server longer than `RESPONSE_TIMEOUT_MS`. Call the returned
 * function when the reply has arrived.
 */
export function notifyIfSlow(onSlow: () => void): () => void {
  let waitedMs = 0
  const timer = setInterval(() => {
    waitedMs = pendingUserInputs ? 0 : waitedMs + 500
    if (waitedMs < RESPONSE_TIMEOUT_MS) return
    clearInterval(timer)
    onSlow()
  }, 500)
  return () => clearInterval(timer)
}
