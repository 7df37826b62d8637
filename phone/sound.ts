import { toSandboxUrl } from './network'
import { Emitter } from './messaging'

interface PlayerOptions {
  src?: string
  loop?: boolean
  autoplay?: boolean
}

class EmulatedAudioPlayer extends Emitter {
  private element = new Audio()
  private hasStarted = false
  constructor() {
    super()
    for (const name of ['play', 'pause', 'ended', 'error', 'canplay', 'waiting', 'seeking', 'seeked'])
      this.element.addEventListener(name, () => this.fire(name, { code: 1 }))
  }
  setStyles({ src, loop = false, autoplay }: PlayerOptions) {
    if (src) this.element.src = toSandboxUrl(src)
    this.element.loop = loop
    if (autoplay) this.play()
  }
  setSessionCategory() {}
  play() {
    this.hasStarted = true
    void this.element.play().catch(() => {})
  }
  resume = () => this.play()
  pause = () => this.element.pause()
  stop() {
    this.pause()
    this.seekTo(0)
    this.fire('stop')
  }
  seekTo = (time: number) => void (this.element.currentTime = time)
  /** Returns false before the first start, because the framework calls `resume` instead of `play` on paused players. */
  isPaused = () => this.hasStarted && this.element.paused
  getDuration = () => this.element.duration
  getPosition = () => this.element.currentTime
  getBuffered = () => 0
  close() {
    this.pause()
    this.element.removeAttribute('src')
  }
}

export const audio = { createPlayer: () => new EmulatedAudioPlayer() }
