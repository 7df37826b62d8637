import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import {
  EVENT,
  TYPES,
  type ChatCalls,
  type ChatEvent,
  type ChatMessage,
  type MessagePayload,
} from '@/platform/chatTypes'
import { defineControls, defineEndpoints, requireUser } from './endpoints'
import { getOrigin } from './http'
import { parseJsonObject } from './sockets'
import { sha1 } from './users'
import { now } from './state'

interface Connection {
  socket: WebSocket
  /** Base URL under which the client has reached the sandbox, such as "http://localhost:8080". */
  origin: string
  userID: string
  groupIds: Set<string>
}

const webSocketServer = new WebSocketServer({ noServer: true })
const connections = new Set<Connection>()

const createUserSignature = (userID: string) => sha1(`chat ${userID}`)

const sendEvent = ({ socket }: Connection, event: ChatEvent, data?: unknown) =>
  socket.send(JSON.stringify({ event, data }))

function signOutOfChat(userID: string, reason: string, remainingConnection?: Connection) {
  for (const connection of connections) {
    if (connection === remainingConnection || connection.userID !== userID) continue
    sendEvent(connection, EVENT.KICKED_OUT, { type: reason })
    connection.userID = ''
    connection.groupIds.clear()
  }
}

/** The names and avatars that the app has set, by user. The chat service knows nothing else about its users. */
const profiles = new Map<string, Pick<ChatMessage, 'nick' | 'avatar'>>()

const createMessage = (message: Omit<ChatMessage, 'random' | 'time'>): ChatMessage => ({
  ...message,
  random: Math.floor(Math.random() * 2 ** 31),
  time: Math.floor(now() / 1000),
})

const findParticipants = () => [...connections].filter(({ groupIds }) => groupIds.size > 0)

export const hasParticipants = () => findParticipants().length > 0

/** Sends a message from a simulated viewer to all participants. `avatar` is a path on the sandbox. */
export function broadcast(
  { nick, avatar }: Pick<ChatMessage, 'nick' | 'avatar'>,
  type: string,
  payload: MessagePayload,
) {
  const message = createMessage({ type, payload, nick, avatar })
  for (const connection of findParticipants())
    sendEvent(connection, EVENT.MESSAGE_RECEIVED, [{ ...message, avatar: connection.origin + avatar }])
}

const createHandlers = (connection: Connection): ChatCalls => ({
  login({ userID, userSig }) {
    if (userSig !== createUserSignature(userID)) throw new Error('userSig is not valid')
    const isRepeatedLogin = connection.userID === userID
    if (!isRepeatedLogin) {
      signOutOfChat(userID, TYPES.KICKED_OUT_MULT_ACCOUNT, connection)
      connection.userID = userID
      connection.groupIds.clear()
      setTimeout(() => sendEvent(connection, EVENT.SDK_READY), 50)
    }
    return { code: 0, data: { repeatLogin: isRepeatedLogin } }
  },
  updateMyProfile({ nick, avatar }) {
    profiles.set(connection.userID, { nick, avatar })
    return { code: 0 }
  },
  joinGroup({ groupID }) {
    const wasMember = connection.groupIds.has(groupID)
    connection.groupIds.add(groupID)
    return {
      code: 0,
      data: { status: wasMember ? TYPES.JOIN_STATUS_ALREADY_IN_GROUP : TYPES.JOIN_STATUS_SUCCESS },
    }
  },
  sendMessage({ to, type, payload }) {
    if (!connection.groupIds.has(to)) throw new Error('not in the group')
    const message = createMessage({ type, payload, nick: '', avatar: '', ...profiles.get(connection.userID) })
    for (const otherConnection of connections)
      if (otherConnection !== connection && otherConnection.groupIds.has(to))
        sendEvent(otherConnection, EVENT.MESSAGE_RECEIVED, [message])
    return { code: 0, data: { message } }
  },
})

export function acceptChat(request: IncomingMessage, stream: Duplex, head: Buffer) {
  webSocketServer.handleUpgrade(request, stream, head, (socket) => {
    const origin = getOrigin(request)
    const connection: Connection = { socket, origin, userID: '', groupIds: new Set() }
    const handlers = createHandlers(connection)
    connections.add(connection)
    socket.on('close', () => connections.delete(connection))
    socket.on('error', () => connections.delete(connection))
    socket.on('message', (text) => {
      const { id, name, input } = parseJsonObject<{ id: number; name: keyof ChatCalls; input: never }>(text)
      try {
        if (name !== 'login' && !connection.userID) throw new Error('not logged in')
        socket.send(JSON.stringify({ id, result: handlers[name](input) }))
      } catch (error) {
        socket.send(JSON.stringify({ id, error: (error as Error).message }))
      }
    })
  })
}

export const dropChats = () => connections.forEach(({ socket }) => socket.terminate())

defineEndpoints({
  'im/getIMUserSig': requireUser(({ user }) => createUserSignature(String(user.id))),
})

defineControls({
  dropChatConnections: () => dropChats(),
  listChatParticipants: () => findParticipants().map(({ userID }) => userID),
  /** Signs a user out of the chat. `type` is the reason that the app receives, one of `TYPES.KICKED_OUT_…`. */
  kickFromChat: ({ userId, type }) =>
    signOutOfChat(String(userId), String(type ?? TYPES.KICKED_OUT_REST_API)),
})
