import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import { SocketMessageType, type SocketMessage, type SocketMessageDataByType } from '@/utils/socketMessages'
import { keepDeclaredMessageFields } from './declaredFields'
import { toAlternativeMessage } from './alternativeFormat'
import { findUserByToken } from './users'

interface Connection {
  socket: WebSocket
  userId?: number
  /** The client receives the bids on these lots. */
  lotIds: Set<string>
}

type MessageHandler<Data = unknown> = (
  data: Data,
  connection: { userId?: number; send: (message: SocketMessage) => void },
) => void

const webSocketServer = new WebSocketServer({ noServer: true })
const openConnections = new Set<Connection>()
const handlers = new Map<number, MessageHandler>()

/** Returns an empty object if the text is not valid JSON. */
export function parseJsonObject<Result extends object>(text: unknown): Result {
  try {
    return (JSON.parse(String(text)) ?? {}) as Result
  } catch {
    return {} as Result
  }
}

/**
 * Registers the handler for a message type. When a client enters the room of a lot, the handler runs after the client
 * was added, so messages that the handler sends to the room also reach this client.
 */
export const onMessage = <Type extends keyof SocketMessageDataByType>(
  type: Type,
  handler: MessageHandler<SocketMessageDataByType[Type]>,
) => handlers.set(type, handler as MessageHandler)

function serialize(message: SocketMessage) {
  const declaredMessage = keepDeclaredMessageFields(message)
  const usesAlternativeFormat = process.env.REPLY_FORMAT === 'alternative'
  return JSON.stringify(usesAlternativeFormat ? toAlternativeMessage(declaredMessage) : declaredMessage)
}

const sendTo = (isRecipient: (connection: Connection) => boolean, message: SocketMessage) => {
  const text = serialize(message)
  for (const connection of openConnections) if (isRecipient(connection)) connection.socket.send(text)
}

export const sendToRoom = (lotId: string | number, message: SocketMessage) =>
  sendTo((connection) => connection.lotIds.has(String(lotId)), message)

export const sendToUser = (userId: number, message: SocketMessage) =>
  sendTo((connection) => connection.userId === userId, message)

export const dropSockets = () => openConnections.forEach(({ socket }) => socket.terminate())

export const listConnections = () =>
  [...openConnections].map(({ userId, lotIds }) => ({ userId, rooms: [...lotIds] }))

export function acceptSocket(request: IncomingMessage, stream: Duplex, head: Buffer, token: string) {
  webSocketServer.handleUpgrade(request, stream, head, (socket) => {
    const connection: Connection = { socket, userId: findUserByToken(token)?.id, lotIds: new Set() }
    openConnections.add(connection)
    socket.on('close', () => openConnections.delete(connection))
    socket.on('error', () => openConnections.delete(connection))
    socket.on('message', (text) => {
      const { type, data } = parseJsonObject<SocketMessage>(text)
      // like the real server, don't reply if the client is in the room already
      if (type === SocketMessageType.enter && connection.lotIds.has(String(data))) return
      if (type === SocketMessageType.enter) connection.lotIds.add(String(data))
      if (type === SocketMessageType.leave) connection.lotIds.delete(String(data))
      handlers.get(type)?.(data, {
        userId: connection.userId,
        send: (message) => socket.send(serialize(message)),
      })
    })
  })
}
