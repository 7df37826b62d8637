/**
 * No answer of the server holds the screen for longer, in ms. Every call goes on waiting, and an answer counts
 * however late it is: what ends is only that the user is kept in the dark.
 */
export const RESPONSE_TIMEOUT_MS = 5000

export const TIMED_OUT = 'no answer in time'

/** Rejects with that when a question takes too long: for those who go on without its answer. */
export function withTimeout<Answer>(answer: Promise<Answer>): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const end = setTimeout(() => reject(TIMED_OUT), RESPONSE_TIMEOUT_MS)
    answer.finally(() => clearTimeout(end)).then(resolve, reject)
  })
}

let turns = 0

/** It is the user's turn, in a dialog or in the payment app: meanwhile nobody waits for the server. */
export async function duringUserInput<Answer>(answer: Promise<Answer>): Promise<Answer> {
  turns++
  try {
    return await answer
  } finally {
    turns--
  }
}

/** Tells once when the server has kept the user waiting for too long. Returns how to end that. */
export function notifyIfSlow(tell: () => void): () => void {
  let waited = 0
  const ticks = setInterval(() => {
    waited = turns ? 0 : waited + 500
    if (waited < RESPONSE_TIMEOUT_MS) return
    clearInterval(ticks)
    tell()
  }, 500)
  return () => clearInterval(ticks)
}
