import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { seededRandom } from '@/testing/seededRandom'
import type { ApiReply } from '@/utils/request'

const ALREADY_SUBMITTED = -100

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))
const never = new Promise<never>(() => {})

/** The app as often as it is started in one life: each time with nothing in memory. */
const starts: (typeof import('./sendOnce'))[] = []

beforeEach(async () => {
  vi.useFakeTimers()
  for (let i = starts.length; i < 3; i++) {
    vi.resetModules()
    starts.push(await import('./sendOnce'))
  }
})
afterEach(() => void vi.useRealTimers())

/** Something that the user wants, and how often the server has done it. */
interface Want {
  what: string
  message: number
  done: number
  /** What the user knows of it in the end. */
  end?: 'done' | 'not done'
  /** Its call was answered, and whether that was waited for: only an answer tells all that was made. */
  isAnswered?: boolean
  isFound?: boolean
}

/** The server tells what was ordered, and keeps the message to itself. */
interface Row {
  id: number
  what: string
  addTime: string
  want?: Want
}

/** A life of a phone, its user, a network and a server, all by chance. Tells what went wrong. */
async function live(seed: number): Promise<string[]> {
  const { chance, upTo, is } = seededRandom(seed)
  const faults: string[] = []
  const wants: Want[] = []
  const rows: Row[] = []
  let start = 0
  let close = () => {}
  let closed = new Promise<void>((resolve) => (close = resolve))

  uni.setStorageSync('token', `token ${seed}`)
  uni.setStorageSync('userInfo', { userId: seed })

  const add = (what: string, want?: Want) =>
    rows.unshift({
      id: rows.length + 1,
      what,
      addTime: new Date(Date.now() + 8 * 3_600_000).toISOString(),
      want,
    })

  async function look() {
    await pause(upTo(2000))
    const found = rows.slice(0, 20)
    await pause(upTo(4000))
    return is(0.2) ? Promise.reject('no network') : found
  }
  async function call(want: Want): Promise<ApiReply<number>> {
    const isLost = is(0.1)
    const fate = chance()
    async function work(): Promise<ApiReply<number>> {
      await pause(is(0.2) ? 29_900 : upTo(29_000))
      if (isLost) return never
      const id = fate < 0.75 ? add(want.what, want) : 0
      if (id) want.done++
      await pause(upTo(20_000))
      // busy, after the work or before it; refused, or sent twice by the connection and refused the second time
      return { errno: fate < 0.6 ? 0 : fate > 0.65 && fate < 0.85 ? 502 : 700, data: id }
    }
    // a gateway may say so, or nobody; the server works on
    const isTold = is(0.3)
    const breaks = pause(is(0.4) ? upTo(60_000) : 60_000).then(() =>
      isTold ? { errno: 502, data: 0 } : Promise.reject('no answer'),
    )
    return Promise.race([work(), breaks])
  }

  /** Resolves with the errno, or with nothing when the app was closed before. */
  async function tap(want: Want) {
    const mine = start
    /** Nothing leaves or reaches an app that was closed. */
    async function line<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
      const answer = mine === start ? ask() : never
      await answer.catch(() => undefined)
      return mine === start ? answer : never
    }
    const once = starts[mine].addOnce({
      kind: 'order',
      async send() {
        const reply = await line(() => call(want))
        want.isAnswered = reply.errno === 0
        return reply
      },
      fetchRows: () => line(look),
      requestKey: ({ what }: { what: string; message: number }) => [what],
      rowKey: ({ what }: Row) => [what],
    })
    const { what, message } = want
    const taps = Array.from({ length: is(0.2) ? 2 : 1 }, () => once({ what, message }))
    const [end, second = end] = await Promise.race([Promise.allSettled(taps), closed.then(() => [])])
    if (JSON.stringify(end) !== JSON.stringify(second)) faults.push('two words for one wish')
    return end && (end.status === 'fulfilled' ? end.value : { errno: -1, data: 0 })
  }

  const waiting = new Set<Want>()
  async function get(want: Want) {
    waiting.add(want)
    while (!want.end) {
      const known = wants.filter(({ end }) => end === 'done')
      const reply = await tap(want)
      if (!reply) break
      // what was left when the app was closed is told, and the next tap is for this one
      const told = rows.find(({ id }) => id === reply.data)?.want ?? want
      if (reply.errno === 0 && told !== want) faults.push('told of another wish as of this one')
      if (known.includes(told)) faults.push('told a second time')
      want.isFound = reply.errno === 0 && 'found' in reply
      if (reply.errno === 0 || reply.errno === ALREADY_SUBMITTED) told.end = 'done'
      else if (is(0.5)) told.end = 'not done'
      if (told.end && told.done !== Number(told.end === 'done')) faults.push(`${reply.errno} is untrue`)
    }
    waiting.delete(want)
  }
  /** Goes on with something else when it takes long, and after a new start tries again or not. */
  async function user() {
    for (let message = 0; message < 8; message++) {
      await pause(upTo(100_000))
      const left = wants.find((one) => !one.end && !waiting.has(one))
      const want: Want = left && is(0.5) ? left : { what: is(0.5) ? 'vase' : 'bowl', message, done: 0 }
      if (want !== left) wants.push(want)
      await Promise.race([get(want), pause(20_000)])
      // the same from another phone, long after anything of this one can have arrived
      if (!waiting.size && is(0.3)) await pause(100_000).then(() => add(want.what))
    }
  }
  async function others() {
    while (rows.length < 12) await pause(upTo(100_000)).then(() => add('something else'))
  }
  async function restarts() {
    while (start < 2) {
      await pause(chance() * 300_000)
      start++
      close()
      closed = new Promise((resolve) => (close = resolve))
    }
  }

  void Promise.all([user(), others(), restarts()])
  await vi.runAllTimersAsync()
  for (const { what, done, end, isAnswered, isFound } of wants) {
    if (end ? done !== Number(end === 'done') : done > 1)
      faults.push(`${what} ${end ?? 'left'}, and done ${done} times`)
    if (isAnswered && isFound) faults.push(`${what} was looked for before its answer`)
  }
  return faults
}

test('whatever becomes of network, server and phone: each wish is done once, and every word is true', async () => {
  for (let seed = 1; seed <= Number(process.env.RUNS ?? 1000); seed++)
    expect({ seed, faults: await live(seed) }).toEqual({ seed, faults: [] })
})
