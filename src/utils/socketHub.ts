import { ref } from 'vue'

/** What the auction socket carries: 1 new bid, 2 bid list, 5 and 6 enter and leave a room, 9 outbid … */
export interface Frame<Data = unknown> {
  type: number
  data: Data
}

type Listener = (frame: Frame, text: string) => void
type Send = (text: string) => void

const listeners = new Set<Listener>()
const rooms = new Map<string | number, number>()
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
  enter(id: string | number): () => void {
    const guests = rooms.get(id) ?? 0
    rooms.set(id, guests + 1)
    if (!guests) socketHub.send(5, id)
    let inside = true
    return () => {
      if (!inside) return
      inside = false
      const left = rooms.get(id)! - 1
      if (left) rooms.set(id, left)
      else {
        rooms.delete(id)
        socketHub.send(6, id)
      }
    }
  },

  /** False when there is no connection: nothing is kept for later. */
  send(type: number, data: unknown): boolean {
    send?.(JSON.stringify({ type, data }))
    return send !== undefined
  },

  deliver(text: string) {
    let frame: Frame
    try {
      frame = JSON.parse(text)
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
    for (const id of rooms.keys()) socketHub.send(5, id)
  },

  detach() {
    send = undefined
    socketHub.connected.value = false
  },
}
