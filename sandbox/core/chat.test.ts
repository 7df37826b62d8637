import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { EVENT, TYPES, type ChatMessage } from '@/platform/chatTypes'
import { createSandboxChat } from '@/platform/sandboxChat'
import { settings } from '@/settings'
import { acceptChat, dropChats } from './chat'
import { sha1 } from './users'

const server = createServer().on('upgrade', acceptChat)
beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, resolve))
  settings.serverHost = `localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  dropChats()
  server.close()
})

beforeEach(() => {
  Object.assign(uni, {
    connectSocket({ url }: { url: string }) {
      const socket = new WebSocket(url)
      return {
        onOpen: (listener: () => void) => socket.on('open', listener),
        onMessage: (listener: (event: { data: string }) => void) =>
          socket.on('message', (data) => listener({ data: String(data) })),
        onClose: (listener: () => void) => socket.on('close', listener),
        onError: (listener: () => void) => socket.on('error', listener),
        send: ({ data }: { data: string }) => socket.send(data),
      }
    },
  })
})

const GROUP_ID = 'live-local'

/** Signs a user in to the chat on a new phone and joins the group. */
async function signInOnPhone(userId: number) {
  const events: [string, unknown][] = []
  const chat = createSandboxChat((name, { data }) => events.push([name, data]))
  const signIn = async () => {
    await chat.login({ userID: String(userId), userSig: sha1(`chat ${userId}`) })
    await chat.updateMyProfile({ nick: `藏友${userId}`, avatar: '' })
    await chat.joinGroup({ groupID: GROUP_ID, type: TYPES.GRP_AVCHATROOM })
  }
  await signIn()
  return {
    chat,
    events,
    signIn,
    sendText: (text: string) =>
      chat.sendMessage({
        to: GROUP_ID,
        conversationType: TYPES.CONV_GROUP,
        type: TYPES.MSG_TEXT,
        payload: { text },
      }),
    getReceivedTexts: () =>
      events
        .filter(([name]) => name === EVENT.MESSAGE_RECEIVED)
        .flatMap(([, messages]) =>
          (messages as ChatMessage[]).map(({ nick, payload }) => `${nick}: ${payload.text}`),
        ),
  }
}

test('delivers a chat message only once, and not to its sender', async () => {
  const [firstPhone, secondPhone] = [await signInOnPhone(1), await signInOnPhone(2)]
  await firstPhone.sendText('这件瓷瓶真好')
  await secondPhone.sendText('釉色很润')
  await vi.waitFor(() => expect(firstPhone.getReceivedTexts()).toEqual(['藏友2: 釉色很润']))
  expect(secondPhone.getReceivedTexts()).toEqual(['藏友1: 这件瓷瓶真好'])
})

test('signs a phone out of the chat when the user signs in on another phone', async () => {
  const phone = await signInOnPhone(1)
  await vi.waitFor(() => expect(phone.events).toContainEqual([EVENT.SDK_READY, undefined]))

  await signInOnPhone(1)
  await vi.waitFor(() =>
    expect(phone.events).toContainEqual([EVENT.KICKED_OUT, { type: TYPES.KICKED_OUT_MULT_ACCOUNT }]),
  )
  await expect(phone.sendText('还在吗')).rejects.toThrow('not logged in')
})

test('after a lost connection, delivers new chat messages as soon as the users have signed in again', async () => {
  const [firstPhone, secondPhone] = [await signInOnPhone(1), await signInOnPhone(2)]
  dropChats()
  await vi.waitFor(() => expect(firstPhone.events).toContainEqual([EVENT.SDK_NOT_READY, undefined]))
  await vi.waitFor(() => expect(secondPhone.events).toContainEqual([EVENT.SDK_NOT_READY, undefined]))
  await Promise.all([firstPhone.signIn(), secondPhone.signIn()])
  await secondPhone.sendText('又见面了')
  await vi.waitFor(() => expect(firstPhone.getReceivedTexts()).toEqual(['藏友2: 又见面了']))
})

test('rejects a chat sign-in with an invalid signature', async () => {
  const chat = createSandboxChat(() => undefined)
  await expect(chat.login({ userID: '1', userSig: 'guess' })).rejects.toThrow('userSig')
})
