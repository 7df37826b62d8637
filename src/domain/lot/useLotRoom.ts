import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch, type Ref } from 'vue'
import { connectSocket } from '@/app/lifecycle'
import { SocketMessageType, type SocketMessage } from '@/utils/socketMessages'
import { session } from '@/utils/session'
import { socketHub } from '@/utils/socketHub'

/** If the server takes longer than this to reply, the room is reported as slow. */
const SLOW_REPLY_MS = 1000
/** The socket reconnects after this many seconds without a reply. The timeout doubles each time, up to the maximum. */
const INITIAL_TIMEOUT_SECONDS = 3
const MAX_TIMEOUT_SECONDS = 60

interface LotRoomOptions {
  /** Returns the lot's id, or 0 until it is known. */
  getLotId: () => number
  /** Returns whether the product is known to be a lot. The server doesn't reply in the rooms of other products. */
  isLot: () => boolean
  /** The page's clock, which changes every second while the page is visible. */
  now: Ref<number>
  /**
   * Returns how many seconds may pass without a message before the bids are requested again. With 1, they are requested
   * every second. With Infinity, they are only requested when `poll` is called, and the socket doesn't reconnect if the
   * reply is missing.
   */
  getMaxSilenceSeconds: () => number
  onMessage: (message: SocketMessage) => void
}

/**
 * Receives the bids for a lot. The server sends them to all pages that have joined the lot's socket room. A page is in
 * the room while it is visible. If the server stops replying, the socket reconnects.
 */
export function useLotRoom({ getLotId, isLot, now, getMaxSilenceSeconds, onMessage }: LotRoomOptions) {
  const { isConnected } = socketHub
  /** Whether the page receives messages from the room, so that the bids on screen are current. */
  const isLive = ref(false)
  const isSlow = ref(false)
  /** Undefined while the page is not in the room. */
  let leaveRoom: (() => void) | undefined
  let secondsSinceMessage = 0
  /** Undefined while the page is not waiting for a reply. */
  let secondsAwaitingReply: number | undefined
  let timeoutSeconds = INITIAL_TIMEOUT_SECONDS
  let slowTimer: ReturnType<typeof setTimeout>

  /**
   * Requests the last bid and the bid list. The server only sends these to pages that join the room, so the page leaves
   * the room and joins again.
   */
  function poll() {
    // a hidden page must not poll, because a visible page of another lot would treat the reply as its own
    if (!leaveRoom) return
    startReplyTimers()
    socketHub.send(SocketMessageType.leave, getLotId())
    socketHub.send(SocketMessageType.enter, getLotId())
  }
  function startReplyTimers() {
    if (secondsAwaitingReply !== undefined) return
    // starts below 0, because the first tick of the clock comes after less than a second
    secondsAwaitingReply = -1
    slowTimer = setTimeout(() => (isSlow.value = true), SLOW_REPLY_MS)
  }
  function resetTimers() {
    secondsSinceMessage = 0
    secondsAwaitingReply = undefined
    clearTimeout(slowTimer)
    isSlow.value = false
  }

  onShow(() => {
    if (leaveRoom || !getLotId()) return
    if (socketHub.hasOtherRoom(getLotId())) connectSocket(session.token)
    const stopListening = socketHub.listen((message) => {
      resetTimers()
      timeoutSeconds = INITIAL_TIMEOUT_SECONDS
      if (getMaxSilenceSeconds() === 1) startReplyTimers()
      isLive.value = isConnected.value
      onMessage(message)
    })
    const leaveSocketRoom = socketHub.joinRoom(getLotId())
    startReplyTimers()
    leaveRoom = () => {
      stopListening()
      leaveSocketRoom()
      leaveRoom = undefined
      isLive.value = false
      resetTimers()
    }
  })
  onHide(() => leaveRoom?.())
  onUnload(() => leaveRoom?.())

  watch(isConnected, (isConnected) => {
    resetTimers()
    if (isConnected) startReplyTimers()
    else isLive.value = false
  })
  watch(now, () => {
    if (!leaveRoom || !isConnected.value || !isLot()) return
    if (secondsAwaitingReply === undefined && ++secondsSinceMessage < getMaxSilenceSeconds()) return
    // polls even if a reply is pending, so that on a slow network a reply still arrives every second
    poll()
    secondsAwaitingReply = (secondsAwaitingReply ?? 0) + 1
    if (secondsAwaitingReply < timeoutSeconds) return
    resetTimers()
    if (getMaxSilenceSeconds() === Infinity) return
    isLive.value = false
    timeoutSeconds = Math.min(2 * timeoutSeconds, MAX_TIMEOUT_SECONDS)
    connectSocket(session.token)
  })

  return { isLive, isSlow, poll }
}
