import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pollUntil } from './poll'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const never = new Promise<undefined>(() => undefined)
const isPaid = (state: string) => state === 'paid'

test.each([
  ['at once', () => ['paid'], 1, 0],
  ['after a while', () => ['open', 'open', 'paid'], 3, 2000],
  ['past a refusal', () => [Promise.reject(new Error('offline')), undefined, 'paid'], 3, 2000],
  ['past an answer that never comes', () => [never, 'paid'], 2, 6000],
])('gives the answer hoped for: %s', async (_, answers, questions, time) => {
  const left = answers()
  const ask = vi.fn(async () => left.shift())
  const start = Date.now()
  const found = pollUntil(ask, isPaid).then((answer) => [answer, Date.now() - start])
  await vi.runAllTimersAsync()
  expect(await found).toEqual(['paid', time])
  expect(ask).toHaveBeenCalledTimes(questions)
})

test.each([
  ['patience has ended', { every: 1000, patience: 3000 }, 4],
  ['nobody waits any more', { goesOn: () => Date.now() < 1500 }, 2],
])('stops when %s', async (_, options, questions) => {
  vi.setSystemTime(0)
  const ask = vi.fn(async () => 'open')
  const found = pollUntil(ask, isPaid, options)
  await vi.runAllTimersAsync()
  expect(await found).toBeUndefined()
  expect(ask).toHaveBeenCalledTimes(questions)
})
