import { TYPES, type Payload } from '@/platform/chatTypes'
import { hasParticipants, broadcast } from '../core/chat'
import { defineControls } from '../core/endpoints'
import { createState } from '../core/state'

/** The viewers of the live rooms, who talk, like and give now and then as long as somebody is there to see it. */
const people = [
  '山间客', '云开见月', '拾光者', '南窗', '老茶馆', '半亩塘', '青灯', '小满', '阿沅', '远山近水', '砚边人', '一勺雪',
  '晚来风', '麦田', '听雨轩', '木石缘',
] // prettier-ignore

const remarks = [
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

interface Audience {
  /** Messages in a second; without it the audience keeps its own quiet time. */
  rate?: number
}

const audience = createState((): Audience => ({}))

const oneOf = <Item>(items: readonly Item[]) => items[Math.floor(Math.random() * items.length)]

let lately: string[] = []
/** Nobody repeats what has just been said. */
function remark() {
  const said = oneOf(remarks.filter((text) => !lately.includes(text)))
  lately = [...lately.slice(-12), said]
  return said
}

const custom = (data: string, description: string): [string, Payload] => [
  TYPES.MSG_CUSTOM,
  { data, description, extension: '' },
]

function deed(): [string, Payload] {
  const chance = Math.random()
  if (chance < 0.38) return custom('like', '点赞')
  // the small gifts are the usual ones
  if (chance < 0.44) return custom('gift', String(Math.floor(Math.random() ** 2.5 * 6)))
  return [TYPES.MSG_TEXT, { text: remark() }]
}

function act() {
  if (!hasParticipants()) return
  const nick = oneOf(people)
  broadcast({ nick, avatar: `/art/portrait-${30 + people.indexOf(nick)}.jpg` }, ...deed())
}

const QUIET = 2500
const LONGEST = 4500
const TICK = 50
let next = 0
let owed = 0

setInterval(() => {
  const { rate } = audience.value
  if (rate !== undefined) {
    for (owed += (rate * TICK) / 1000; owed >= 1; owed--) act()
    return
  }
  if (Date.now() < next) return
  next = Date.now() + QUIET + Math.random() * LONGEST
  act()
}, TICK).unref()

defineControls({
  /** How much the other viewers do: POST {rate} in messages a second, 0 for silence, nothing for their own pace. */
  audience: ({ rate }) => void (audience.value = { rate: rate === undefined ? undefined : Number(rate) }),
})
