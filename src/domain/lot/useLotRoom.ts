import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch, type Ref } from 'vue'
import { connectSocket } from '@/app/lifecycle'
import { SocketMessageType, type SocketMessage } from '@/utils/socketMessages'
import { session } from '@/utils/session'
import { socketHub } from '@/utils/socketHub'
import { monotonicNow } from '@/utils/time'

/** If the server needs longer than this to send the bids that the page has requested, the bids on screen may be old. */
const MAX_REPLY_MS = 2000
/**
 * The first reply after the page has opened may take longer, because a new connection needs several round trips. The
 * page has then just loaded the bids with the lot's details.
 */
const MAX_FIRST_REPLY_MS = 5000
/** Waiting time after the connection was closed. Prevents a notice during short interruptions. */
const MAX_INTERRUPTION_MS = 1000
/** The socket reconnects after this many seconds without a reply. The timeout doubles each time, up to the maximum. */
const INITIAL_TIMEOUT_SECONDS = 3
const MAX_TIMEOUT_SECONDS = 60

interface LotRoomOptions {
  /** Returns the lot's id, or 0 until it is known. */
  getLotId: () => number
  /** The page's clock, which changes every second while the page is visible. */
  now: Ref<number>
  /**
   * Returns how many seconds may pass without a message before the bids are requested again. With 1, they are requested
   * every second. With Infinity, they are only requested when `poll` is called.
   */
  getMaxSilenceSeconds: () => number
  onMessage: (message: SocketMessage) => void
}

/**
 * Receives the bids for a lot. The server sends them to all pages that have joined the lot's socket room. A page is in
 * the room while it is visible. If the server stops replying, the socket reconnects.
 */
export function useLotRoom({ getLotId, now, getMaxSilenceSeconds, onMessage }: LotRoomOptions) {
  const { isConnected } = socketHub
  /** Undefined while the page is not in the room. */
  let leaveRoom: (() => void) | undefined
  /** Negative while a reply is overdue. */
  let secondsUntilPoll = 1
  let timeoutSeconds = INITIAL_TIMEOUT_SECONDS
  let isFirstVisit = true
  /** Whether the server has been silent for too long, so that the bids on screen may be old. */
  const isSilent = ref(false)
  let silenceTimer: ReturnType<typeof setTimeout> | undefined
  /** When the timer ends, as returned by `monotonicNow`. Infinity while the page is not waiting for the bids. */
  let silenceDeadline = Infinity

  /** If the page is already waiting, the earlier deadline counts, so repeated requests can't postpone the notice. */
  function awaitBids(timeoutMs = MAX_REPLY_MS) {
    secondsUntilPoll = Math.min(secondsUntilPoll, 1)
    const deadline = monotonicNow() + timeoutMs
    if (deadline >= silenceDeadline) return
    clearTimeout(silenceTimer)
    silenceDeadline = deadline
    silenceTimer = setTimeout(() => (isSilent.value = true), timeoutMs)
  }
  function stopWaiting() {
    clearTimeout(silenceTimer)
    silenceDeadline = Infinity
    isSilent.value = false
    secondsUntilPoll = getMaxSilenceSeconds()
  }

  /**
   * Requests the last bid and the bid list. The server only sends these to pages that join the room, so the page leaves
   * the room and joins again.
   */
  function poll() {
    if (!leaveRoom) return
    awaitBids()
    socketHub.send(SocketMessageType.leave, getLotId())
    socketHub.send(SocketMessageType.enter, getLotId())
  }

  onShow(() => {
    if (leaveRoom || !getLotId()) return
    // messages don't contain the id of their lot, so each connection is used for one lot only
    if (socketHub.hasEnteredOtherRoom(getLotId())) connectSocket(session.token)
    const stopListening = socketHub.listen((message) => {
      stopWaiting()
      timeoutSeconds = INITIAL_TIMEOUT_SECONDS
      // the bids are then requested every second
      if (getMaxSilenceSeconds() === 1) awaitBids()
      onMessage(message)
    })
    const leaveSocketRoom = socketHub.joinRoom(getLotId())
    awaitBids(isFirstVisit ? MAX_FIRST_REPLY_MS : MAX_REPLY_MS)
    leaveRoom = () => {
      stopListening()
      leaveSocketRoom()
      leaveRoom = undefined
      isFirstVisit = false
      stopWaiting()
    }
  })
  onHide(() => leaveRoom?.())
  onUnload(() => leaveRoom?.())

  watch(
    isConnected,
    // after a reconnection, the socket hub joins the room again, and the server sends the bids
    () => leaveRoom && awaitBids(isConnected.value ? MAX_REPLY_MS : MAX_INTERRUPTION_MS),
    // `connectSocket` in `onShow` closes the previous connection on purpose. `sync` reports this before the page joins
    // the room, so that it doesn't count as an interruption
    { flush: 'sync' },
  )
  watch(now, () => {
    const maxSilenceSeconds = getMaxSilenceSeconds()
    if (!leaveRoom || !isConnected.value || maxSilenceSeconds === Infinity) return
    secondsUntilPoll = Math.min(secondsUntilPoll, maxSilenceSeconds) - 1
    if (secondsUntilPoll > 0) return
    // polls even if a reply is pending, so that on a slow network a reply still arrives every second
    poll()
    if (secondsUntilPoll > -timeoutSeconds) return
    timeoutSeconds = Math.min(2 * timeoutSeconds, MAX_TIMEOUT_SECONDS)
    connectSocket(session.token)
  })

  return { isSilent, poll }
}
