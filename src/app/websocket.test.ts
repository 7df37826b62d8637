import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { globalData } from './globalData'
import { connectSocket, onAppHide } from './lifecycle'
import { socketHub } from '@/utils/socketHub'

type SocketEventName = 'onOpen' | 'onMessage' | 'onClose' | 'onError'

/** Mock of the phone's socket. The test opens and closes it in place of the network. */
class MockSocket {
  sentMessages: { type: number; data: unknown }[] = []
  state: 'connecting' | 'open' | 'closed' = 'connecting'
  private listeners: Partial<Record<SocketEventName, (value: unknown) => void>> = {}

  constructor(readonly url: string) {
    for (const event of ['onOpen', 'onMessage', 'onClose', 'onError'] as const) {
      this[event] = (listener) => void (this.listeners[event] = listener)
    }
  }
  declare onOpen: (listener: (value: unknown) => void) => void
  declare onMessage: (listener: (value: unknown) => void) => void
  declare onClose: (listener: (value: unknown) => void) => void
  declare onError: (listener: (value: unknown) => void) => void

  send({
    data,
    success,
    fail,
  }: {
    data: string
    success(result: unknown): void
    fail(reason: unknown): void
  }) {
    if (this.state !== 'open') return fail({})
    this.sentMessages.push(JSON.parse(data))
    success({})
  }
  close() {
    if (this.state === 'closed') return
    this.state = 'closed'
    // phones report the closing with a delay
    setTimeout(() => this.listeners.onClose?.({ code: 1000 }), 50)
  }
  open() {
    if (this.state !== 'connecting') return
    this.state = 'open'
    this.listeners.onOpen?.({})
  }
  drop() {
    this.state = 'closed'
    this.listeners.onError?.({})
    this.listeners.onClose?.({ code: 1006 })
  }
  receive(message: unknown) {
    this.listeners.onMessage?.({ data: JSON.stringify(message) })
  }
}

let sockets: MockSocket[]
let networkType: string
let networkListeners: Set<(status: { isConnected: boolean }) => void>

const findActiveSockets = () => sockets.filter(({ state }) => state !== 'closed')
const openLatestSocket = () => sockets.at(-1)!.open()

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  sockets = []
  networkType = 'wifi'
  networkListeners = new Set()
  Object.assign(uni, {
    getNetworkType: ({ complete }: { complete(result: unknown): void }) =>
      setTimeout(() => complete({ networkType: networkType }), 5),
    onNetworkStatusChange: (listener: never) => networkListeners.add(listener),
    offNetworkStatusChange: (listener: never) => networkListeners.delete(listener),
    connectSocket({ url, success }: { url: string; success(result: unknown): void }) {
      const socket = new MockSocket(url)
      sockets.push(socket)
      success({})
      return socket
    },
  })
})

afterEach(() => {
  onAppHide()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('delivers each message only once after 100 reconnections', () => {
  const messagesByListener: unknown[][] = [[], []]
  const stopFunctions = messagesByListener.map((messages) =>
    socketHub.listen(({ data }) => messages.push(data)),
  )
  const leaveRoom = socketHub.joinRoom(7)
  connectSocket('token')
  for (let i = 0; i < 100; i++) {
    vi.advanceTimersByTime(350_005)
    openLatestSocket()
    sockets.at(-1)!.receive({ type: 1, data: i })
    sockets.at(-1)!.drop()
  }
  vi.advanceTimersByTime(350_005)
  openLatestSocket()

  expect(findActiveSockets()).toHaveLength(1)
  expect(messagesByListener).toEqual([
    Array.from({ length: 100 }, (_, i) => i),
    Array.from({ length: 100 }, (_, i) => i),
  ])
  const { sentMessages } = findActiveSockets()[0]
  expect(sentMessages).toEqual([{ type: 5, data: 7 }])
  vi.advanceTimersByTime(60_000)
  expect(sentMessages.filter(({ type }) => type === 3)).toHaveLength(2)
  leaveRoom()
  expect(sentMessages.at(-1)).toEqual({ type: 6, data: 7 })
  stopFunctions.forEach((stop) => stop())
})

test('never opens a second connection, whatever the order of sign-ins, app switches and disconnects', () => {
  const actions = [
    () => connectSocket('token'),
    () => onAppHide(),
    () => vi.advanceTimersByTime(5),
    () => openLatestSocket(),
    () => vi.advanceTimersByTime(3100),
    () => sockets.at(-1)?.drop(),
  ]
  let seed = 1
  for (let i = 0; i < 2000; i++) {
    seed = (seed * 48271) % 2147483647
    if (sockets.length || seed % 6 < 3) actions[seed % 6]()
    expect(findActiveSockets().length).toBeLessThanOrEqual(1)
  }
  onAppHide()
  vi.advanceTimersByTime(1_000_000)
  expect(findActiveSockets()).toHaveLength(0)
  connectSocket('last')
  vi.advanceTimersByTime(10)
  openLatestSocket()
  expect(findActiveSockets().map(({ url }) => url.split('/').at(-1))).toEqual(['last'])

  const receivedMessages: unknown[] = []
  const stopListening = socketHub.listen(({ data }) => receivedMessages.push(data))
  sockets.forEach((socket, index) => socket.receive({ type: 1, data: index }))
  stopListening()
  expect(receivedMessages).toEqual([sockets.length - 1])
  const countHeartbeats = () =>
    sockets.flatMap(({ sentMessages }) => sentMessages).filter(({ type }) => type === 3).length
  const heartbeatsBefore = countHeartbeats()
  vi.advanceTimersByTime(60_000)
  expect(countHeartbeats() - heartbeatsBefore).toBe(2)
})

test('waits longer between reconnection attempts if the connection keeps failing', () => {
  connectSocket('token')
  vi.advanceTimersByTime(10)
  const delays: number[] = []
  for (let i = 0; i < 52; i++) {
    const socketCountBefore = sockets.length
    sockets.at(-1)!.drop()
    let delay = 0
    while (sockets.length === socketCountBefore) {
      vi.advanceTimersByTime(1000)
      delay += 1000
    }
    delays.push(Math.floor(delay / 1000) * 1000 - 1000)
  }
  expect([delays[0], delays[29], delays[30], delays[49], delays[50]]).toEqual([
    3000, 3000, 10000, 10000, 350000,
  ])
})

test('connects the WebSocket as soon as the phone is online again', () => {
  networkType = 'none'
  connectSocket('token')
  vi.advanceTimersByTime(60_000)
  expect(sockets).toHaveLength(0)
  expect(uni.showModal).toHaveBeenCalledTimes(1)
  networkType = '4g'
  networkListeners.forEach((listener) => listener({ isConnected: true }))
  vi.advanceTimersByTime(10)
  openLatestSocket()
  expect(socketHub.isConnected.value).toBe(true)

  networkListeners.forEach((listener) => listener({ isConnected: false }))
  expect(socketHub.isConnected.value).toBe(false)
  networkListeners.forEach((listener) => listener({ isConnected: true }))
  vi.advanceTimersByTime(10)
  expect(findActiveSockets()).toHaveLength(1)
  expect(globalData.socketClient?.isClosed).toBe(false)
})
