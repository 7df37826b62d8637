import { ref } from 'vue'
import { normalizeMessage } from './normalize'
import { SocketMessageType, type SocketMessage, type SocketMessageDataByType } from './socketMessages'

type Listener = (message: SocketMessage, text: string) => void
type Send = (text: string) => void

const listeners = new Set<Listener>()
/** The room of the lot on screen. */
let currentRoom: { lotId: number } | undefined
let send: Send | undefined
/** The lot whose room was entered through the current connection. */
let enteredLotId: number | undefined

/**
 * Connects the app with the current WebSocket. A new socket is opened whenever the app returns to the foreground; the
 * hub keeps the listeners, and joins the room again after each reconnection.
 */
export const socketHub = {
  isConnected: ref(false),

  /** Calls the listener for every message until the returned function is called. */
  listen(listener: Listener): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },

  /**
   * Whether messages about another lot may still arrive. Messages don't contain the id of their lot, so a page must then
   * open a new connection before it joins the room of its lot.
   */
  hasEnteredOtherRoom: (lotId: number) => enteredLotId !== undefined && enteredLotId !== lotId,

  /**
   * Joins the room of a lot, and joins it again after each reconnection. The returned function leaves the room. It
   * does nothing if another page has already joined its own room, which may happen before the previous page is closed.
   */
  joinRoom(lotId: number): () => void {
    const room = { lotId }
    currentRoom = room
    socketHub.send(SocketMessageType.enter, lotId)
    return () => {
      if (currentRoom !== room) return
      currentRoom = undefined
      socketHub.send(SocketMessageType.leave, lotId)
    }
  },

  /** Returns false if there is no connection. The message is then lost, not queued. */
  send<Type extends keyof SocketMessageDataByType>(type: Type, data: SocketMessageDataByType[Type]): boolean {
    if (!send) return false
    if (type === SocketMessageType.enter) enteredLotId = Number(data)
    send(JSON.stringify({ type, data }))
    return true
  },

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
    if (currentRoom) socketHub.send(SocketMessageType.enter, currentRoom.lotId)
  },

  detach() {
    send = enteredLotId = undefined
    socketHub.isConnected.value = false
  },
}
