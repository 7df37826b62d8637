import { ref } from 'vue'
import { normalizeMessage } from './normalize'
import { SocketMessageType, type SocketMessage, type SocketMessageDataByType } from './socketMessages'

type Listener = (message: SocketMessage, text: string) => void
type Send = (text: string) => void

const listeners = new Set<Listener>()
/** How many pages and components currently use each lot's room, by lot id. */
const roomSubscriberCounts = new Map<number, number>()
let send: Send | undefined
/** The lot whose room was entered last through the current connection. */
let lastRoom: number | undefined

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

  /**
   * Whether messages about another lot may still arrive. They don't contain the id of their lot, so a page must open a
   * new connection before it joins its room.
   */
  hasOtherRoom: (lotId: number) => lastRoom !== undefined && lastRoom !== lotId,

  /** Joins the room of a lot, also after reconnections, until the returned function is called. */
  joinRoom(lotId: number): () => void {
    const subscriberCount = roomSubscriberCounts.get(lotId) ?? 0
    roomSubscriberCounts.set(lotId, subscriberCount + 1)
    if (!subscriberCount) socketHub.send(SocketMessageType.enter, lotId)
    let hasLeft = false
    return () => {
      if (hasLeft) return
      hasLeft = true
      const remainingSubscribers = roomSubscriberCounts.get(lotId)! - 1
      if (remainingSubscribers) roomSubscriberCounts.set(lotId, remainingSubscribers)
      else {
        roomSubscriberCounts.delete(lotId)
        socketHub.send(SocketMessageType.leave, lotId)
      }
    }
  },

  /** Returns false if there is no connection. The message is then lost, not queued. */
  send<Type extends keyof SocketMessageDataByType>(type: Type, data: SocketMessageDataByType[Type]): boolean {
    send?.(JSON.stringify({ type, data }))
    if (send && type === SocketMessageType.enter) lastRoom = Number(data)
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
    for (const lotId of roomSubscriberCounts.keys()) socketHub.send(SocketMessageType.enter, lotId)
  },

  detach() {
    send = lastRoom = undefined
    socketHub.isConnected.value = false
  },
}
