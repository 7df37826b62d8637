import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import {
  EVENT,
  TYPES,
  type ChatCalls,
  type ChatEvent,
  type ChatMessage,
  type Payload,
} from '@/platform/chatTypes'
import { defineControls, defineEndpoints, requireUser } from './endpoints'
import { originOf } from './http'
import { recordIn } from './sockets'
import { avatarOf, digest, userById } from './users'
import { now } from './state'

interface Guest {
  socket: WebSocket
  origin: string
  userID: string
  groups: Set<string>
}

const server = new WebSocketServer({ noServer: true })
const guests = new Set<Guest>()

const signature = (userID: string) => digest(`chat ${userID}`)

const push = ({ socket }: Guest, event: ChatEvent, data?: unknown) =>
  socket.send(JSON.stringify({ event, data }))

function kick(userID: string, type: string, except?: Guest) {
  for (const guest of guests) {
    if (guest === except || guest.userID !== userID) continue
    push(guest, EVENT.KICKED_OUT, { type })
    guest.userID = ''
    guest.groups.clear()
  }
}

/** As the platform knows the speaker, whatever their phone says. */
function profileOf({ userID, origin }: Guest) {
  const user = userById(Number(userID))
  return { nick: user?.nickname ?? '', avatar: user ? avatarOf(user, origin) : '' }
}

const written = (message: Omit<ChatMessage, 'random' | 'time'>): ChatMessage => ({
  ...message,
  random: Math.floor(Math.random() * 2 ** 31),
  time: Math.floor(now() / 1000),
})

const joined = () => [...guests].filter(({ groups }) => groups.size > 0)

export const hasParticipants = () => joined().length > 0

/** A message to everybody in a group, from somebody who has no phone here; the avatar lies on the sandbox. */
export function broadcast(
  { nick, avatar }: Pick<ChatMessage, 'nick' | 'avatar'>,
  type: string,
  payload: Payload,
) {
  const message = written({ type, payload, nick, avatar })
  for (const guest of joined())
    push(guest, EVENT.MESSAGE_RECEIVED, [{ ...message, avatar: guest.origin + avatar }])
}

const calls = (guest: Guest): ChatCalls => ({
  login({ userID, userSig }) {
    if (userSig !== signature(userID)) throw new Error('userSig is not valid')
    const repeatLogin = guest.userID === userID
    if (!repeatLogin) {
      kick(userID, TYPES.KICKED_OUT_MULT_ACCOUNT, guest)
      guest.userID = userID
      guest.groups.clear()
      setTimeout(() => push(guest, EVENT.SDK_READY), 50)
    }
    return { code: 0, data: { repeatLogin } }
  },
  updateMyProfile: () => ({ code: 0 }),
  joinGroup({ groupID }) {
    const inside = guest.groups.has(groupID)
    guest.groups.add(groupID)
    return {
      code: 0,
      data: { status: inside ? TYPES.JOIN_STATUS_ALREADY_IN_GROUP : TYPES.JOIN_STATUS_SUCCESS },
    }
  },
  sendMessage({ to, type, payload }) {
    if (!guest.groups.has(to)) throw new Error('not in the group')
    const message = written({ type, payload, ...profileOf(guest) })
    for (const other of guests)
      if (other !== guest && other.groups.has(to)) push(other, EVENT.MESSAGE_RECEIVED, [message])
    return { code: 0, data: { message } }
  },
})

export function acceptChat(request: IncomingMessage, stream: Duplex, head: Buffer) {
  server.handleUpgrade(request, stream, head, (socket) => {
    const origin = originOf(request)
    const guest: Guest = { socket, origin, userID: '', groups: new Set() }
    const answers = calls(guest)
    guests.add(guest)
    socket.on('close', () => guests.delete(guest))
    socket.on('error', () => guests.delete(guest))
    socket.on('message', (text) => {
      const { id, name, input } = recordIn<{ id: number; name: keyof ChatCalls; input: never }>(text)
      try {
        if (name !== 'login' && !guest.userID) throw new Error('not logged in')
        socket.send(JSON.stringify({ id, result: answers[name](input) }))
      } catch (error) {
        socket.send(JSON.stringify({ id, error: (error as Error).message }))
      }
    })
  })
}

export const dropChats = () => guests.forEach(({ socket }) => socket.terminate())

defineEndpoints({
  'im/getIMUserSig': requireUser(({ user }) => signature(String(user.id))),
})

defineControls({
  dropChats: () => dropChats(),
  /** Ids of those who are in a room now. */
  inRooms: () => joined().map(({ userID }) => userID),
  /** Ends a user's chat: POST {userId, type}. */
  kickFromChat: ({ userId, type }) => kick(String(userId), String(type ?? TYPES.KICKED_OUT_REST_API)),
})
