import { pollUntil, wait } from '@/utils/poll'
import { isVerdict, NOT_SIGNED_IN, type Envelope, type refusalOf } from '@/utils/request'
import { serverNow } from '@/utils/serverTime'
import { session } from '@/utils/session'
import { stored } from '@/utils/stored'
import { elapsed, toMs } from '@/utils/time'
import { inLanguage } from './language'

/** A call is done at the server within so many ms of its sending, or never: before that nobody says that it was not. */
const ARRIVAL = 30_000

type Refusal = ReturnType<typeof refusalOf>

/** The answer to a call, or what was found in its place. */
export interface End<Data, Found> extends Envelope<Data | undefined> {
  found?: Found
  /** Why the server has refused what is so all the same: others can have brought it about. */
  refusal?: string
}

const NEVER = 'it never got there'

/** Nothing else is the end of a call that was sent. */
function nothing(reason: unknown): undefined {
  if (reason !== NEVER) throw reason
}

/**
 * How a call ended, however long it takes to know. Its answer is the best witness; when none can come any more, or one
 * that tells nothing, the server is asked for what the call was to bring. Rejects when it has certainly brought nothing,
 * or with the refusal when the user has to sign in before anybody can know.
 */
export async function endOf<Data, Found>(
  call: Promise<Envelope<Data>>,
  find: () => Promise<Found | undefined>,
  { rest = ARRIVAL, believesRefusals = false } = {},
): Promise<End<Data, Found>> {
  const { token } = session
  const arrival = elapsed() + rest
  const reply = await call.catch(() => undefined)
  if (reply?.errno === 0 || reply?.errno === NOT_SIGNED_IN) return reply
  if (believesRefusals && isVerdict(reply)) return reply
  for (let pause = 1000; session.token === token; pause = Math.min(pause * 1.5, 10_000)) {
    const isCertain = elapsed() > arrival
    let refusal: Refusal
    const found = await find().then(
      (found) => found ?? null,
      (reason) => void (refusal = reason),
    )
    // also after a refusal: it can be the answer to a call that the connection has sent twice
    if (found) return { errno: 0, data: undefined, found }
    if (isVerdict(reply) && (found === null || refusal?.errno)) return reply
    if (refusal?.isSignedOut) throw refusal
    if (found === null && isCertain) return reply ?? Promise.reject(NEVER)
    await wait(pause)
  }
  // nobody is to hear of what somebody else has sent
  return new Promise(() => {})
}

/**
 * For what is the same when it is done twice: a state that a record is brought into. A lost answer is looked for only
 * as long as the line may need to come back, as whoever tries again finds it done.
 */
export async function setOnce<Data>(
  call: Promise<Envelope<Data>>,
  isSo: () => Promise<boolean>,
): Promise<End<Data, true>> {
  const reply = await call.catch(() => undefined)
  if (reply?.errno === 0 || reply?.errno === NOT_SIGNED_IN) return reply
  const isDone = await pollUntil(isSo, (isSo) => isSo, { patience: reply ? 0 : 4000 })
  if (!isDone) return reply ?? Promise.reject('no answer')
  return { errno: 0, data: undefined, found: true, refusal: reply?.errmsg }
}

interface Row {
  id: string | number
  /** Where the server tells it. */
  addTime?: string
}

/** What makes a new row at the server, which a second call would make again. */
interface Adding<Wish, Mine extends Row, Data, Contents> {
  kind: string
  send: (wish: Wish) => Promise<Envelope<Data>>
  /** The newest that the server has of the kind. Rejects while nobody knows. */
  rows: (wish: Wish) => Promise<readonly Mine[]>
  /** All that a wish has in common with its row, as the wish says it … */
  asked: (wish: Wish) => Contents
  /** … and as the row does. Only a row that says the same is taken for the wish. */
  made: (row: Mine) => Contents
  /** Nobody wants a second one that is the same. */
  oneIsEnough?: boolean
  /** What is not there may be there unseen, until it has been screened: says whether it is to be sent again. */
  isToRepeat?: () => Promise<boolean>
  /** What is there after a refusal came from elsewhere. Else the refused call can be one that was sent twice. */
  believesRefusals?: boolean
}

