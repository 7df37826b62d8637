import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { SocketMessageType, type SocketMessage, type SocketMessageDataByType } from '@/utils/socketMessages'
import { keepDeclaredMessageFields } from './declaredFields'
import { toAlternativeMessage } from './alternativeFormat'
import { userOf } from './users'

interface Guest {
  socket: WebSocket
  userId?: number
  rooms: Set<string>
}

type FrameHandler<Data = unknown> = (
  data: Data,
  guest: { userId?: number; send: (frame: SocketMessage) => void },
) => void

const server = new WebSocketServer({ noServer: true })
const guests = new Set<Guest>()
const handlers = new Map<number, FrameHandler>()

/** What a client says; an empty record where that cannot be read. */
export function recordIn<Said extends object>(text: unknown): Said {
  try {
    return (JSON.parse(String(text)) ?? {}) as Said
  } catch {
    return {} as Said
  }
}

/** Answers frames of one type; entering and leaving a room is done here already. */
export const onMessage = <Type extends keyof SocketMessageDataByType>(
  type: Type,
  handler: FrameHandler<SocketMessageDataByType[Type]>,
) => handlers.set(type, handler as FrameHandler)

function textOf(frame: SocketMessage) {
  const told = keepDeclaredMessageFields(frame)
  return JSON.stringify(process.env.REPLIES === 'other' ? toAlternativeMessage(told) : told)
}

const sendTo = (chosen: (guest: Guest) => boolean, frame: SocketMessage) => {
  const text = textOf(frame)
  for (const guest of guests) if (chosen(guest)) guest.socket.send(text)
}

export const sendToRoom = (lotId: string | number, frame: SocketMessage) =>
  sendTo((guest) => guest.rooms.has(String(lotId)), frame)

export const sendToUser = (userId: number, frame: SocketMessage) =>
  sendTo((guest) => guest.userId === userId, frame)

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
      const { type, data } = recordIn<SocketMessage>(text)
      // nobody has promised an answer to who is inside
      if (type === SocketMessageType.enter && guest.rooms.has(String(data))) return
      if (type === SocketMessageType.enter) guest.rooms.add(String(data))
      if (type === SocketMessageType.leave) guest.rooms.delete(String(data))
      handlers.get(type)?.(data, {
        userId: guest.userId,
        send: (frame) => socket.send(textOf(frame)),
      })
    })
  })
}
