import { settings } from '@/settings'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import { EVENT, type ChatEvent, type ChatService, type Emit } from './chatTypes'

interface Waiting {
  end: ReturnType<typeof setTimeout>
  resolve(result: never): void
  reject(reason: unknown): void
}

interface Answer {
  id?: number
  result?: never
  error?: string
  event?: ChatEvent
  data?: unknown
}

/** The chat of local runs: the same calls and events over a socket to the sandbox. */
export function sandboxChat(emit: Emit): ChatService {
  const waiting = new Map<number, Waiting>()
  let connection: Promise<UniApp.SocketTask> | undefined
  let calls = 0

  function hear({ id, result, error, event, data }: Answer) {
    if (event) return emit(event, { data })
    const call = waiting.get(id!)
    waiting.delete(id!)
    clearTimeout(call?.end)
    if (error) call?.reject(new Error(error))
    else call?.resolve(result!)
  }

  function connect(): Promise<UniApp.SocketTask> {
    const opening = new Promise<UniApp.SocketTask>((resolve, reject) => {
      const scheme = settings.secure ? 'wss' : 'ws'
      const url = `${scheme}://${settings.serverUrl}/chat`
      const task = uni.connectSocket({ url, complete: () => undefined })
      const lost = () => {
        if (connection !== opening) return
        connection = undefined
        const calls = [...waiting.values()]
        waiting.clear()
        for (const { end, reject } of calls) {
          clearTimeout(end)
          reject(new Error('chat connection lost'))
        }
        reject(new Error('chat not reached'))
        emit(EVENT.SDK_NOT_READY, { data: undefined })
      }
      task.onOpen(() => resolve(task))
      task.onMessage(({ data }) => hear(JSON.parse(String(data)) as Answer))
      task.onClose(lost)
      task.onError(lost)
    })
    return opening
  }

  const call = (name: keyof ChatService) => async (input: unknown) => {
    const task = await (connection ??= connect())
    return new Promise<never>((resolve, reject) => {
      const id = ++calls
      // a phone that slept may hold a connection that nobody answers: the next call makes another
      const end = setTimeout(() => {
        connection = undefined
        task.close({})
      }, RESPONSE_TIMEOUT_MS)
      waiting.set(id, { end, resolve, reject })
      task.send({ data: JSON.stringify({ id, name, input }), fail: reject })
    })
  }

  return {
    login: call('login'),
    updateMyProfile: call('updateMyProfile'),
    joinGroup: call('joinGroup'),
    sendMessage: call('sendMessage'),
  }
}
