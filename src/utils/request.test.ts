import { describe, expect, test, vi } from 'vitest'
import { apiPath, apiTable } from './apiTable'
import { dataOrUndefined, ignoreServerError, request } from './request'
import { session } from './session'

const signedInUser = { token: 'token of user 7', userInfo: { userId: 7 } }

type RequestOptions = Parameters<typeof uni.request>[0]

/** Makes the server send this reply to every request. Returns the mock that records the requests. */
function mockReply(reply: { statusCode: number; data?: unknown; errMsg?: string } | 'no network') {
  const sendRequest = vi.fn((options: RequestOptions) =>
    reply === 'no network' ? options.fail?.({ errMsg: 'request:fail' }) : options.success?.(reply as never),
  )
  uni.request = sendRequest as never
  return sendRequest
}

test('request sends the session token, and removes undefined fields and the whitespace in the URL', async () => {
  const sendRequest = mockReply({ statusCode: 200, data: { errno: 0, data: 5 } })
  uni.setStorageSync('token', 'abc')
  await expect(request('http://a/b?x=1\n  &y=2', { id: 1, none: undefined })).resolves.toMatchObject({
    data: 5,
  })
  expect(sendRequest.mock.calls[0][0]).toMatchObject({
    url: 'http://a/b?x=1&y=2',
    data: { id: 1 },
    header: { 'Content-Type': 'application/json', 'X-Qvr-Token': 'abc' },
  })
  expect(sendRequest.mock.calls[0][0].data).not.toHaveProperty('none')
})

test('marks the session as expired if the server replies with errno 501', async () => {
  session.start(signedInUser)
  mockReply({ statusCode: 200, data: { errno: 501, errmsg: '请登录' } })
  await expect(request('http://a')).resolves.toMatchObject({ errno: 501 })
  expect(session.isSignedIn).toBe(false)
})

test.each([
  [
    'a late "expired session" reply to a guest does not sign out the user who has since signed in',
    '',
    'new',
    501,
    'rejected',
  ],
  [
    'a late reply to a guest does not change the session of the user who has since signed in',
    '',
    'new',
    0,
    'resolved',
  ],
  [
    'a late reply to the previous user does not change the session of the next user',
    'old',
    'new',
    0,
    'rejected',
  ],
  [
    'a late "expired session" reply to the previous user does not sign out the next user',
    'old',
    'new',
    501,
    'rejected',
  ],
  ['ignores a late reply after the user has signed out', 'old', '', 0, 'pending'],
  ['ignores a late "expired session" reply after the user has signed out', 'old', '', 501, 'pending'],
])('%s', async (_, oldToken, newToken, errno, expectedOutcome) => {
  const sendRequest = vi.fn()
  uni.request = sendRequest
  uni.setStorageSync('token', oldToken)
  let outcome = 'pending'
  request('http://a').then(
    () => (outcome = 'resolved'),
    () => (outcome = 'rejected'),
  )
  session.start({ ...signedInUser, token: newToken })
  sendRequest.mock.calls[0][0].success({ statusCode: 200, data: { errno } })
  await new Promise((resolve) => setTimeout(resolve))
  expect(outcome).toBe(expectedOutcome)
  expect(session.isSignedIn).toBe(newToken !== '')
})

test('does not ignore a server error if another user has signed in since the request', async () => {
  session.start(signedInUser)
  mockReply({ statusCode: 504, data: '<html></html>' })
  const dataForForm = request('http://a').catch(ignoreServerError)
  session.start({ token: 'token of user 8', userInfo: { userId: 8 } })
  await expect(dataForForm).rejects.toBeDefined()
})

test.each([
  ['there is no network', 'no network' as const],
  ['the HTTP status is 500', { statusCode: 500, data: { errno: 501 }, errMsg: 'request:ok' }],
  ['the reply is an HTML page', { statusCode: 200, data: '<html></html>' }],
  ['the reply is an empty object', { statusCode: 200, data: {} }],
])('a request fails without ending the session if %s', async (_, reply) => {
  session.start(signedInUser)
  mockReply(reply)
  await expect(request('http://a')).rejects.toBeDefined()
  expect(session.isSignedIn).toBe(true)
})

describe('request', () => {
  const busyReply = { statusCode: 200, data: { errno: 502, errmsg: '系统繁忙' } }
  const createReply = (errno: number) => ({ statusCode: 200, data: { errno, data: 5 } })
  const lostReply = undefined

  /**
   * Sends a request, replies to each attempt with the next reply, and returns the outcome and the number of attempts.
   */
  async function requestWithReplies(replies: (object | undefined)[], method?: 'POST') {
    vi.useFakeTimers()
    const sendRequest = vi.fn(({ success, fail }: RequestOptions) => {
      const reply = replies[sendRequest.mock.calls.length - 1]
      if (reply) success?.(reply as never)
      else fail?.({ errMsg: 'request:fail' })
    })
    uni.request = sendRequest as never
    const outcome = request('http://a', {}, method).then(
      ({ errno }) => errno,
      (error) => error?.reason ?? 'no reply',
    )
    await vi.runAllTimersAsync()
    vi.useRealTimers()
    return [await outcome, sendRequest.mock.calls.length]
  }

  test.each([
    ['is repeated while the server is busy', [busyReply, busyReply, createReply(0)], [0, 3]],
    ['is repeated if the reply is lost', [lostReply, createReply(0)], [0, 2]],
    ['is not repeated after a rejection', [createReply(700)], [700, 1]],
    ['is not repeated if the server replies that the user is not signed in', [createReply(501)], [501, 1]],
    ['rejects with the reason if the server stays busy', [busyReply, busyReply, busyReply], ['系统繁忙', 3]],
    ['rejects if no reply arrives', [lostReply, lostReply, lostReply], ['no reply', 3]],
  ])('a GET request %s', async (_, replies, expected) =>
    expect(await requestWithReplies(replies)).toEqual(expected),
  )

  test('a request that changes data is never repeated', async () =>
    expect(await requestWithReplies([busyReply, createReply(0)], 'POST')).toEqual([502, 1]))
})

test('apiTable contains the full URLs of the endpoints', () => {
  expect(Object.keys(apiTable).length).toBeGreaterThanOrEqual(271)
  expect(apiTable.preiviewImg).toMatch(/\/tamricwx\/vr\/name\/img$/)
  expect(apiTable.pavilion).toMatch(/\/tamricwx\/wx\/vr\/room\/listShowOrCustomized$/)
})

test('apiPath adds values to the URL of an endpoint, and encodes them', () => {
  expect(apiPath('AuctionHandsUp', 7, 1200)).toMatch(/auction\/handsUp\/7\/1200$/)
  expect(apiPath('transToUser', 'a/b?', 3)).toMatch(/series\/give\/a%2Fb%3F\/3$/)
  for (const dots of ['.', '..', '%2e%2e', '.%2E'])
    expect(new URL(apiPath('transToUser', dots, 3)).pathname).toMatch(/\/series\/give\/[^/]+\/3$/)
})

test('request accepts a reply that arrives after 40 seconds', async () => {
  vi.useFakeTimers()
  const pendingData = dataOrUndefined(request('http://a'))
  await vi.advanceTimersByTimeAsync(40_000)
  const [sentRequest] = vi.mocked(uni.request).mock.lastCall!
  sentRequest.success?.({ statusCode: 200, data: { errno: 0, data: 7 } } as never)
  await expect(pendingData).resolves.toBe(7)
  vi.useRealTimers()
})
