import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { EVENT, TYPES, type ChatMessage } from '@/platform/chatTypes'
import { sandboxChat } from '@/platform/sandboxChat'
import { settings } from '@/settings'
import { acceptChat, dropChats } from './chat'
import { digest } from './users'

const server = createServer().on('upgrade', acceptChat)
beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, resolve))
  settings.serverUrl = `localhost:${(server.address() as AddressInfo).port}`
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

const GROUP = 'live-local'

/** A phone with the chat of one user. */
async function phone(id: number) {
  const heard: [string, unknown][] = []
  const chat = sandboxChat((name, { data }) => heard.push([name, data]))
  const signIn = async () => {
    await chat.login({ userID: String(id), userSig: digest(`chat ${id}`) })
    await chat.joinGroup({ groupID: GROUP, type: TYPES.GRP_AVCHATROOM })
  }
  await signIn()
  return {
    chat,
    heard,
    signIn,
    say: (text: string) =>
      chat.sendMessage({
        to: GROUP,
        conversationType: TYPES.CONV_GROUP,
        type: TYPES.MSG_TEXT,
        payload: { text },
      }),
    texts: () =>
      heard
        .filter(([name]) => name === EVENT.MESSAGE_RECEIVED)
        .flatMap(([, messages]) =>
          (messages as ChatMessage[]).map(({ nick, payload }) => `${nick}: ${payload.text}`),
        ),
  }
}

test('two phones talk in a room, and hear each other once', async () => {
  const [lin, song] = [await phone(1), await phone(2)]
  await lin.say('这件瓷瓶真好')
  await song.say('釉色很润')
  await vi.waitFor(() => expect(lin.texts()).toEqual(['青瓦居: 釉色很润']))
  expect(song.texts()).toEqual(['听松客: 这件瓷瓶真好'])
  await vi.waitFor(() => expect(lin.heard).toContainEqual([EVENT.SDK_READY, undefined]))

  await phone(1)
  await vi.waitFor(() =>
    expect(lin.heard).toContainEqual([EVENT.KICKED_OUT, { type: TYPES.KICKED_OUT_MULT_ACCOUNT }]),
  )
  await expect(lin.say('还在吗')).rejects.toThrow('not logged in')
})

test('a lost connection is told, and the next sign-in makes another', async () => {
  const [lin, song] = [await phone(1), await phone(2)]
  dropChats()
  await vi.waitFor(() => expect(lin.heard).toContainEqual([EVENT.SDK_NOT_READY, undefined]))
  await vi.waitFor(() => expect(song.heard).toContainEqual([EVENT.SDK_NOT_READY, undefined]))
  await Promise.all([lin.signIn(), song.signIn()])
  await song.say('又见面了')
  await vi.waitFor(() => expect(lin.texts()).toEqual(['青瓦居: 又见面了']))
})

test('a stranger with a made-up signature stays outside', async () => {
  const chat = sandboxChat(() => undefined)
  await expect(chat.login({ userID: '1', userSig: 'guess' })).rejects.toThrow('userSig')
})
