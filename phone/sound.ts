import { here } from './network'
import { Emitter } from './messaging'

interface Wish {
  src?: string
  loop?: boolean
  autoplay?: boolean
}

/** The phone's own player of sounds. */
class Player extends Emitter {
  private sound = new Audio()
  private hasBegun = false
  constructor() {
    super()
    for (const name of ['play', 'pause', 'ended', 'error', 'canplay', 'waiting', 'seeking', 'seeked'])
      this.sound.addEventListener(name, () => this.fire(name, { code: 1 }))
  }
  setStyles({ src, loop = false, autoplay }: Wish) {
    if (src) this.sound.src = here(src)
    this.sound.loop = loop
    if (autoplay) this.play()
  }
  setSessionCategory() {}
  play() {
    this.hasBegun = true
    void this.sound.play().catch(() => {})
  }
  resume = () => this.play()
  pause = () => this.sound.pause()
  stop() {
    this.pause()
    this.seekTo(0)
    this.fire('stop')
  }
  seekTo = (time: number) => void (this.sound.currentTime = time)
  /** Not yet begun is not paused: the framework then asks for a start, not for going on. */
  isPaused = () => this.hasBegun && this.sound.paused
  getDuration = () => this.sound.duration
  getPosition = () => this.sound.currentTime
  getBuffered = () => 0
  close() {
    this.pause()
    this.sound.removeAttribute('src')
  }
}

export const audio = { createPlayer: () => new Player() }
