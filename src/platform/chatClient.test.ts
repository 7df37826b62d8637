import { expect, test, vi } from 'vitest'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import { chatClient } from './chatClient'

/** Like the real SDK: a login takes a while, and the SDK accepts other calls only a moment later. */
const cloudClient = vi.hoisted(() => {
  let loggedInUser = ''
  let isLoggingIn = false
  let isReady = false
  let onReady = () => {}
  return {
    setLogLevel: () => undefined,
    on: (name: string, handler: () => void) => name === 'sdkStateReady' && (onReady = handler),
    getLoginUser: () => loggedInUser,
    async login({ userID }: { userID: string }) {
      if (loggedInUser) return { data: { repeatLogin: true } }
      if (isLoggingIn) throw new Error('another login is in progress')
      isLoggingIn = true
      await new Promise((resolve) => setTimeout(resolve, 5))
      isLoggingIn = false
      loggedInUser = userID
      setTimeout(() => {
        isReady = loggedInUser === userID
        onReady()
      }, 1)
      return { data: {} }
    },
    async logout() {
      loggedInUser = ''
      isReady = false
    },
    async updateMyProfile() {
      if (!isReady) throw new Error('not ready')
    },
  }
})
vi.mock('@/settings', () => ({ settings: { chat: { appId: 1 } } }))
vi.mock('./host', () => ({ isBrowser: false }))
vi.mock('./cloudSdk.cjs', () => ({ loadCloudSdk: () => ({ create: () => cloudClient }) }))

test('signs the previous user out of the chat if another user signs in', async () => {
  for (const userID of ['1', '2']) {
    await chatClient.login({ userID, userSig: '' })
    expect(cloudClient.getLoginUser()).toBe(userID)
  }
})

test('lets two pages log in the same user at the same time, and then set the name', async () => {
  const signInWithName = async () => {
    await chatClient.login({ userID: '3', userSig: '' })
    await chatClient.updateMyProfile({ nick: '山中听松客', avatar: '' })
  }
  await Promise.all([signInWithName(), signInWithName()])
})

test('a login without a reply does not block the next user', async () => {
  vi.useFakeTimers()
  vi.spyOn(cloudClient, 'login').mockReturnValueOnce(new Promise(() => undefined))
  const unansweredLogin = chatClient.login({ userID: '4', userSig: '' }).catch(() => undefined)
  const nextLogin = chatClient.login({ userID: '5', userSig: '' })
  await vi.advanceTimersByTimeAsync(RESPONSE_TIMEOUT_MS + 1000)
  await Promise.all([unansweredLogin, nextLogin])
})
