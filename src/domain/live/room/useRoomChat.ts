import { onHide, onShow, onUnload } from '@dcloudio/uni-app'
import { reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { updateMyProfile } from '@/domain/account/chat'
import { isPlatformName } from '@/domain/account/rules'
import { EVENT, chatClient, TYPES, type ChatMessage } from '@/platform/chatClient'
import { apiTable } from '@/utils/apiTable'
import { showToast } from '@/utils/feedback'
import { isTrustedImageUrl } from '@/utils/hosts'
import { withTimeout, TIMED_OUT } from '@/utils/timeouts'
import { NOT_SIGNED_IN, request } from '@/utils/request'
import { session } from '@/utils/session'
import { useRollingList } from './rollingList'
import { giftlist, type Gift } from './gifts'

export interface ChatLine {
  id: number | string
  avatar: string
  name: string
  content: string
}

export interface GiftBanner {
  userName: string
  userAvatar: string
  giftObj: Gift
}

/** Why the chat has put the user out. */
const kickedOutReason: Record<string, string> = {
  [TYPES.KICKED_OUT_MULT_ACCOUNT]: '由于多实例登录',
  [TYPES.KICKED_OUT_MULT_DEVICE]: '由于多设备登录',
  [TYPES.KICKED_OUT_USERSIG_EXPIRED]: '由于 userSig 过期',
  [TYPES.KICKED_OUT_REST_API]: '由于 REST API kick 接口踢出',
}

/** More than a line of the chat shows: whoever speaks may send any length. */
const LONGEST = 300
const LONGEST_NAME = 32

/**
 * What others say, as it is shown. They choose their names and pictures themselves: the platform's own name is for what
 * the service says, and no picture tells its host who is watching.
 */
function heard({ type, payload, nick, avatar }: ChatMessage) {
  const name = (nick ?? '').slice(0, LONGEST_NAME)
  return {
    name: type !== TYPES.MSG_GRP_TIP && isPlatformName(name) ? '藏友' : name,
    avatar: isTrustedImageUrl(avatar ?? '') ? avatar : '',
    content: (payload.text ?? '').slice(0, LONGEST),
  }
}

const LINES = 40
const BANNERS = 5
const BANNER_LIFE = 3000
const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 15_000

/** `out`: nobody is signed in; `lost`: on its way back; `kicked`: the user has to sign in again. */
export type ChatState = 'out' | 'joining' | 'in' | 'lost' | 'kicked'

type Joined = 'in' | 'out' | 'lost'

/**
 * The chat of the live rooms as long as a room is open. It joins with each show, and by itself again when the
 * connection was lost.
 */
export function useRoomChat(hear: { joined(isArrival: boolean): void; liked(): void }) {
  const lines = useRollingList<ChatLine>(LINES)
  const banners = useRollingList<GiftBanner>(BANNERS, BANNER_LIFE)
  const chat = reactive({
    state: 'out' as ChatState,
    lines: lines.rows,
    banners: banners.rows,
    addLine: lines.add,
    /** Joins once more; false when that leads nowhere now. */
    enter,
    say,
    give,
    like,
  })

  let onScreen = false
  let entering: Promise<Joined> | undefined
  let pause = FIRST_PAUSE
  let again: ReturnType<typeof setTimeout> | undefined
  let sdkReady: (() => void) | undefined

  const message = (payload: object) => ({
    to: globalData.groupId,
    conversationType: TYPES.CONV_GROUP,
    payload,
  })

  async function logIn() {
    const { userId } = session.user
    const reply = await request(apiTable.getIMUserSig)
    if (reply.errno === NOT_SIGNED_IN) return 'out'
    if (reply.errno !== 0) return 'lost'
    // a group takes nobody before the service is ready
    const ready = new Promise<void>((resolve) => (sdkReady = resolve))
    const { data } = await withTimeout(chatClient.login({ userID: String(userId), userSig: reply.data }))
    if (!data.repeatLogin) {
      await withTimeout(ready)
      void updateMyProfile(session.user)
    }
    const group = { groupID: globalData.groupId, type: TYPES.GRP_AVCHATROOM }
    const { status } = (await withTimeout(chatClient.joinGroup(group))).data
    return status === TYPES.JOIN_STATUS_WAIT_APPROVAL ? 'lost' : 'in'
  }

  async function join(isArrival: boolean) {
    if (chat.state !== 'in') chat.state = chat.state === 'lost' ? 'lost' : 'joining'
    const state = await logIn().catch((reason: unknown): Joined => {
      console.warn('chat not joined:', reason)
      return 'lost'
    })
    chat.state = state
    if (state === 'in') {
      pause = FIRST_PAUSE
      hear.joined(isArrival)
    }
    if (state === 'lost') comeBack()
    return state
  }

  /** One at a time; `isArrival`: the viewer has come, or come back. */
  async function enter(isArrival = false): Promise<boolean> {
    clearTimeout(again)
    if (!session.hasLogin) {
      if (chat.state !== 'kicked') chat.state = 'out'
      return false
    }
    entering ??= join(isArrival).finally(() => (entering = undefined))
    return (await entering) === 'in'
  }

  function comeBack() {
    clearTimeout(again)
    if (!onScreen) return
    again = setTimeout(enter, pause)
    pause = Math.min(pause * 2, LONGEST_PAUSE)
  }

  /** Says a text to everybody; false when it was not heard, nothing when nobody knows. */
  async function say(text: string): Promise<boolean | undefined> {
    const { userId = '', avatarUrl = '', nickName = '' } = session.user
    const send = async () => {
      const { data } = await chatClient.sendMessage(chatClient.createTextMessage(message({ text })))
      const content = data.message.payload.text ?? text
      lines.add({ id: userId, avatar: avatarUrl, name: nickName, content })
      return true
    }
    try {
      return await withTimeout(send())
    } catch (reason) {
      console.warn('not said:', reason)
      // the others may have it: not said twice
      if (reason === TIMED_OUT) {
        void enter()
        return undefined
      }
      return (await enter()) && (await withTimeout(send()).catch(() => false))
    }
  }

  async function give(gift: Gift): Promise<boolean> {
    const payload = { data: 'gift', description: String(gift.id - 1), extension: '' }
    try {
      const { data } = await withTimeout(
        chatClient.sendMessage(chatClient.createCustomMessage(message(payload))),
      )
      showGift(data.message)
      return true
    } catch {
      return false
    }
  }

  function like() {
    if (chat.state !== 'in') return
    const payload = { data: 'like', description: '点赞', extension: '' }
    chatClient.sendMessage(chatClient.createCustomMessage(message(payload))).catch(() => undefined)
  }

  function showGift(message: ChatMessage) {
    const giftObj = giftlist[Number(message.payload.description)]
    const { name: userName, avatar: userAvatar } = heard(message)
    if (giftObj) banners.add({ userName, userAvatar, giftObj })
  }

  function onMessages({ data }: { data: ChatMessage[] }) {
    for (const one of data) {
      const { type, payload, random } = one
      if (type === TYPES.MSG_CUSTOM) {
        if (payload.data === 'gift') showGift(one)
        else hear.liked()
      } else if (type === TYPES.MSG_TEXT || (type === TYPES.MSG_GRP_TIP && payload.text)) {
        lines.add({ id: random, ...heard(one) })
      }
    }
  }
  const onReady = () => sdkReady?.()
  function onNotReady() {
    if (chat.state !== 'in') return
    chat.state = 'lost'
    comeBack()
  }
  function onKickedOut({ data }: { data: { type: string } }) {
    clearTimeout(again)
    session.end()
    chat.state = 'kicked'
    showToast(`${kickedOutReason[data.type] ?? ''}被踢出，请重新登录。`)
  }
  function onNetwork({ isConnected }: { isConnected: boolean }) {
    if (isConnected && onScreen && chat.state === 'lost') void enter()
  }

  chatClient.on(EVENT.MESSAGE_RECEIVED, onMessages)
  chatClient.on(EVENT.SDK_READY, onReady)
  chatClient.on(EVENT.SDK_NOT_READY, onNotReady)
  chatClient.on(EVENT.KICKED_OUT, onKickedOut)
  uni.onNetworkStatusChange(onNetwork)
  onShow(() => {
    onScreen = true
    pause = FIRST_PAUSE
    void enter(true)
  })
  onHide(() => {
    onScreen = false
    clearTimeout(again)
  })
  onUnload(() => {
    onScreen = false
    clearTimeout(again)
    chatClient.off(EVENT.MESSAGE_RECEIVED, onMessages)
    chatClient.off(EVENT.SDK_READY, onReady)
    chatClient.off(EVENT.SDK_NOT_READY, onNotReady)
    chatClient.off(EVENT.KICKED_OUT, onKickedOut)
    uni.offNetworkStatusChange(onNetwork)
  })

  return chat
}
