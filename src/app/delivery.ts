import { ask } from '@/utils/feedback'
import type { Envelope } from '@/utils/request'
import { inLanguage } from './language'
import { useSubmit } from './submit'

export interface Letter {
  /** Resolves with nothing when the user has thought better of it. */
  send: () => Promise<Envelope | undefined>
  /** Whether the server has it already; where it cannot say, the user decides. */
  hasArrived?: () => Promise<boolean>
  /** What follows; may return how to leave the page. */
  arrived: () => Promise<void | (() => void)> | (() => void)
  refused: (reply: Envelope) => void
}

const success: Envelope = { errno: 0, data: undefined }

const askAgain = () =>
  ask(
    inLanguage('可能已经送达', 'It may have arrived'),
    inLanguage('刚才没有收到答复，要再提交一次吗？', 'There was no answer. Send it again?'),
  )

/**
 * Sends what a user has written, once: while an answer is missing nothing is sent beside it, and after that the
 * server is asked first. An answer that comes late still counts.
 */
export function useDelivery() {
  const submit = useSubmit()
  let isLost = false

  async function answerTo(letter: Letter): Promise<Envelope | undefined> {
    if (isLost) {
      if (!letter.hasArrived && !(await askAgain())) return undefined
      const isThere = await letter.hasArrived?.()
      isLost = false
      if (isThere) return success
    }
    try {
      return await letter.send()
    } catch (reason) {
      isLost = true
      throw reason
    }
  }

  const deliver = (letter: Letter): Promise<void> =>
    submit.run(async () => {
      const reply = await answerTo(letter)
      if (!reply) return
      // a connection that breaks off sends by itself again, and only the second answer is heard
      const isThere = reply.errno === 0 || (await letter.hasArrived?.().catch(() => false))
      if (isThere) return letter.arrived()
      letter.refused(reply)
    })

  return { submit, deliver }
}
