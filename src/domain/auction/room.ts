import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch, type Ref } from 'vue'
import { connectSocket } from '@/app/lifecycle'
import { socketHub, type Frame } from '@/app/socketHub'

const ENTER = 5

/** With no answer so many seconds after a question, the connection counts as dead. */
const PATIENCE = 3

interface Options {
  id: () => number
  /** It is a lot: nothing else has a room that answers. */
  isLot: () => boolean
  /** Ticks each second while the page is on screen. */
  now: Ref<number>
  /** After so many silent seconds the room is asked to answer. */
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

  /** Whoever enters is told the last bid and the list, also from inside. */
  function ask() {
    expectAnswer()
    socketHub.send(ENTER, id())
  }
  function expectAnswer() {
    // the second that has begun does not count
    waited ??= -1
  }
  function settle() {
    silence = 0
    waited = undefined
    isLate.value = false
  }

  onShow(() => {
    if (leave || !id()) return
    const endListening = socketHub.listen((frame) => {
      settle()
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
    if (waited === undefined && ++silence >= silenceAllowed()) ask()
    if (waited === undefined) return
    waited++
    isLate.value = waited > 0
    if (waited < PATIENCE) return
    isLive.value = false
    settle()
    connectSocket(uni.getStorageSync('token'))
  })

  return { isLive, isLate, ask }
}
