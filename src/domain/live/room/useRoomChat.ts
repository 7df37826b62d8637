import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { updateMyProfile } from '@/domain/account/chat'
import { isReservedName } from '@/domain/account/validation'
import { EVENT, chatClient, TYPES, type ChatMessage } from '@/platform/chatClient'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { isTrustedImageUrl } from '@/utils/hosts'
import { withTimeout, TIMED_OUT } from '@/utils/timeouts'
import { NOT_SIGNED_IN, request } from '@/utils/request'
import { session } from '@/utils/session'
import { useRollingList } from './rollingList'
import { gifts, type Gift } from './gifts'

export interface ChatLine {
  id: number | string
  avatar: string
  name: string
  content: string
}

export interface GiftBanner {
  userName: string
  userAvatar: string
  gift: Gift
}

/** Explains to the user why the chat service has signed them out. */
const kickedOutReasons: Record<string, string> = {
  [TYPES.KICKED_OUT_MULT_ACCOUNT]: '由于多实例登录',
  [TYPES.KICKED_OUT_MULT_DEVICE]: '由于多设备登录',
  [TYPES.KICKED_OUT_USERSIG_EXPIRED]: '由于 userSig 过期',
  [TYPES.KICKED_OUT_REST_API]: '由于 REST API kick 接口踢出',
}

/** Longer messages of other users are truncated, because the chat service accepts texts of any length. */
const MAX_TEXT_LENGTH = 300
const MAX_NAME_LENGTH = 32

/**
 * Makes a received message safe to display. Only system messages may use the name of the platform, because other users
 * could deceive viewers with it. Avatars from unknown hosts are removed, because such hosts could track viewers.
 */
function sanitizeMessage({ type, payload, nick, avatar }: ChatMessage) {
  const name = (nick ?? '').slice(0, MAX_NAME_LENGTH)
  return {
    name: type !== TYPES.MSG_GRP_TIP && isReservedName(name) ? '藏友' : name,
    avatar: isTrustedImageUrl(avatar ?? '') ? avatar : '',
    content: (payload.text ?? '').slice(0, MAX_TEXT_LENGTH),
  }
}

const isText = ({ type, payload }: ChatMessage) =>
  type === TYPES.MSG_TEXT || (type === TYPES.MSG_GRP_TIP && !!payload.text)

const MAX_LINES = 40
const MAX_BANNERS = 5
const BANNER_LIFETIME_MS = 3000
const MIN_RETRY_DELAY_MS = 1000
const MAX_RETRY_DELAY_MS = 15_000

/**
 * `out`: the user is not signed in; `in`: the user has joined the chat; `lost`: the app is reconnecting; `kicked`: the
 * chat service has signed the user out.
 */
export type ChatState = 'out' | 'joining' | 'in' | 'lost' | 'kicked'

type JoinResult = 'in' | 'out' | 'lost' | 'kicked'

/**
 * The chat, which all live rooms share. Joins the chat whenever the page is shown, and again after the connection was
 * lost. `isArrival` is true if the user has just opened the page or returned to it, and false after a lost connection.
 */
