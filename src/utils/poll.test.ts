import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pollUntil } from './poll'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const neverSettles = new Promise<undefined>(() => undefined)
const isPaid = (state: string) => state === 'paid'

test.each([
  ['stops after the first request if it returns the expected result', () => ['paid'], 1, 0],
  ['repeats the request until it returns the expected result', () => ['open', 'open', 'paid'], 3, 2000],
  [
    'repeats the request after an error',
    () => [Promise.reject(new Error('offline')), undefined, 'paid'],
    3,
    2000,
  ],
  ['repeats the request after a lost reply', () => [neverSettles, 'paid'], 2, 6000],
])('pollUntil %s', async (_, createReplies, requestCount, durationMs) => {
  const replies = createReplies()
  const fetchState = vi.fn(async () => replies.shift())
  const startTime = Date.now()
  const pendingStateAndDuration = pollUntil(fetchState, isPaid).then((state) => [
    state,
    Date.now() - startTime,
  ])
  await vi.runAllTimersAsync()
  expect(await pendingStateAndDuration).toEqual(['paid', durationMs])
  expect(fetchState).toHaveBeenCalledTimes(requestCount)
})

test.each([
  ['after the timeout', { intervalMs: 1000, timeoutMs: 3000 }, 4],
  ['when `shouldContinue` returns false', { shouldContinue: () => Date.now() < 1500 }, 2],
])('pollUntil stops %s', async (_, options, requestCount) => {
  vi.setSystemTime(0)
  const fetchState = vi.fn(async () => 'open')
  const pendingState = pollUntil(fetchState, isPaid, options)
  await vi.runAllTimersAsync()
  expect(await pendingState).toBeUndefined()
  expect(fetchState).toHaveBeenCalledTimes(requestCount)
})
