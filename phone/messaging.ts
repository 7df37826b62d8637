/** What passes between native side, logic and pages: in order, later, and never as a shared object. */

const waiting: (() => void)[] = []
const channel = new MessageChannel()
channel.port1.onmessage = () => waiting.shift()!()

/** Runs work after what is under way, whatever a test has made of the clock. */
export function defer(work: () => void) {
  waiting.push(work)
  channel.port2.postMessage(null)
}

export type Listener = (event: object) => void

/** Something that the app listens to by name. */
export class Emitter {
  private listeners: [name: string, listener: Listener][] = []
  addEventListener(name: string, listener: Listener) {
    this.listeners.push([name, listener])
  }
  removeEventListener(name: string, listener: Listener) {
    this.listeners = this.listeners.filter(([other, one]) => other !== name || one !== listener)
  }
  fire(name: string, event: object = {}) {
    for (const [other, listener] of this.listeners) if (other === name) defer(() => listener(event))
  }
}

/** What went over between logic and pages since the start. */
export const traffic = { messages: 0, bytes: 0 }

const encoder = new TextEncoder()

export function count(text: string) {
  traffic.messages++
  traffic.bytes += encoder.encode(text).length
}
