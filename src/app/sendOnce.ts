import { wait } from '@/utils/poll'
import type { Envelope, refusalOf } from '@/utils/request'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'

/** What the server has of a kind: an id, or a state. */
type Mark = string | number

/** Something that must not happen twice. */
interface Sending<Data, Found extends Mark> {
  /** Two with one key are the same, from whichever page: the second hears what becomes of the first. */
  key: unknown
  send: () => Promise<Envelope<Data>>
  /**
   * What the server has of this kind: what was not there before is this one. Rejects while nobody knows. Without it
   * only the answer tells, and who gets none may send again.
   */
  look?: () => Promise<readonly Found[]>
  /** What the server had before, where the page knows that without asking. */
  before?: readonly Found[]
  /** What is new after a refusal came from elsewhere. Else a refusal can be the answer to a call that was sent twice. */
  believesRefusals?: boolean
}

export interface Sent<Data> extends Envelope<Data> {
  /** It was sent before the app started anew, and nothing has been sent now. */
  isEarlier?: boolean
}

/** A call that has left the phone reaches the server within so many ms, or never. */
const ARRIVAL = 10_000
/** Most answers only take their time: nobody looks for them before. */
const FIRST_LOOK = 3000
const LONGEST_PAUSE = 30_000

/** Under way, with what the server had before: who starts the app anew looks for it before sending again. */
const open = stored<{ before: readonly Mark[]; at: number }>('underWay')

const underWay = new Map<string, Promise<Sent<unknown>>>()

async function follow<Data, Found extends Mark>(
  key: string,
  look: () => Promise<readonly Found[]>,
  { send, before: known, believesRefusals }: Sending<Data, Found>,
): Promise<Sent<Data | Found>> {
  const { token } = session
  const earlier = open.get(key)
  let before = earlier?.before ?? known
  try {
    before ??= await look()
  } catch (reason) {
    const refusal = reason as ReturnType<typeof refusalOf>
    if (!refusal?.errno) throw reason
    // nothing has been sent: whoever may not ask, may not send either
    return { errno: refusal.errno, errmsg: refusal.reason, data: undefined as never }
  }
  const former = before
  const find = async () => (await look()).find((mark) => !former.includes(mark))
  if (earlier) {
    let found = await find()
    const rest = earlier.at + ARRIVAL - Date.now()
    if (found === undefined && rest > 0) {
      await wait(Math.min(rest, ARRIVAL))
      found = await find()
    }
    open.delete(key)
    if (found !== undefined) return { errno: 0, data: found, isEarlier: true }
  }

  open.set(key, { before: former, at: Date.now() })
  let reply: Envelope<Data> | undefined
  let isOver = false
  let misses = 0
  const call = send().then(
    (answer) => void (reply = answer),
    () => undefined,
  )
  void call.then(() => (isOver = true))
  for (let pause = FIRST_LOOK; session.token === token; pause = Math.min(pause * 1.5, LONGEST_PAUSE)) {
    if (!isOver) await Promise.race([call, wait(pause)])
    if (reply?.errno === 0 || (reply && believesRefusals)) break
    const wasOver = isOver
    const found = await find().catch(() => null)
    // a connection that breaks off sends by itself again, and only the second answer is heard: a refusal
    if (found != null) reply = { errno: 0, data: found as never }
    if (reply) break
    if (wasOver && found === undefined && ++misses > 1) {
      open.delete(key)
      throw 'it never got there'
    }
    // a call that broke off can still be under way at the server
    if (wasOver) await wait(misses ? 1000 : pause)
  }
  // nobody is to hear of what somebody else has sent
  if (!reply) return new Promise(() => {})
  open.delete(key)
  return reply
}

/**
 * Sends it unless the server has it already, and resolves once that is certain, however long it takes: with the
 * answer, or with what was found. Rejects only when the server certainly does not have it.
 */
export function sendOnce<Data, Found extends Mark = never>(
  sending: Sending<Data, Found>,
): Promise<Sent<Data | Found>> {
  const { key, send, look } = sending
  const name = JSON.stringify([session.user.userId, key])
  const fate = underWay.get(name) ?? (look ? follow(name, look, sending) : send())
  underWay.set(name, fate)
  const end = () => underWay.get(name) === fate && underWay.delete(name)
  fate.then(end, end)
  return fate as Promise<Sent<Data | Found>>
}