export function useRoomChat(listeners: { onJoined(isArrival: boolean): void; onLiked(): void }) {
  const lines = useRollingList<ChatLine>(MAX_LINES)
  const banners = useRollingList<GiftBanner>(MAX_BANNERS, BANNER_LIFETIME_MS)
  const chat = reactive({
    state: 'out' as ChatState,
    lines: lines.rows,
    banners: banners.rows,
    connect,
    sendText,
    sendGift,
    sendLike,
  })

  /** The user for whom the app has joined the chat, or is joining it. */
  let userID = ''
  let isOnScreen = false
  /** The latest texts that arrived while the page was covered. */
  let missedTexts: ChatMessage[] = []
  let pendingJoin: Promise<JoinResult> | undefined
  /** Ends the pending join when the chat service signs the user out. Its request never settles after a sign-out. */
  let endJoin = () => {}
  let retryDelay = MIN_RETRY_DELAY_MS
  let reconnectTimer: ReturnType<typeof setTimeout> | undefined

  const createMessage = (payload: object) => ({
    to: globalData.chatGroupId,
    conversationType: TYPES.CONV_GROUP,
    payload,
  })

  async function logInToChat() {
    userID = String(session.user.userId)
    const reply = await request(apiTable.getIMUserSig)
    if (reply.errno === NOT_SIGNED_IN) return 'out'
    if (reply.errno !== 0) return 'lost'
    await chatClient.login({ userID, userSig: reply.data })
    // users who were already logged in may have changed their name or picture
    void updateMyProfile(session.user)
    const group = { groupID: globalData.chatGroupId, type: TYPES.GRP_AVCHATROOM }
    const { status } = (await withTimeout(chatClient.joinGroup(group))).data
    return status === TYPES.JOIN_STATUS_WAIT_APPROVAL ? 'lost' : 'in'
  }

  async function join(isArrival: boolean) {
    if (chat.state !== 'in') chat.state = chat.state === 'lost' ? 'lost' : 'joining'
    const kickedOut = new Promise<'kicked'>((resolve) => (endJoin = () => resolve('kicked')))
    const state = await Promise.race([logInToChat(), kickedOut]).catch((reason: unknown): JoinResult => {
      console.warn('chat not joined:', reason)
      return 'lost'
    })
    chat.state = state
    if (state === 'in') {
      retryDelay = MIN_RETRY_DELAY_MS
      listeners.onJoined(isArrival)
    }
    if (state === 'lost') scheduleReconnect()
    return state
  }

  /** Joins the chat, or waits if the app is already joining it. Resolves with true after a success. */
  async function connect(isArrival = false): Promise<boolean> {
    clearTimeout(reconnectTimer)
    if (!session.isSignedIn) {
      if (chat.state !== 'kicked') chat.state = 'out'
      return false
    }
    pendingJoin ??= join(isArrival).finally(() => (pendingJoin = undefined))
    return (await pendingJoin) === 'in'
  }

  function scheduleReconnect() {
    clearTimeout(reconnectTimer)
    if (!isOnScreen) return
    reconnectTimer = setTimeout(connect, retryDelay)
    retryDelay = Math.min(retryDelay * 2, MAX_RETRY_DELAY_MS)
  }

  /**
   * Resolves with true if the text was sent, with false if it was not sent, and with undefined if the result is
   * unknown.
   */
  async function sendText(text: string): Promise<boolean | undefined> {
    const { userId = '', avatarUrl = '', nickName = '' } = session.user
    // before the app has joined, the chat service could send the text under the name of the phone's previous user
    if (chat.state !== 'in' && !(await connect())) return false
    const send = async () => {
      const { data } = await chatClient.sendMessage(chatClient.createTextMessage(createMessage({ text })))
      const content = data.message.payload.text ?? text
      lines.add({ id: userId, avatar: avatarUrl, name: nickName, content })
      return true
    }
    try {
      return await withTimeout(send())
    } catch (reason) {
      console.warn('message not sent:', reason)
      // After a timeout, the message is not sent again, because it may have arrived.
      if (reason === TIMED_OUT) {
        void connect()
        return undefined
      }
      return (await connect()) && (await withTimeout(send()).catch(() => false))
    }
  }

  async function sendGift(gift: Gift): Promise<boolean> {
    const payload = { data: 'gift', description: String(gift.id - 1), extension: '' }
    try {
      // the app may still be joining the chat, for example because the user has just signed in to send the gift
      if (chat.state !== 'in' && !(await withTimeout(connect()))) return false
      const { data } = await withTimeout(
        chatClient.sendMessage(chatClient.createCustomMessage(createMessage(payload))),
      )
      showGift(data.message)
      return true
    } catch {
      return false
    }
  }

  function sendLike() {
    if (chat.state !== 'in') return
    const payload = { data: 'like', description: '点赞', extension: '' }
    chatClient.sendMessage(chatClient.createCustomMessage(createMessage(payload))).catch(() => undefined)
  }

  function showGift(message: ChatMessage) {
    const gift = gifts[Number(message.payload.description)]
    const { name: userName, avatar: userAvatar } = sanitizeMessage(message)
    if (gift) banners.add({ userName, userAvatar, gift })
  }

  function onMessages({ data }: { data: ChatMessage[] }) {
    // Updating a covered page would cost battery and data. Its texts wait until the user returns, but gifts and likes
    // are dropped, because they are only displayed for a few seconds.
    if (!isOnScreen) return void (missedTexts = [...missedTexts, ...data.filter(isText)].slice(-MAX_LINES))
    for (const message of data) {
      if (isText(message)) lines.add({ id: message.random, ...sanitizeMessage(message) })
      else if (message.type === TYPES.MSG_CUSTOM) {
        if (message.payload.data === 'gift') showGift(message)
        else listeners.onLiked()
      }
    }
  }
  function onNotReady() {
    if (chat.state !== 'in') return
    chat.state = 'lost'
    scheduleReconnect()
  }
  function onKickedOut({ data }: { data: { type: string } }) {
    // this may concern the phone's previous user, who stays logged in to the chat until the current one has joined
    if (chatClient.userID !== userID) return
    clearTimeout(reconnectTimer)
    session.clear()
    chat.state = 'kicked'
    endJoin()
    showToast(`${kickedOutReasons[data.type] ?? ''}被踢出，请重新登录。`)
  }
  function onNetworkChange({ isConnected }: { isConnected: boolean }) {
    if (isConnected && isOnScreen && chat.state === 'lost') void connect()
  }

  chatClient.on(EVENT.MESSAGE_RECEIVED, onMessages)
  chatClient.on(EVENT.SDK_NOT_READY, onNotReady)
  chatClient.on(EVENT.KICKED_OUT, onKickedOut)
  uni.onNetworkStatusChange(onNetworkChange)
  onShow(() => {
    isOnScreen = true
    onMessages({ data: missedTexts })
    missedTexts = []
    retryDelay = MIN_RETRY_DELAY_MS
    void connect(true)
  })
  onHide(() => {
    isOnScreen = false
    clearTimeout(reconnectTimer)
  })
  onUnload(() => {
    isOnScreen = false
    clearTimeout(reconnectTimer)
    chatClient.off(EVENT.MESSAGE_RECEIVED, onMessages)
    chatClient.off(EVENT.SDK_NOT_READY, onNotReady)
    chatClient.off(EVENT.KICKED_OUT, onKickedOut)
    uni.offNetworkStatusChange(onNetworkChange)
  })

  return chat
}
