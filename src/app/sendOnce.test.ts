import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Envelope } from '@/utils/request'

const good: Envelope<number> = { errno: 0, data: 9 }
const refusal: Envelope<number> = { errno: 700, errmsg: '库存不足', data: 0 }

/** What the server holds; a call reaches it or not, and is answered or not. */
let held: number[]
let isAway: boolean
const look = vi.fn(async () => (isAway ? Promise.reject('no network') : [...held]))
const send = vi.fn<() => Promise<Envelope<number>>>()

/** The app as it starts: nothing in memory. */
const started = async () => {
  vi.resetModules()
  return (await import('./sendOnce')).sendOnce
}
const later = (ms: number, then: () => Envelope<number>) => () =>
  new Promise<Envelope<number>>((resolve, reject) =>
    setTimeout(() => {
      try {
        resolve(then())
      } catch (reason) {
        reject(reason)
      }
    }, ms),
  )
const takes = () => {
  held.push(9)
  return good
}
const loses = () => {
  throw 'connection closed'
}

beforeEach(() => {
  vi.useFakeTimers()
  uni.removeStorageSync('underWay')
  held = [1, 2]
  isAway = false
  send.mockReset()
  look.mockClear()
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['answered at once', later(0, takes), good],
  ['answered after 40 seconds', later(40_000, takes), good],
  ['done, and its answer lost', later(100, () => (takes(), loses())), good],
  ['lost on its way', later(100, loses), 'it never got there'],
  ['refused', later(100, () => refusal), refusal],
  ['refused as the first of two was taken', later(100, () => (takes(), refusal)), good],
])('%s: one effect and the true end', async (_, call, end) => {
  send.mockImplementation(call)
  const sendOnce = await started()
  const fates = Promise.allSettled([1, 2].map(() => sendOnce({ key: 'a', send, look })))
  await vi.advanceTimersByTimeAsync(60_000)
  for (const fate of await fates)
    if (fate.status === 'fulfilled') expect(fate.value).toEqual(end)
    else expect(fate.reason).toBe(end)
  expect(send).toHaveBeenCalledTimes(1)
})

test('whoever may not ask hears why, and nothing is sent', async () => {
  const sendOnce = await started()
  const ended = async () => Promise.reject({ errno: 501, reason: '请登录', isSignedOut: true })
  expect(await sendOnce({ key: 'a', send, look: ended })).toMatchObject({ errno: 501, errmsg: '请登录' })
  expect(send).not.toHaveBeenCalled()
})

test('nobody takes silence for a no', async () => {
  send.mockImplementation(
    later(100, () => {
      takes()
      isAway = true
      return loses()
    }),
  )
  const sendOnce = await started()
  const told = vi.fn()
  void sendOnce({ key: 'a', send, look }).then(told)
  await vi.advanceTimersByTimeAsync(120_000)
  expect(told).not.toHaveBeenCalled()
  isAway = false
  await vi.advanceTimersByTimeAsync(40_000)
  expect(told).toHaveBeenCalledWith(good)
})

test.each([
  ['had arrived is found', true, 1, { ...good, isEarlier: true }],
  ['never got there is sent', false, 2, good],
])('after a new start what %s', async (_, arrived, times, end) => {
  send.mockImplementationOnce(() => new Promise(() => {})).mockImplementation(async () => takes())
  void (await started())({ key: 'a', send, look })
  await vi.advanceTimersByTimeAsync(100)
  if (arrived) held.push(9)
  const fate = (await started())({ key: 'a', send, look })
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await fate).toEqual(end)
  expect(send).toHaveBeenCalledTimes(times)
})
