import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch, type Ref } from 'vue'
import { connectSocket } from '@/app/lifecycle'
import { SocketMessageType, type SocketMessage } from '@/utils/socketMessages'
import { session } from '@/utils/session'
import { socketHub } from '@/utils/socketHub'

/** A response that takes longer than this is reported as slow. */
const SLOW_RESPONSE_MS = 1000
/** Reconnect after this many seconds without a response, and double the timeout each time up to the maximum. */
const INITIAL_TIMEOUT = 3
const MAX_TIMEOUT = 60

interface Options {
  id: () => number
  /** Only lots have a room that responds. */
  isLot: () => boolean
  /** Ticks every second while the page is visible. */
  now: Ref<number>
  /**
   * Seconds without a message before the room is polled. With 1 it is polled continuously; with Infinity only on
   * request, and silence never causes a reconnect.
   */
  maxSilence: () => number
  onMessage: (frame: SocketMessage) => void
}

/** Keeps the page subscribed to the socket room of its lot while it is visible. */
export function useLotRoom({ id, isLot, now, maxSilence, onMessage }: Options) {
  const { connected } = socketHub
  /** The room responds, so its latest messages reflect the current state. */
  const isLive = ref(false)
  const isSlow = ref(false)
  let leave: (() => void) | undefined
  let secondsSinceMessage = 0
  /** Undefined while no response is pending. */
  let secondsWaiting: number | undefined
  let timeout = INITIAL_TIMEOUT
  let slowTimer: ReturnType<typeof setTimeout>

  /** Requests the last bid and the bid list. The server only sends them on joining, so this leaves the room first. */
  function poll() {
    // while this page is hidden, the visible lot page would mistake the response for its own
    if (!leave) return
    awaitResponse()
    socketHub.send(SocketMessageType.leave, id())
    socketHub.send(SocketMessageType.enter, id())
  }
  function awaitResponse() {
    if (secondsWaiting !== undefined) return
    // do not count the second that has already begun
    secondsWaiting = -1
    slowTimer = setTimeout(() => (isSlow.value = true), SLOW_RESPONSE_MS)
  }
  function resetTimers() {
    secondsSinceMessage = 0
    secondsWaiting = undefined
    clearTimeout(slowTimer)
    isSlow.value = false
  }

  onShow(() => {
    if (leave || !id()) return
    const stopListening = socketHub.listen((frame) => {
      resetTimers()
      timeout = INITIAL_TIMEOUT
      if (maxSilence() === 1) awaitResponse()
      isLive.value = connected.value
      onMessage(frame)
    })
    const leaveRoom = socketHub.enter(id())
    awaitResponse()
    leave = () => {
      stopListening()
      leaveRoom()
      leave = undefined
      isLive.value = false
      resetTimers()
    }
  })
  onHide(() => leave?.())
  onUnload(() => leave?.())

  watch(connected, (isConnected) => {
    resetTimers()
    if (isConnected) awaitResponse()
    else isLive.value = false
  })
  watch(now, () => {
    if (!leave || !connected.value || !isLot()) return
    if (secondsWaiting === undefined && ++secondsSinceMessage < maxSilence()) return
    // keep polling while a response is pending: on a slow network, one then still arrives every second
    poll()
    secondsWaiting = (secondsWaiting ?? 0) + 1
    if (secondsWaiting < timeout) return
    resetTimers()
    if (maxSilence() === Infinity) return
    isLive.value = false
    timeout = Math.min(2 * timeout, MAX_TIMEOUT)
    connectSocket(session.token)
  })

  return { isLive, isSlow, poll }
}
