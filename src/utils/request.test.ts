import { expect, test, vi } from 'vitest'
import { apiPath, apiTable } from './apiTable'
import { dataOrUndefined, request } from './request'
import { session } from './session'

const lin = { token: 'lin', userInfo: { userId: 7 } }

type Options = Parameters<typeof uni.request>[0]

/** Answers the next call and hands back what was sent. */
function answer(reply: { statusCode: number; data?: unknown; errMsg?: string } | 'no network') {
  const call = vi.fn((options: Options) =>
    reply === 'no network' ? options.fail?.({ errMsg: 'request:fail' }) : options.success?.(reply as never),
  )
  uni.request = call as never
  return call
}

test('sends the token, no blanks in the address, and only fields that are set', async () => {
  const call = answer({ statusCode: 200, data: { errno: 0, data: 5 } })
  uni.setStorageSync('token', 'abc')
  await expect(request('http://a/b?x=1\n  &y=2', { id: 1, none: undefined })).resolves.toMatchObject({
    data: 5,
  })
  expect(call.mock.calls[0][0]).toMatchObject({
    url: 'http://a/b?x=1&y=2',
    data: { id: 1 },
    header: { 'Content-Type': 'application/json', 'X-Qvr-Token': 'abc' },
  })
  expect(call.mock.calls[0][0].data).not.toHaveProperty('none')
})

test('a reply of 501 signs the app out and still reaches the caller', async () => {
  session.begin(lin)
  answer({ statusCode: 200, data: { errno: 501, errmsg: '请登录' } })
  await expect(request('http://a')).resolves.toMatchObject({ errno: 501 })
  expect(session.hasLogin).toBe(false)
})

test.each([
  ['a refusal of a visitor', '', 'new', 501, 'rejected'],
  ['what a visitor has asked for', '', 'new', 0, 'resolved'],
  ['what another user has asked for', 'old', 'new', 0, 'rejected'],
  ['a refusal of another user', 'old', 'new', 501, 'rejected'],
  ['what was asked before the sign-out', 'old', '', 0, 'never heard of'],
  ['a refusal after the sign-out', 'old', '', 501, 'never heard of'],
])('late, %s: whoever is signed in stays so', async (_, old, now, errno, expected) => {
  const call = vi.fn()
  uni.request = call
  uni.setStorageSync('token', old)
  let outcome = 'never heard of'
  request('http://a').then(
    () => (outcome = 'resolved'),
    () => (outcome = 'rejected'),
  )
  session.begin({ ...lin, token: now })
  call.mock.calls[0][0].success({ statusCode: 200, data: { errno } })
  await new Promise((resolve) => setTimeout(resolve))
  expect(outcome).toBe(expected)
  expect(session.hasLogin).toBe(now !== '')
})

test.each([
  ['no network', 'no network' as const],
  ['another status', { statusCode: 500, data: { errno: 501 }, errMsg: 'request:ok' }],
  ['a web page in place of a reply', { statusCode: 200, data: '<html></html>' }],
  ['a record without anything in it', { statusCode: 200, data: {} }],
])('%s rejects and leaves the sign-in alone', async (_, reply) => {
  session.begin(lin)
  answer(reply)
  await expect(request('http://a')).rejects.toBeDefined()
  expect(session.hasLogin).toBe(true)
})

test('addresses stand under their base and take encoded values', () => {
  expect(Object.keys(apiTable)).toHaveLength(271)
  expect(apiTable.preiviewImg).toMatch(/\/tamricwx\/vr\/name\/img$/)
  expect(apiTable.pavilion).toMatch(/\/tamricwx\/wx\/vr\/room\/listShowOrCustomized$/)
  expect(apiPath('AuctionHandsUp', 7, 1200)).toMatch(/auction\/handsUp\/7\/1200$/)
  expect(apiPath('transToUser', 'a/b?', 3)).toMatch(/series\/give\/a%2Fb%3F\/3$/)
  for (const dots of ['.', '..', '%2e%2e', '.%2E'])
    expect(new URL(apiPath('transToUser', dots, 3)).pathname).toMatch(/\/series\/give\/[^/]+\/3$/)
})

test('an answer counts however late it is', async () => {
  vi.useFakeTimers()
  const filled = dataOrUndefined(request('http://a'))
  await vi.advanceTimersByTimeAsync(40_000)
  const [sent] = vi.mocked(uni.request).mock.lastCall!
  sent.success?.({ statusCode: 200, data: { errno: 0, data: 7 } } as never)
  await expect(filled).resolves.toBe(7)
  vi.useRealTimers()
})
