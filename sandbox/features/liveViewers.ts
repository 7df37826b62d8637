import { TYPES, type MessagePayload } from '@/platform/chatTypes'
import { hasParticipants, broadcast } from '../core/chat'
import { defineControls } from '../core/endpoints'
import { createState } from '../core/state'

/** Names of simulated viewers, who send messages, likes and gifts while a real user is in a live room. */
const viewerNames = [
  '山间客', '云开见月', '拾光者', '南窗', '老茶馆', '半亩塘', '青灯', '小满', '阿沅', '远山近水', '砚边人', '一勺雪',
  '晚来风', '麦田', '听雨轩', '木石缘',
] // prettier-ignore

const chatTexts = [
  '刚进来，这件讲到哪了？',
  '这个角度看着真舒服',
  '光再往左边一点可以吗',
  '颜色比照片上好看',
  '老师讲得很细，学到了',
  '底部能翻过来看一下吗',
  '请问尺寸多大？',
  '放书房里应该很合适',
  '有没有小一点的',
  '上次买的那件已经到了，包得很结实',
  '这个做工是真下功夫',
  '可以再近一点看看细节吗',
  '喜欢，先收藏了',
  '第一次看，原来还有这么多讲究',
  '证书是跟着一起寄的吗？',
  '看得人心里静下来了',
  '送长辈合适吗',
  '这个价格可以的',
  '手上这件有几个颜色？',
  '平时要怎么打理？',
  '刚才那件还在吗',
  '越看越耐看',
  '等会儿还讲别的吗？',
  '线条真干净',
  '收到过一件，实物很有分量',
  '晚上好',
]

interface ViewerActivity {
  /** Messages per second. If missing, viewers send a message every few seconds. */
  rate?: number
}

const viewerActivity = createState((): ViewerActivity => ({}))

const pickRandom = <Item>(items: readonly Item[]) => items[Math.floor(Math.random() * items.length)]

let recentTexts: string[] = []
function pickChatText() {
  const chatText = pickRandom(chatTexts.filter((text) => !recentTexts.includes(text)))
  recentTexts = [...recentTexts.slice(-12), chatText]
  return chatText
}

const createCustomPayload = (data: string, description: string): [string, MessagePayload] => [
  TYPES.MSG_CUSTOM,
  { data, description, extension: '' },
]

function createRandomMessage(): [string, MessagePayload] {
  const randomValue = Math.random()
  if (randomValue < 0.38) return createCustomPayload('like', '点赞')
  // cheap gifts are more frequent
  if (randomValue < 0.44) return createCustomPayload('gift', String(Math.floor(Math.random() ** 2.5 * 6)))
  return [TYPES.MSG_TEXT, { text: pickChatText() }]
}

function sendRandomMessage() {
  if (!hasParticipants()) return
  const nick = pickRandom(viewerNames)
  broadcast({ nick, avatar: `/art/portrait-${30 + viewerNames.indexOf(nick)}.jpg` }, ...createRandomMessage())
}

const MIN_PAUSE_MS = 2500
const MAX_EXTRA_PAUSE_MS = 4500
/** Interval at which the sandbox checks whether a simulated viewer has to send a message. */
const TICK_MS = 50
let nextMessageTime = 0
let dueMessageCount = 0

setInterval(() => {
  const { rate } = viewerActivity.value
  if (rate !== undefined) {
    for (dueMessageCount += (rate * TICK_MS) / 1000; dueMessageCount >= 1; dueMessageCount--)
      sendRandomMessage()
    return
  }
  if (Date.now() < nextMessageTime) return
  nextMessageTime = Date.now() + MIN_PAUSE_MS + Math.random() * MAX_EXTRA_PAUSE_MS
  sendRandomMessage()
}, TICK_MS).unref()

defineControls({
  /**
   * Sets how many messages per second the simulated viewers send. Without `rate`, they send one every few seconds.
   */
  setViewerActivity: ({ rate }) =>
    void (viewerActivity.value = { rate: rate === undefined ? undefined : Number(rate) }),
})
