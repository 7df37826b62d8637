import { settings } from '@/settings'
import { withTimeout } from '@/utils/timeouts'
import {
  EVENT,
  TYPES,
  type ChatEvent,
  type ChatMessage,
  type ChatService,
  type Credentials,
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
  /** Returns an empty string if no user is logged in. */
  getLoginUser(): string
  logout(): Promise<unknown>
}

function createCloudChat(emit: EmitChatEvent): ChatService {
  const client = loadCloudSdk().create({ SDKAppID: settings.chat.appId }) as unknown as CloudClient
  client.setLogLevel(1)
  for (const name of Object.values(EVENT)) client.on(name, (event) => emit(name, event))
  return {
    async login(credentials) {
      // as long as a user is logged in, the SDK ignores logins of other users, and sends their messages under the name
      // of the first user
      const loggedInUser = client.getLoginUser()
      if (loggedInUser && loggedInUser !== credentials.userID) await client.logout()
      return client.login(credentials)
    },
    updateMyProfile: (profile) => client.updateMyProfile(profile),
    joinGroup: (group) => client.joinGroup(group),
    sendMessage: ({ type, ...message }) =>
      client.sendMessage(
        type === TYPES.MSG_TEXT ? client.createTextMessage(message) : client.createCustomMessage(message),
      ),
  }
}

const handlers = new Map<ChatEvent, Set<Handler<never>>>()

/** Called when the chat service is ready after a login. */
let onReady = () => {}

const emit: EmitChatEvent = (name, event) => {
  if (name === EVENT.SDK_READY) onReady()
  for (const handler of [...(handlers.get(name) ?? [])]) handler(event as never)
}

let chatService: ChatService | undefined

/** The chat service is created at the first call, because loading the large cloud SDK would delay the start. */
const getService = () =>
  (chatService ??= isBrowser || !settings.chat.appId ? createSandboxChat(emit) : createCloudChat(emit))

async function performLogin(credentials: Credentials): Promise<void> {
  const serviceReady = new Promise<void>((resolve) => (onReady = resolve))
  // without these timeouts, a login without a reply would block all later logins
  const { data } = await withTimeout(getService().login(credentials))
  chatClient.userID = credentials.userID
  if (!data.repeatLogin) await withTimeout(serviceReady)
}

let pendingLogin: { userID: string; result: Promise<void> } | undefined

const lazyService: Omit<ChatService, 'login'> = {
  updateMyProfile: (profile) => getService().updateMyProfile(profile),
  joinGroup: (group) => getService().joinGroup(group),
  sendMessage: (message) => getService().sendMessage(message),
}

/** The chat of live rooms. Its promises reject if the service returns an error or can't be reached. */
export const chatClient = {
  ...lazyService,

  /** The user who logged in last. Signing out of the app doesn't log them out of the chat. */
  userID: '',

  /**
   * Resolves when the service accepts other calls, and rejects if it doesn't reply in time. The service rejects a login
   * while another one is in progress, so a login of the same user shares its result, and another user has to wait.
   */
  login(credentials: Credentials): Promise<void> {
    const { userID } = credentials
    if (pendingLogin?.userID === userID) return pendingLogin.result
    const previousLogin = Promise.resolve(pendingLogin?.result).catch(() => undefined)
    const login = (pendingLogin = { userID, result: previousLogin.then(() => performLogin(credentials)) })
    const onEnd = () => {
      if (pendingLogin === login) pendingLogin = undefined
    }
    login.result.then(onEnd, onEnd)
    return login.result
  },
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
