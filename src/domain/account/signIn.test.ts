import { beforeEach, expect, it, vi } from 'vitest'
import { connectSocket } from '@/app/lifecycle'
import { apiTable } from '@/utils/apiTable'
import { session } from '@/utils/session'
import { requireSignIn } from './requireSignIn'
import { leaveSignIn, signInByPassword } from './signIn'

vi.mock('@/app/lifecycle', () => ({ connectSocket: vi.fn() }))

function stack(...routes: string[]) {
  const pages = routes.map((route) => ({ route, $vm: {} }))
  vi.stubGlobal('getCurrentPages', () => pages)
}

const steps: string[] = []

beforeEach(() => {
  steps.length = 0
  stack('opener', 'login')
  vi.mocked(connectSocket).mockImplementation((token) => void steps.push(`socket ${token}`))
  const { setStorageSync } = uni
  Object.assign(uni, {
    setStorageSync: (key: string, value: unknown) => (steps.push(key), setStorageSync(key, value)),
    navigateTo: vi.fn(),
    navigateBack: vi.fn(),
  })
})

const answer = (data: unknown) =>
  vi.mocked(uni.request).mockImplementation(({ success }) => {
    success?.({ statusCode: 200, data } as never)
    return undefined as never
  })

it('connects with the new token, stores who signed in, in this order', async () => {
  answer({ errno: 0, data: { token: 'fresh', userInfo: { userId: 7 } } })
  await signInByPassword('13800000001', 'Velmora2026')
  expect(vi.mocked(uni.request).mock.lastCall![0]).toMatchObject({
    url: apiTable.AuthLoginByAccount,
    data: { mobile: '13800000001', password: 'e6055a8ce59379b9cda02604c33f8a37fadd2e7d' },
  })
  expect(steps).toEqual(['socket fresh', 'userInfo', 'token'])
  expect(session.hasLogin).toBe(true)
})

it('a refused sign-in signs out and stores nothing', async () => {
  session.begin({ token: 'old', userInfo: { userId: 7 } })
  steps.length = 0
  answer({ errno: 700, errmsg: '手机号或密码不正确' })
  expect((await signInByPassword('13800000001', 'x')).errmsg).toBe('手机号或密码不正确')
  expect(steps).toEqual([])
  expect(session.hasLogin).toBe(false)
})

it('an answer after the user has gone back signs nobody in', async () => {
  const signIn = signInByPassword('13800000001', 'Velmora2026')
  stack('opener')
  vi.mocked(uni.request).mock.lastCall![0].success?.({
    statusCode: 200,
    data: { errno: 0, data: { token: 'fresh', userInfo: { userId: 7 } } },
  } as never)
  await signIn
  expect(steps).toEqual([])
  expect(session.hasLogin).toBe(false)
})

const start = ['opener', 'login', 'account', 'reset', 'resetTwo']

it.each([
  [['opener', 'login', 'account'], 'main', 2],
  [[...start, 'pages/auth/resetSuccess/resetSuccess', 'login', 'account'], 'main', 7],
  [[...start, 'pages/auth/resetSuccess/resetSuccess', 'login', 'account'], 'digital', 2],
  [[...start, 'zefDANFT/pages/auth/resetSuccess/resetSuccess', 'login', 'account'], 'digital', 7],
  [['opener', 'account'], 'main', 2],
] as const)('%j leads back in the %s section by %i', (routes, family, delta) => {
  stack(...routes)
  leaveSignIn(family)
  expect(uni.navigateBack).toHaveBeenCalledWith({ delta })
})

it('lets a signed-in user pass and sends others to the sign-in page of the section', () => {
  session.begin({ token: 'fresh', userInfo: { userId: 7 } })
  expect(requireSignIn()).toBe(false)
  expect(uni.navigateTo).not.toHaveBeenCalled()

  session.forgetUser()
  expect(requireSignIn('digital')).toBe(true)
  expect(uni.navigateTo).toHaveBeenLastCalledWith(
    expect.objectContaining({ url: '/zefDANFT/pages/auth/login/login' }),
  )
})