/** Errno of a wish that may have been done, unseen as yet. */
const UNSEEN = -102

/** Errno of a wish that was not sent: one like it was under way, or when the app was closed, and is done. */
export const DONE_BEFORE = -100

interface Sending {
  /** The rows like it that were there already. */
  before: Row['id'][]
  at: number
}

/** Sent, and no end heard yet: what is left of it when the app is closed. */
const unheard = stored<Sending>('unheard')

const underWay = new Map<string, { text: string; end: Promise<Envelope> }>()

/**
 * Each wish is done once. Answers with what the server says, or with the row that was found and its id; rejects when
 * nothing was done. Who wishes for the same while it is under way hears the same; who wishes for one like it waits, so
 * that a new row can't be anybody else's, and hears of the first before the second is sent.
 */
export function addOnce<Wish, Mine extends Row, Data, Contents extends readonly [unknown, ...unknown[]]>(
  adding: Adding<Wish, Mine, Data, Contents>,
) {
  const { kind, send, rows, asked, made, oneIsEnough, isToRepeat, believesRefusals } = adding
  type Added = Envelope<Data | Mine['id']> & { found?: Mine }

  const told = <End extends Envelope>(end: End): End => (oneIsEnough ? end : { ...end, ...doneBefore() })

  async function add(place: string, wish: Wish): Promise<End<Data, Mine>> {
    const contents = JSON.stringify(asked(wish))
    const like = async () => (await rows(wish)).filter((row) => JSON.stringify(made(row)) === contents)
    const find = async ({ before, at }: Sending) =>
      (await like()).find(
        // some of the server's times are whole minutes
        ({ id, addTime }) => !before.includes(id) && toMs(addTime) < at + ARRIVAL + 60_000,
      )

    const earlier = unheard.get(place)
    if (earlier) {
      const rest = Math.min(Math.max(0, earlier.at + ARRIVAL - serverNow()), ARRIVAL)
      const end = await endOf<Data, Mine>(Promise.reject(), () => find(earlier), { rest }).catch(nothing)
      if (!end && isToRepeat && !(await isToRepeat())) return unseen()
      unheard.delete(place)
      if (end) return told(end)
    }
    const sending = { before: (await like()).map(({ id }) => id), at: serverNow() }
    unheard.set(place, sending)
    const end = await endOf(send(wish), () => find(sending), { believesRefusals }).catch(nothing)
    if (!end && isToRepeat) return unseen()
    unheard.delete(place)
    return end ?? Promise.reject(NEVER)
  }

  return async (wish: Wish): Promise<Added> => {
    const place = JSON.stringify([session.user.userId, kind, asked(wish)])
    const line = session.token + place
    const text = JSON.stringify(wish)
    for (let other; (other = underWay.get(line));) {
      const end = other.end as Promise<Added>
      if (other.text === text) return end
      const former = await end.catch(() => undefined)
      if (former?.errno === 0 || former?.errno === DONE_BEFORE) return told(former)
    }
    const end: Promise<Added> = add(place, wish)
      .catch(refusedBy)
      .then((end) => ({ ...end, data: (end.found ? end.found.id : end.data) as Data | Mine['id'] }))
    const free = () => void underWay.delete(line)
    underWay.set(line, { text, end })
    end.then(free, free)
    return end
  }
}

/** Errno of a wish that was not sent: the server does not say what there is already. */
export const NOT_SENT = -101

/** Who may not ask, may not send either. */
function refusedBy(reason: unknown): End<never, never> {
  const refusal = reason as Refusal
  if (!refusal?.errno) throw reason
  const { errno, reason: errmsg, isSignedOut } = refusal
  return { errno: isSignedOut ? errno : NOT_SENT, errmsg, data: undefined }
}

const unseen = () => ({
  errno: UNSEEN,
  errmsg: inLanguage(
    '网络异常，内容可能已提交，筛选后可见',
    'No answer came. What you wrote may be there, and shows once it has been read',
  ),
  data: undefined,
})

const doneBefore = () => ({
  errno: DONE_BEFORE,
  errmsg: inLanguage(
    '您之前的提交已成功，如需再次提交请重试',
    'What you sent before has been done. Try again if you want another one',
  ),
})
