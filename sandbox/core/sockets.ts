import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { userOf } from './users'

interface Guest {
  socket: WebSocket
  userId?: number
  rooms: Set<string>
}

interface Frame {
  type: number
  data: unknown
}

type FrameHandler = (data: unknown, guest: { userId?: number; send: (frame: Frame) => void }) => void

const server = new WebSocketServer({ noServer: true })
const guests = new Set<Guest>()
const handlers = new Map<number, FrameHandler>()

const ENTER = 5
const LEAVE = 6

/** What a client says; an empty record where that cannot be read. */
export function recordIn<Said extends object>(text: unknown): Said {
  try {
    return (JSON.parse(String(text)) ?? {}) as Said
  } catch {
    return {} as Said
  }
}

/** Answers frames of one type; entering and leaving a room is done here already. */
export const onFrame = (type: number, handler: FrameHandler) => handlers.set(type, handler)

const sendTo = (chosen: (guest: Guest) => boolean, frame: Frame) => {
  const text = JSON.stringify(frame)
  for (const guest of guests) if (chosen(guest)) guest.socket.send(text)
}

export const toRoom = (lotId: string | number, frame: Frame) =>
  sendTo((guest) => guest.rooms.has(String(lotId)), frame)

export const toUser = (userId: number, frame: Frame) => sendTo((guest) => guest.userId === userId, frame)

export const dropSockets = () => guests.forEach(({ socket }) => socket.terminate())

/** For tests: who is connected, and where. */
export const connections = () => [...guests].map(({ userId, rooms }) => ({ userId, rooms: [...rooms] }))

export function acceptSocket(request: IncomingMessage, stream: Duplex, head: Buffer, token: string) {
  server.handleUpgrade(request, stream, head, (socket) => {
    const guest: Guest = { socket, userId: userOf(token)?.id, rooms: new Set() }
    guests.add(guest)
    socket.on('close', () => guests.delete(guest))
    socket.on('error', () => guests.delete(guest))
    socket.on('message', (text) => {
      const { type, data } = recordIn<Frame>(text)
      if (type === ENTER) guest.rooms.add(String(data))
      if (type === LEAVE) guest.rooms.delete(String(data))
      handlers.get(type)?.(data, {
        userId: guest.userId,
        send: (frame) => socket.send(JSON.stringify(frame)),
      })
    })
  })
}
