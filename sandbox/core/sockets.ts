import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { FrameType, type Frame, type FramesByType } from '@/utils/frames'
import { namedFrame } from './named'
import { otherFrame } from './otherForm'
import { userOf } from './users'

interface Guest {
  socket: WebSocket
  userId?: number
  rooms: Set<string>
}

type FrameHandler<Data = unknown> = (
  data: Data,
  guest: { userId?: number; send: (frame: Frame) => void },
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
export const onFrame = <Type extends keyof FramesByType>(
  type: Type,
  handler: FrameHandler<FramesByType[Type]>,
) => handlers.set(type, handler as FrameHandler)

function textOf(frame: Frame) {
  const told = namedFrame(frame)
  return JSON.stringify(process.env.REPLIES === 'other' ? otherFrame(told) : told)
}

const sendTo = (chosen: (guest: Guest) => boolean, frame: Frame) => {
  const text = textOf(frame)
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
      // nobody has promised an answer to who is inside
      if (type === FrameType.enter && guest.rooms.has(String(data))) return
      if (type === FrameType.enter) guest.rooms.add(String(data))
      if (type === FrameType.leave) guest.rooms.delete(String(data))
      handlers.get(type)?.(data, {
        userId: guest.userId,
        send: (frame) => socket.send(textOf(frame)),
      })
    })
  })
}
