import { ref } from 'vue'
import { normalizeMessage } from './normalize'
import { SocketMessageType, type SocketMessage, type SocketMessageDataByType } from './socketMessages'

type Listener = (message: SocketMessage, text: string) => void
type Send = (text: string) => void

const listeners = new Set<Listener>()
/** How many pages and components currently use each lot's room, by lot id. */
const roomUserCounts = new Map<number, number>()
let send: Send | undefined

/**
 * Connects the app with the current WebSocket. A new socket is opened whenever the app returns to the foreground; the
 * hub keeps the listeners, and joins the rooms again after each reconnection.
 */
export const socketHub = {
  isConnected: ref(false),

  /** Calls the listener for every message until the returned function is called. */
  listen(listener: Listener): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },

  /** Joins the room of a lot, also after reconnections, until the returned function is called. */
  joinRoom(id: number): () => void {
    const userCount = roomUserCounts.get(id) ?? 0
    roomUserCounts.set(id, userCount + 1)
    if (!userCount) socketHub.send(SocketMessageType.enter, id)
    let hasLeft = false
    return () => {
      if (hasLeft) return
      hasLeft = true
      const remainingUsers = roomUserCounts.get(id)! - 1
      if (remainingUsers) roomUserCounts.set(id, remainingUsers)
      else {
        roomUserCounts.delete(id)
        socketHub.send(SocketMessageType.leave, id)
      }
    }
  },

  /** Returns false if there is no connection. The message is then lost, not queued. */
  send<Type extends keyof SocketMessageDataByType>(type: Type, data: SocketMessageDataByType[Type]): boolean {
    send?.(JSON.stringify({ type, data }))
    return send !== undefined
  },

  /** Passes a received message to all listeners. */
  deliver(text: string) {
    let message: SocketMessage
    try {
      message = normalizeMessage(JSON.parse(text))
    } catch {
      return console.warn('unreadable socket message')
    }
    for (const listener of [...listeners]) {
      try {
        listener(message, text)
      } catch (error) {
        console.error(error)
      }
    }
  },

  /** Called by the socket client when a connection is open. */
  attach(sender: Send) {
    send = sender
    socketHub.isConnected.value = true
    for (const id of roomUserCounts.keys()) socketHub.send(SocketMessageType.enter, id)
  },

  detach() {
    send = undefined
    socketHub.isConnected.value = false
  },
}
