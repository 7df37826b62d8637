import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { globalData } from './globalData'
import { connectSocket, onAppHide } from './lifecycle'
import { socketHub } from '@/utils/socketHub'

type Event = 'onOpen' | 'onMessage' | 'onClose' | 'onError'

/** A connection as the phone gives it; the test plays the network. */
class Connection {
  sent: { type: number; data: unknown }[] = []
  state: 'connecting' | 'open' | 'closed' = 'connecting'
  private listeners: Partial<Record<Event, (value: unknown) => void>> = {}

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
    this.sent.push(JSON.parse(data))
    success({})
  }
  close() {
    if (this.state === 'closed') return
    this.state = 'closed'
    // phones report a close later than they do it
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
  push(frame: unknown) {
    this.listeners.onMessage?.({ data: JSON.stringify(frame) })
  }
}

let connections: Connection[]
let network: string
let networkListeners: Set<(status: { isConnected: boolean }) => void>

const alive = () => connections.filter(({ state }) => state !== 'closed')
const openNewest = () => connections.at(-1)!.open()

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  connections = []
  network = 'wifi'
  networkListeners = new Set()
  Object.assign(uni, {
    getNetworkType: ({ complete }: { complete(result: unknown): void }) =>
      setTimeout(() => complete({ networkType: network }), 5),
    onNetworkStatusChange: (listener: never) => networkListeners.add(listener),
    offNetworkStatusChange: (listener: never) => networkListeners.delete(listener),
    connectSocket({ url, success }: { url: string; success(result: unknown): void }) {
      const connection = new Connection(url)
      connections.push(connection)
      success({})
      return connection
    },
  })
})

afterEach(() => {
  onAppHide()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('hundred drops leave one connection, one heartbeat, and every listener served once', () => {
  const heard: unknown[][] = [[], []]
  const ends = heard.map((frames) => socketHub.listen(({ data }) => frames.push(data)))
  const leave = socketHub.enter(7)
  connectSocket('token')
  for (let i = 0; i < 100; i++) {
    vi.advanceTimersByTime(350_005)
    openNewest()
    connections.at(-1)!.push({ type: 1, data: i })
    connections.at(-1)!.drop()
  }
  vi.advanceTimersByTime(350_005)
  openNewest()

  expect(alive()).toHaveLength(1)
  expect(heard).toEqual([Array.from({ length: 100 }, (_, i) => i), Array.from({ length: 100 }, (_, i) => i)])
  const { sent } = alive()[0]
  expect(sent).toEqual([{ type: 5, data: 7 }])
  vi.advanceTimersByTime(60_000)
  expect(sent.filter(({ type }) => type === 3)).toHaveLength(2)
  leave()
  expect(sent.at(-1)).toEqual({ type: 6, data: 7 })
  ends.forEach((end) => end())
})

test('hides, shows and sign-ins in any order never leave a second connection behind', () => {
  const actions = [
    () => connectSocket('token'),
    () => onAppHide(),
    () => vi.advanceTimersByTime(5),
    () => openNewest(),
    () => vi.advanceTimersByTime(3100),
    () => connections.at(-1)?.drop(),
  ]
  let seed = 1
  for (let i = 0; i < 2000; i++) {
    seed = (seed * 48271) % 2147483647
    if (connections.length || seed % 6 < 3) actions[seed % 6]()
    expect(alive().length).toBeLessThanOrEqual(1)
  }
  onAppHide()
  vi.advanceTimersByTime(1_000_000)
  expect(alive()).toHaveLength(0)
  connectSocket('last')
  vi.advanceTimersByTime(10)
  openNewest()
  expect(alive().map(({ url }) => url.split('/').at(-1))).toEqual(['last'])

  const heard: unknown[] = []
  const end = socketHub.listen(({ data }) => heard.push(data))
  connections.forEach((connection, place) => connection.push({ type: 1, data: place }))
  end()
  expect(heard).toEqual([connections.length - 1])
  const beats = () => connections.flatMap(({ sent }) => sent).filter(({ type }) => type === 3).length
  const before = beats()
  vi.advanceTimersByTime(60_000)
  expect(beats() - before).toBe(2)
})

test('waits longer the more often the connection drops', () => {
  connectSocket('token')
  vi.advanceTimersByTime(10)
  const waits: number[] = []
  for (let i = 0; i < 52; i++) {
    const before = connections.length
    connections.at(-1)!.drop()
    let waited = 0
    while (connections.length === before) {
      vi.advanceTimersByTime(1000)
      waited += 1000
    }
    waits.push(Math.floor(waited / 1000) * 1000 - 1000)
  }
  expect([waits[0], waits[29], waits[30], waits[49], waits[50]]).toEqual([3000, 3000, 10000, 10000, 350000])
})

test('says once that there is no network, and comes back with it', () => {
  network = 'none'
  connectSocket('token')
  vi.advanceTimersByTime(60_000)
  expect(connections).toHaveLength(0)
  expect(uni.showModal).toHaveBeenCalledTimes(1)
  network = '4g'
  networkListeners.forEach((listener) => listener({ isConnected: true }))
  vi.advanceTimersByTime(10)
  openNewest()
  expect(socketHub.connected.value).toBe(true)

  networkListeners.forEach((listener) => listener({ isConnected: false }))
  expect(socketHub.connected.value).toBe(false)
  networkListeners.forEach((listener) => listener({ isConnected: true }))
  vi.advanceTimersByTime(10)
  expect(alive()).toHaveLength(1)
  expect(globalData.localSocket?._isClosed).toBe(false)
})
