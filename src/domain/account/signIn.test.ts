import { beforeEach, expect, it, vi } from 'vitest'
import { connectSocket } from '@/app/lifecycle'
import { apiTable } from '@/utils/apiTable'
import { session } from '@/utils/session'
import { requireSignIn } from './requireSignIn'
import { returnFromSignInPages, signInByPassword } from './signIn'

vi.mock('@/app/lifecycle', () => ({ connectSocket: vi.fn() }))

/** Simulates open pages with these routes. The last one is visible. */
function mockOpenPages(...routes: string[]) {
  const pages = routes.map((route) => ({ route, $vm: {} }))
  vi.stubGlobal('getCurrentPages', () => pages)
}

/** The steps of a sign-in in the order in which they happen: connected sockets and written storage keys. */
const steps: string[] = []

beforeEach(() => {
  steps.length = 0
  mockOpenPages('opener', 'login')
  vi.mocked(connectSocket).mockImplementation((token) => void steps.push(`socket ${token}`))
  const { setStorageSync } = uni
  Object.assign(uni, {
    setStorageSync: (key: string, value: unknown) => (steps.push(key), setStorageSync(key, value)),
    navigateTo: vi.fn(),
    navigateBack: vi.fn(),
  })
})

const mockReply = (data: unknown) =>
  vi.mocked(uni.request).mockImplementation(({ success }) => {
    success?.({ statusCode: 200, data } as never)
    return undefined as never
  })

it('connects the socket with the new token before storing the session', async () => {
  mockReply({ errno: 0, data: { token: 'fresh', userInfo: { userId: 7 } } })
  await signInByPassword('13800000001', 'Velmora2026')
  expect(vi.mocked(uni.request).mock.lastCall![0]).toMatchObject({
    url: apiTable.AuthLoginByAccount,
    data: { mobile: '13800000001', password: 'e6055a8ce59379b9cda02604c33f8a37fadd2e7d' },
  })
  expect(steps).toEqual(['socket fresh', 'userInfo', 'token'])
  expect(session.isSignedIn).toBe(true)
})

it('ends the old session and stores nothing if the sign-in is rejected', async () => {
  session.start({ token: 'old', userInfo: { userId: 7 } })
  steps.length = 0
  mockReply({ errno: 700, errmsg: '手机号或密码不正确' })
  expect((await signInByPassword('13800000001', 'x')).errmsg).toBe('手机号或密码不正确')
  expect(steps).toEqual([])
  expect(session.isSignedIn).toBe(false)
})

it('does not sign the user in if the reply arrives after they have left the page', async () => {
  const pendingSignIn = signInByPassword('13800000001', 'Velmora2026')
  mockOpenPages('opener')
  vi.mocked(uni.request).mock.lastCall![0].success?.({
    statusCode: 200,
    data: { errno: 0, data: { token: 'fresh', userInfo: { userId: 7 } } },
  } as never)
  await pendingSignIn
  expect(steps).toEqual([])
  expect(session.isSignedIn).toBe(false)
})

const passwordResetPages = ['opener', 'login', 'account', 'reset', 'resetTwo']

it.each([
  ['after a sign-in, returns to the page that was open before it', ['opener', 'login', 'account'], 'main', 2],
  [
    'after a password reset and a sign-in, returns to the page that was open before them',
    [...passwordResetPages, 'pages/auth/resetSuccess/resetSuccess', 'login', 'account'],
    'main',
    7,
  ],
  [
    'after a sign-in in the digital mall, returns to the password reset that was open in the main mall',
    [...passwordResetPages, 'pages/auth/resetSuccess/resetSuccess', 'login', 'account'],
    'digital',
    2,
  ],
  [
    'after a password reset and a sign-in in the digital mall, returns to the page that was open before them',
    [...passwordResetPages, 'zefDANFT/pages/auth/resetSuccess/resetSuccess', 'login', 'account'],
    'digital',
    7,
  ],
  ['returns to the first page if only one sign-in page is open', ['opener', 'account'], 'main', 2],
] as const)('%s', (_, routes, mall, delta) => {
  mockOpenPages(...routes)
  returnFromSignInPages(mall)
  expect(uni.navigateBack).toHaveBeenCalledWith({ delta })
})

it('opens the sign-in page for guests, but not for signed-in users', () => {
  session.start({ token: 'fresh', userInfo: { userId: 7 } })
  expect(requireSignIn()).toBe(false)
  expect(uni.navigateTo).not.toHaveBeenCalled()

  session.forgetUser()
  expect(requireSignIn('digital')).toBe(true)
  expect(uni.navigateTo).toHaveBeenLastCalledWith(
    expect.objectContaining({ url: '/zefDANFT/pages/auth/login/login' }),
  )
})
