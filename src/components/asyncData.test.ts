import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useAsyncData } from './asyncData'

type PendingReply = [
  resolve: (data: string | null) => Promise<void>,
  reject: (reason?: unknown) => Promise<void>,
]

/**
 * Creates a record for which the test plays the server: `replies[0][0]` resolves the first request, and `replies[0][1]`
 * rejects it.
 */
function createRecord() {
  const replies: PendingReply[] = []
  const waitForUpdates = () => new Promise<void>((resolve) => setTimeout(resolve))
  const load = vi.fn<(query: { id?: number }) => Promise<string | null>>(
    () =>
      new Promise((resolve, reject) =>
        replies.push([
          (data) => (resolve(data), waitForUpdates()),
          (reason) => (reject(reason), waitForUpdates()),
        ]),
      ),
  )
  const scope = effectScope()
  const record = scope.run(() => useAsyncData(load))!
  return { record, replies, load, closePage: () => scope.stop() }
}

test('useAsyncData shows only the data of the latest query', async () => {
  const { record, replies, load } = createRecord()
  const firstReload = record.reload({ id: 1 })
  const secondReload = record.reload({ id: 2 })
  await replies[1][0]('two')
  await replies[0][0]('one')
  expect([record.data, await firstReload, await secondReload]).toEqual(['two', undefined, 'two'])

  record.reload()
  expect([record.data, record.state]).toEqual(['two', 'loading'])
  record.reload({ id: 3 })
  expect([record.data, record.hasData]).toEqual([undefined, false])
  expect(load.mock.calls).toEqual([[{ id: 1 }], [{ id: 2 }], [{ id: 2 }], [{ id: 3 }]])
})

test('useAsyncData keeps the old data and reports the error if reloading fails', async () => {
  const { record, replies } = createRecord()
  const error = { errno: 731, reason: '已下架', isSignedOut: false }
  record.reload({ id: 1 })
  await replies[0][1](error)
  expect([record.state, record.error, record.isEmpty]).toEqual(['failed', error, false])
  record.retry()
  await replies[1][0]('one')
  expect([record.state, record.error]).toEqual(['idle', undefined])
  record.retry()
  await replies[2][1]({ errMsg: 'request:fail' })
  expect([record.data, record.state, record.error]).toEqual(['one', 'failed', undefined])
})

test('isEmpty is true only after the server has confirmed that there is no data', async () => {
  const { record, replies } = createRecord()
  record.reload()
  expect(record.isEmpty).toBe(false)
  await replies[0][0](null)
  expect([record.isEmpty, record.hasData]).toEqual([true, false])
})

test('ignores a reply that arrives after the page was closed', async () => {
  const { record, replies, closePage } = createRecord()
  const pendingReload = record.reload()
  closePage()
  await replies[0][0]('late')
  expect([record.data, await pendingReload]).toEqual([undefined, undefined])
})

test('shows a slow request as failed, but accepts its late reply', async () => {
  vi.useFakeTimers()
  const { record, replies } = createRecord()
  record.reload()
  await vi.advanceTimersByTimeAsync(5000)
  expect(record.state).toBe('failed')
  vi.useRealTimers()
  await replies[0][0]('late')
  expect([record.data, record.state]).toEqual(['late', 'idle'])
})

test('after a retry, uses the reply that arrives first, even if it answers the original request', async () => {
  vi.useFakeTimers()
  const { record, replies } = createRecord()
  record.reload()
  await vi.advanceTimersByTimeAsync(5000)
  record.retry()
  vi.useRealTimers()
  await replies[0][0]('first')
  expect([record.data, record.state]).toEqual(['first', 'idle'])
  await replies[1][0]('second')
  expect(record.data).toBe('first')
})

test("when a retry succeeds, also repeats the page's other requests that got no reply", async () => {
  const pageStack = ['page below']
  vi.stubGlobal('getCurrentPages', () => pageStack)
  const recordBelow = createRecord()
  recordBelow.record.reload()
  await recordBelow.replies[0][1]()
  pageStack.push('current page')
  const [retriedRequest, unansweredRequest, rejectedRequest] = [
    createRecord(),
    createRecord(),
    createRecord(),
  ]
  for (const { record } of [retriedRequest, unansweredRequest, rejectedRequest]) record.reload()
  await retriedRequest.replies[0][1]()
  await unansweredRequest.replies[0][1]()
  await rejectedRequest.replies[0][1]({ errno: 731, reason: '已下架', isSignedOut: false })
  retriedRequest.record.retry()
  await retriedRequest.replies[1][0]('retried')
  await unansweredRequest.replies[1][0]('repeated')
  expect(unansweredRequest.record.data).toBe('repeated')
  expect([rejectedRequest, recordBelow].map(({ load }) => load.mock.calls.length)).toEqual([1, 1])
})
