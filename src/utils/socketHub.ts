import { ref } from 'vue'
import { normalizeMessage } from './normalize'
import { SocketMessageType, type SocketMessage, type SocketMessageDataByType } from './socketMessages'

type Listener = (frame: SocketMessage, text: string) => void
type Send = (text: string) => void

const listeners = new Set<Listener>()
const rooms = new Map<number, number>()
let send: Send | undefined

/**
 * Outlives the socket clients, of which every stay in the foreground has its own: listeners stay,
 * and rooms are entered again as soon as there is a connection.
 */
export const socketHub = {
  connected: ref(false),

  /** Every frame reaches the listener once; the result ends that. */
  listen(listener: Listener): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },

  /** Enters the room of a lot now and after every reconnection, until the result is called. */
  enter(id: number): () => void {
    const guests = rooms.get(id) ?? 0
    rooms.set(id, guests + 1)
    if (!guests) socketHub.send(SocketMessageType.enter, id)
    let inside = true
    return () => {
      if (!inside) return
      inside = false
      const left = rooms.get(id)! - 1
      if (left) rooms.set(id, left)
      else {
        rooms.delete(id)
        socketHub.send(SocketMessageType.leave, id)
      }
    }
  },

  /** False when there is no connection: nothing is kept for later. */
  send<Type extends keyof SocketMessageDataByType>(type: Type, data: SocketMessageDataByType[Type]): boolean {
    send?.(JSON.stringify({ type, data }))
    return send !== undefined
  },

  deliver(text: string) {
    let frame: SocketMessage
    try {
      frame = normalizeMessage(JSON.parse(text))
    } catch {
      return console.warn('unreadable frame')
    }
    for (const listener of [...listeners]) {
      try {
        listener(frame, text)
      } catch (error) {
        console.error(error)
      }
    }
  },

  attach(sender: Send) {
    send = sender
    socketHub.connected.value = true
    for (const id of rooms.keys()) socketHub.send(SocketMessageType.enter, id)
  },

  detach() {
    send = undefined
    socketHub.connected.value = false
  },
}
