/**
 * No lost answer holds anything for longer, in ms. Whoever has waited so long goes on: a load has failed and
 * can be tried again, of a submit nobody knows what became of it. What only fills the screen takes its answer
 * `whenever` it comes, so that a slow network shows all there is.
 */
export const PATIENCE = 5000

/** Why a call let go of its caller. Its answer may still come. */
export class NoAnswer<Answer = unknown> {
  constructor(readonly answer: Promise<Answer>) {}
}

/** Rejects with `NoAnswer` when it takes too long. */
export function inTime<Answer>(answer: Promise<Answer>): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const end = setTimeout(() => reject(new NoAnswer(answer)), PATIENCE)
    answer.finally(() => clearTimeout(end)).then(resolve, reject)
  })
}

/** The answer of a call however late it is. Nothing may wait for it that the user wants to touch. */
export const whenever = <Answer>(call: Promise<Answer>): Promise<Answer> =>
  call.catch((reason: unknown) => {
    if (reason instanceof NoAnswer) return reason.answer as Promise<Answer>
    throw reason
  })
