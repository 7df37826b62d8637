import { settings } from '@/settings'
import {
  EVENT,
  TYPES,
  type ChatEvent,
  type ChatMessage,
  type ChatService,
  type Emit,
  type Outgoing,
} from './chatTypes'
// #ifdef APP-PLUS
import { loadCloud } from './cloudSdk.cjs'
// #endif
import { isBrowser } from './host'
import { sandboxChat } from './sandboxChat'

export { EVENT, TYPES, type ChatMessage }

interface EventData {
  [EVENT.SDK_READY]: undefined
  [EVENT.SDK_NOT_READY]: undefined
  [EVENT.MESSAGE_RECEIVED]: ChatMessage[]
  [EVENT.KICKED_OUT]: { type: string }
}
type Handler<Name extends ChatEvent> = (event: { data: EventData[Name] }) => void

/** The cloud's client as it is used here; its own types know the constants as an enumeration only. */
interface CloudClient extends Omit<ChatService, 'sendMessage'> {
  createTextMessage(message: Outgoing): object
  createCustomMessage(message: Outgoing): object
  sendMessage(message: object): ReturnType<ChatService['sendMessage']>
  on(name: ChatEvent, handler: (event: { data: unknown }) => void): void
  setLogLevel(level: number): void
}

function cloudChat(emit: Emit): ChatService {
  const client = loadCloud().create({ SDKAppID: settings.chat.appId }) as unknown as CloudClient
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

const emit: Emit = (name, event) => {
  for (const handler of [...(handlers.get(name) ?? [])]) handler(event as never)
}

let service: ChatService | undefined

/** Made with the first call, since the cloud's client is large. */
const chat = () => (service ??= isBrowser || !settings.chat.appId ? sandboxChat(emit) : cloudChat(emit))

const calls: ChatService = {
  login: (credentials) => chat().login(credentials),
  updateMyProfile: (profile) => chat().updateMyProfile(profile),
  joinGroup: (group) => chat().joinGroup(group),
  sendMessage: (message) => chat().sendMessage(message),
}

/** The chat of the live rooms. Its promises reject when the service refuses or cannot be reached. */
export const chatClient = {
  ...calls,
  createTextMessage: (message: Outgoing) => ({ ...message, type: TYPES.MSG_TEXT }),
  createCustomMessage: (message: Outgoing) => ({ ...message, type: TYPES.MSG_CUSTOM }),

  /** The same handler is heard once, however often it is registered. */
  on<Name extends ChatEvent>(name: Name, handler: Handler<Name>) {
    if (!handlers.has(name)) handlers.set(name, new Set())
    handlers.get(name)!.add(handler)
  },
  off<Name extends ChatEvent>(name: Name, handler: Handler<Name>) {
    handlers.get(name)?.delete(handler)
  },
}
