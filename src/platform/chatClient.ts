import { settings } from '@/settings'
import {
  EVENT,
  TYPES,
  type ChatEvent,
  type ChatMessage,
  type ChatService,
  type EmitChatEvent,
  type OutgoingMessage,
} from './chatTypes'
// #ifdef APP-PLUS
import { loadCloudSdk } from './cloudSdk.cjs'
// #endif
import { isBrowser } from './host'
import { createSandboxChat } from './sandboxChat'

export { EVENT, TYPES, type ChatMessage }

interface EventData {
  [EVENT.SDK_READY]: undefined
  [EVENT.SDK_NOT_READY]: undefined
  [EVENT.MESSAGE_RECEIVED]: ChatMessage[]
  [EVENT.KICKED_OUT]: { type: string }
}
type Handler<Name extends ChatEvent> = (event: { data: EventData[Name] }) => void

/** The methods of the cloud SDK that the app uses. The SDK's own types don't accept the constants in `chatTypes`. */
interface CloudClient extends Omit<ChatService, 'sendMessage'> {
  createTextMessage(message: OutgoingMessage): object
  createCustomMessage(message: OutgoingMessage): object
  sendMessage(message: object): ReturnType<ChatService['sendMessage']>
  on(name: ChatEvent, handler: (event: { data: unknown }) => void): void
  setLogLevel(level: number): void
}

function createCloudChat(emit: EmitChatEvent): ChatService {
  const client = loadCloudSdk().create({ SDKAppID: settings.chat.appId }) as unknown as CloudClient
  client.setLogLevel(1)
  for (const name of Object.values(EVENT)) client.on(name, (event) => emit(name, event))
  return {
    login: (credentials) => client.login(credentials),
    updateMyProfile: (profile) => client.updateMyProfile(profile),
    joinGroup: (group) => client.joinGroup(group),
    sendMessage: ({ type, ...message }) =>
      client.sendMessage(
        type === TYPES.MSG_TEXT ? client.createTextMessage(message) : client.createCustomMessage(message),
      ),
  }
}

const handlers = new Map<ChatEvent, Set<Handler<never>>>()

const emit: EmitChatEvent = (name, event) => {
  for (const handler of [...(handlers.get(name) ?? [])]) handler(event as never)
}

let chatService: ChatService | undefined

/** The chat service is created at the first call, because loading the large cloud SDK would delay the start. */
const getService = () =>
  (chatService ??= isBrowser || !settings.chat.appId ? createSandboxChat(emit) : createCloudChat(emit))

const lazyService: ChatService = {
  login: (credentials) => getService().login(credentials),
  updateMyProfile: (profile) => getService().updateMyProfile(profile),
  joinGroup: (group) => getService().joinGroup(group),
  sendMessage: (message) => getService().sendMessage(message),
}

/** The chat of live rooms. Its promises reject if the service returns an error or can't be reached. */
export const chatClient = {
  ...lazyService,
  createTextMessage: (message: OutgoingMessage) => ({ ...message, type: TYPES.MSG_TEXT }),
  createCustomMessage: (message: OutgoingMessage) => ({ ...message, type: TYPES.MSG_CUSTOM }),

  /** Registering the same handler again has no effect. */
  on<Name extends ChatEvent>(name: Name, handler: Handler<Name>) {
    if (!handlers.has(name)) handlers.set(name, new Set())
    handlers.get(name)!.add(handler)
  },
  off<Name extends ChatEvent>(name: Name, handler: Handler<Name>) {
    handlers.get(name)?.delete(handler)
  },
}
