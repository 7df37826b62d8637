/** Asynchronous calls and events between the native container, the app logic and the pages. */

const pendingTasks: (() => void)[] = []
const channel = new MessageChannel()
channel.port1.onmessage = () => pendingTasks.shift()!()

/** Runs a task asynchronously. Unlike `setTimeout`, it works even while a test has stopped the clock. */
export function defer(task: () => void) {
  pendingTasks.push(task)
  channel.port2.postMessage(null)
}

export type Listener = (event: object) => void

export class Emitter {
  private listeners: [name: string, listener: Listener][] = []
  addEventListener(name: string, listener: Listener) {
    this.listeners.push([name, listener])
  }
  removeEventListener(name: string, listener: Listener) {
    this.listeners = this.listeners.filter(
      ([registeredName, registeredListener]) => registeredName !== name || registeredListener !== listener,
    )
  }
  fire(name: string, event: object = {}) {
    for (const [registeredName, listener] of this.listeners)
      if (registeredName === name) defer(() => listener(event))
  }
}

/** Number and total size of the messages between app logic and pages since the start of the app. */
export const traffic = { messages: 0, bytes: 0 }

const encoder = new TextEncoder()

export function countMessage(text: string) {
  traffic.messages++
  traffic.bytes += encoder.encode(text).length
}
