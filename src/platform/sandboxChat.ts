import { settings } from '@/settings'
import { RESPONSE_TIMEOUT_MS } from '@/utils/timeouts'
import { EVENT, type ChatEvent, type ChatService, type EmitChatEvent } from './chatTypes'

interface PendingCall {
  timer: ReturnType<typeof setTimeout>
  resolve(result: never): void
  reject(reason: unknown): void
}

/** Either the reply to a call, with its `id` and a `result` or an `error`, or an `event` with its `data`. */
interface ServerMessage {
  id?: number
  result?: never
  error?: string
  event?: ChatEvent
  data?: unknown
}

/**
 * The chat service for local development. It has the same methods and events as the cloud SDK, over a WebSocket to
 * the sandbox.
 */
export function createSandboxChat(emit: EmitChatEvent): ChatService {
  const pendingCalls = new Map<number, PendingCall>()
  let connection: Promise<UniApp.SocketTask> | undefined
  let callCount = 0

  function handleMessage({ id, result, error, event, data }: ServerMessage) {
    if (event) return emit(event, { data })
    const pendingCall = pendingCalls.get(id!)
    pendingCalls.delete(id!)
    clearTimeout(pendingCall?.timer)
    if (error) pendingCall?.reject(new Error(error))
    else pendingCall?.resolve(result!)
  }

  function connect(): Promise<UniApp.SocketTask> {
    const newConnection = new Promise<UniApp.SocketTask>((resolve, reject) => {
      const scheme = settings.isSecure ? 'wss' : 'ws'
      const url = `${scheme}://${settings.serverHost}/chat`
      const task = uni.connectSocket({ url, complete: () => undefined })
      const onClose = () => {
        if (connection !== newConnection) return
        connection = undefined
        const unansweredCalls = [...pendingCalls.values()]
        pendingCalls.clear()
        for (const { timer, reject } of unansweredCalls) {
          clearTimeout(timer)
          reject(new Error('chat connection lost'))
        }
        reject(new Error('chat server not reachable'))
        emit(EVENT.SDK_NOT_READY, { data: undefined })
      }
      task.onOpen(() => resolve(task))
      task.onMessage(({ data }) => handleMessage(JSON.parse(String(data)) as ServerMessage))
      task.onClose(onClose)
      task.onError(onClose)
    })
    return newConnection
  }

  const createMethod = (name: keyof ChatService) => async (input: unknown) => {
    const task = await (connection ??= connect())
    return new Promise<never>((resolve, reject) => {
      const id = ++callCount
      // after the phone was asleep, the connection may be dead without an event; closing it makes the next call
      // reconnect
      const timer = setTimeout(() => {
        connection = undefined
        task.close({})
      }, RESPONSE_TIMEOUT_MS)
      pendingCalls.set(id, { timer, resolve, reject })
      task.send({ data: JSON.stringify({ id, name, input }), fail: reject })
    })
  }

  return {
    login: createMethod('login'),
    updateMyProfile: createMethod('updateMyProfile'),
    joinGroup: createMethod('joinGroup'),
    sendMessage: createMethod('sendMessage'),
  }
}
