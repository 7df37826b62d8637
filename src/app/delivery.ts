import { inTime, NoAnswer } from '@/utils/patience'
import type { Envelope } from '@/utils/request'
import { onThisPage } from './onThisPage'
import { useSubmit } from './submit'

export interface Letter {
  /** Resolves with nothing when the user has thought better of it. */
  send: () => Promise<Envelope | undefined>
  /** Whether an attempt without an answer came through all the same; nothing: not to be sent now. */
  hasArrived: () => Promise<boolean | undefined>
  /** What follows; may return how to leave the page. */
  arrived: () => Promise<void | (() => void)> | (() => void)
  refused: (reply: Envelope) => void
}

/**
 * Sends what a user has written, once: while an answer is missing nothing is sent beside it, and after that the
 * server is asked first. An answer that comes late still counts.
 */
export function useDelivery() {
  const submit = useSubmit()
  let missing: Promise<Envelope | undefined> | undefined

  function awaitLate(letter: Letter, reason: unknown) {
    const isHere = onThisPage()
    const answer = reason instanceof NoAnswer ? (reason.answer as Promise<Envelope>) : Promise.reject(reason)
    missing = answer.catch(() => undefined)
    void missing.then((late) => void (late && isHere() && deliver(letter)))
  }

  async function answerTo(letter: Letter): Promise<Envelope | undefined> {
    if (missing) {
      const late = await inTime(missing)
      const isThere = late ? late.errno === 0 : await letter.hasArrived()
      if (isThere === undefined) return undefined
      missing = undefined
      if (late) return late
      if (isThere) return { errno: 0, data: undefined }
    }
    try {
      return await letter.send()
    } catch (reason) {
      awaitLate(letter, reason)
      throw reason
    }
  }

  const deliver = (letter: Letter): Promise<void> =>
    submit.run(async () => {
      const reply = await answerTo(letter)
      if (reply?.errno === 0) return letter.arrived()
      if (reply) letter.refused(reply)
    })

  return { submit, deliver }
}
