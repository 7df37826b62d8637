import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch, type Ref } from 'vue'
import { connectSocket } from '@/app/lifecycle'
import { FrameType, type Frame } from '@/utils/frames'
import { session } from '@/utils/session'
import { socketHub } from '@/utils/socketHub'

/** Most answers take less, in ms. */
const QUICK = 1000
/** With no answer so many seconds after a question, the connection counts as dead … */
const DEAD_AFTER = 3
/** … but when a new one brings none either, it is the room that says nothing: each is waited for longer, up to this. */
const LONGEST_WAIT = 60

interface Options {
  id: () => number
  /** It is a lot: nothing else has a room that answers. */
  isLot: () => boolean
  /** Ticks each second while the page is on screen. */
  now: Ref<number>
  /**
   * After so many silent seconds the room is asked to answer; with one, it is asked all the time. Without an end to them
   * the room may have nothing to say at all.
   */
  silenceAllowed: () => number
  hear: (frame: Frame) => void
}

/** Keeps a page in the room of its lot while it is on screen. */
export function useRoom({ id, isLot, now, silenceAllowed, hear }: Options) {
  const { connected } = socketHub
  /** The room answers: what it has told is how things stand. */
  const isLive = ref(false)
  /** It has been asked, and takes its time. */
  const isLate = ref(false)
  let leave: (() => void) | undefined
  /** Seconds since the last frame. */
  let silence = 0
  /** Seconds since a question that has no answer yet. */
  let waited: number | undefined
  let deadAfter = DEAD_AFTER
  let impatience: ReturnType<typeof setTimeout>

  /** Whoever enters is told the last bid and the list. Who is inside leaves first: nobody promises them an answer. */
  function ask() {
    // an answer would be taken for that of the lot on screen
    if (!leave) return
    expectAnswer()
    socketHub.send(FrameType.leave, id())
    socketHub.send(FrameType.enter, id())
  }
  function expectAnswer() {
    if (waited !== undefined) return
    // the second that has begun does not count
    waited = -1
    impatience = setTimeout(() => (isLate.value = true), QUICK)
  }
  function settle() {
    silence = 0
    waited = undefined
    clearTimeout(impatience)
    isLate.value = false
  }

  onShow(() => {
    if (leave || !id()) return
    const endListening = socketHub.listen((frame) => {
      settle()
      deadAfter = DEAD_AFTER
      if (silenceAllowed() === 1) expectAnswer()
      isLive.value = connected.value
      hear(frame)
    })
    const leaveRoom = socketHub.enter(id())
    expectAnswer()
    leave = () => {
      endListening()
      leaveRoom()
      leave = undefined
      isLive.value = false
      settle()
    }
  })
  onHide(() => leave?.())
  onUnload(() => leave?.())

  watch(connected, (is) => {
    settle()
    if (is) expectAnswer()
    else isLive.value = false
  })
  watch(now, () => {
    if (!leave || !connected.value || !isLot()) return
    if (waited === undefined && ++silence < silenceAllowed()) return
    // also while an answer is due: through a slow network, too, one then comes each second
    ask()
    waited = (waited ?? 0) + 1
    if (waited < deadAfter) return
    settle()
    if (silenceAllowed() === Infinity) return
    isLive.value = false
    deadAfter = Math.min(2 * deadAfter, LONGEST_WAIT)
    connectSocket(session.token)
  })

  return { isLive, isLate, ask }
}
