import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useAsyncData } from './asyncData'

type Settle = [resolve: (data: string | null) => Promise<void>, reject: (reason?: unknown) => Promise<void>]

/** A record whose answers come when the test says so. */
function recordAndAnswers() {
  const answers: Settle[] = []
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const load = vi.fn<(query: { id?: number }) => Promise<string | null>>(
    () =>
      new Promise((resolve, reject) =>
        answers.push([(data) => (resolve(data), settled()), (reason) => (reject(reason), settled())]),
      ),
  )
  const scope = effectScope()
  const record = scope.run(() => useAsyncData(load))!
  return { record, answers, load, leave: () => scope.stop() }
}

test('only the newest answer is shown, and none of another question', async () => {
  const { record, answers, load } = recordAndAnswers()
  const first = record.reload({ id: 1 })
  const second = record.reload({ id: 2 })
  await answers[1][0]('two')
  await answers[0][0]('one')
  expect([record.data, await first, await second]).toEqual(['two', undefined, 'two'])

  record.reload()
  expect([record.data, record.state]).toEqual(['two', 'loading'])
  record.reload({ id: 3 })
  expect([record.data, record.full]).toEqual([undefined, false])
  expect(load.mock.calls).toEqual([[{ id: 1 }], [{ id: 2 }], [{ id: 2 }], [{ id: 3 }]])
})

test('what stands outlives a failure, which is told and can be mended', async () => {
  const { record, answers } = recordAndAnswers()
  const refusal = { errno: 731, reason: '已下架', isSignedOut: false }
  record.reload({ id: 1 })
  await answers[0][1](refusal)
  expect([record.state, record.refusal, record.empty]).toEqual(['failed', refusal, false])
  record.next()
  await answers[1][0]('one')
  expect([record.state, record.refusal]).toEqual(['idle', undefined])
  record.next()
  await answers[2][1]({ errMsg: 'request:fail' })
  expect([record.data, record.state, record.refusal]).toEqual(['one', 'failed', undefined])
})

test('nothing is there only once the server has said so', async () => {
  const { record, answers } = recordAndAnswers()
  record.reload()
  expect(record.empty).toBe(false)
  await answers[0][0](null)
  expect([record.empty, record.full]).toEqual([true, false])
})

test('an answer after the page has gone moves nothing', async () => {
  const { record, answers, leave } = recordAndAnswers()
  const reload = record.reload()
  leave()
  await answers[0][0]('late')
  expect([record.data, await reload]).toEqual([undefined, undefined])
})

test('an answer that takes too long can be asked for again, and counts when it comes', async () => {
  vi.useFakeTimers()
  const { record, answers } = recordAndAnswers()
  record.reload()
  await vi.advanceTimersByTimeAsync(5000)
  expect(record.state).toBe('failed')
  vi.useRealTimers()
  await answers[0][0]('late')
  expect([record.data, record.state]).toEqual(['late', 'idle'])
})

test('tried again, a slow record is there with the first answer', async () => {
  vi.useFakeTimers()
  const { record, answers } = recordAndAnswers()
  record.reload()
  await vi.advanceTimersByTimeAsync(5000)
  record.next()
  vi.useRealTimers()
  await answers[0][0]('first')
  expect([record.data, record.state]).toEqual(['first', 'idle'])
  await answers[1][0]('second')
  expect(record.data).toBe('first')
})

test('tried again, one record brings back what else its page has got no answer to', async () => {
  const stack = ['below']
  vi.stubGlobal('getCurrentPages', () => stack)
  const below = recordAndAnswers()
  below.record.reload()
  await below.answers[0][1]()
  stack.push('on screen')
  const [one, other, refused] = [recordAndAnswers(), recordAndAnswers(), recordAndAnswers()]
  for (const { record } of [one, other, refused]) record.reload()
  await one.answers[0][1]()
  await other.answers[0][1]()
  await refused.answers[0][1]({ errno: 731, reason: '已下架', isSignedOut: false })
  one.record.next()
  await one.answers[1][0]('one')
  await other.answers[1][0]('other')
  expect(other.record.data).toBe('other')
  expect([refused, below].map(({ load }) => load.mock.calls.length)).toEqual([1, 1])
})
