import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { ref, watch, type Ref } from 'vue'
import { connectSocket } from '@/app/lifecycle'
import { socketHub, type Frame } from '@/app/socketHub'

const ENTER = 5

/** After so many silent seconds the room is asked to answer. */
const SILENCE = 5
/** With no answer by then, the connection counts as dead. */
const PATIENCE = SILENCE + 2

interface Options {
  id: () => number
  /** It is a lot: nothing else has a room that answers. */
  isLot: () => boolean
  /** Ticks each second while the page is on screen. */
  now: Ref<number>
  hear: (frame: Frame) => void
}

/** Keeps a page in the room of its lot while it is on screen. */
export function useRoom({ id, isLot, now, hear }: Options) {
  const { connected } = socketHub
  /** The room answers: what it has told is how things stand. */
  const isLive = ref(false)
  let leave: (() => void) | undefined
  let silence = 0

  function ask() {
    silence = SILENCE
    // whoever enters is told the last bid and the list, also from inside
    socketHub.send(ENTER, String(id()))
  }

  onShow(() => {
    if (leave || !id()) return
    const endListening = socketHub.listen((frame) => {
      silence = 0
      isLive.value = connected.value
      hear(frame)
    })
    const leaveRoom = socketHub.enter(id())
    silence = SILENCE - 1
    leave = () => {
      endListening()
      leaveRoom()
      leave = undefined
      isLive.value = false
    }
  })
  onHide(() => leave?.())
  onUnload(() => leave?.())

  watch(connected, (is) => {
    if (is) silence = SILENCE
    else isLive.value = false
  })
  watch(now, () => {
    if (!leave || !connected.value || !isLot()) return
    silence++
    if (silence === SILENCE) ask()
    if (silence < PATIENCE) return
    isLive.value = false
    silence = 0
    connectSocket(uni.getStorageSync('token'))
  })

  return { isLive, ask }
}
