import { NoticeType } from '@/domain/notice/records'
import type { Gift as GiftRow, Gifts } from '@/domain/series/records'
import { paginate, reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { avatarOf, userById, users } from '../core/users'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { fen } from './products'
import { notify } from './notices'
import { copyById, coverOf, handOver, personOf, type Copy } from './seriesLedger'
import { openPurchase } from './seriesOrders'

interface Gift {
  id: number
  copy: Copy
  giverId: number
  receiverId: number
  /** Id of the order for its fee. */
  orderId: number
  /** When it went over; until then the giver can take it back. */
  time?: number
}

/** Newest first. */
export const gifts = createState((): Gift[] => [])

const FEE = fen(1)
const REFUSED = 700

function takeBack(copy: Copy) {
  if (copy.state === 'giving') copy.state = 'kept'
  gifts.value = gifts.value.filter((one) => one.copy !== copy || one.time)
}

/** The copy goes over once the fee is paid. */
export function give(copy: Copy, receiverId: number): Gift {
  const giverId = copy.ownerId
  const waiting = gifts.value.find((one) => one.copy === copy && !one.time)
  if (waiting?.receiverId === receiverId) return waiting
  takeBack(copy)
  const gift: Gift = { id: nextId(), copy, giverId, receiverId, orderId: 0 }
  gift.orderId = openPurchase({
    userId: giverId,
    title: `《${copy.work.name}》#${copy.id} 转赠 ${personOf(receiverId).nickname}`,
    series: copy.work.series,
    number: 1,
    amount: FEE,
    isGift: true,
    isOpen: () => gifts.value.includes(gift) && copy.ownerId === giverId,
    deliver() {
      goOver(gift)
      tell(gift)
    },
  })
  gifts.value.unshift(gift)
  copy.state = 'giving'
  return gift
}

export function goOver(gift: Gift, time = now()) {
  gift.time = time
  handOver(gift.copy, gift.receiverId, '转赠', undefined, time)
}

const tell = ({ copy, giverId, receiverId }: Gift) =>
  notify(receiverId, NoticeType.system, {
    title: '您收到一件数字作品',
    message: `${personOf(giverId).nickname}将《${copy.work.name}》#${copy.id} 转赠给您，已放入您的系列收藏。`,
    link: '/seriesNft/pages/seriesCollect/seriesCollect',
  })

/** What went over from one side to the other, with who stands on the other side. */
function giftsOf(side: 'giverId' | 'receiverId', userId: number, input: Fields, origin: string): Gifts {
  const mine = gifts.value.filter((one) => one.time && one[side] === userId)
  const { rows, total } = paginate(mine, input)
  const rowOf = ({ id, copy, time, giverId, receiverId }: Gift): GiftRow => {
    const other = personOf(side === 'giverId' ? receiverId : giverId)
    const pic = avatarOf(other, origin)
    return {
      id,
      name: copy.work.name,
      seriesPic: coverOf(copy.work.series, origin),
      createTime: formatServerTime(time!),
      ...(side === 'giverId'
        ? { seller: other.nickname, sellerPic: pic }
        : { buyer: other.nickname, buyerPic: pic }),
    }
  }
  return { data: rows.map(rowOf), total }
}

defineEndpoints({
  'series/user/:mobile': requireUser(({ values: [mobile], origin }) =>
    users.value
      .filter((user) => user.mobile === mobile)
      .map((user) => ({ id: user.id, nickname: user.nickname, avatar: avatarOf(user, origin) })),
  ),
  'series/give': requireUser(({ input, user, origin }) => giftsOf('giverId', user.id, input, origin)),
  'series/gift': requireUser(({ input, user, origin }) => giftsOf('receiverId', user.id, input, origin)),
  'series/give/:user/:copy': requireUser(({ values: [receiver, copyId], user }) => {
    const copy = copyById(copyId)
    if (copy?.ownerId !== user.id) return reject(REFUSED, '您未持有该作品')
    if (copy.state === 'onSale') return reject(REFUSED, '该作品正在出售，请先下架')
    if (Number(receiver) === user.id) return reject(REFUSED, '不能转赠给自己')
    if (!userById(Number(receiver))) return reject(REFUSED, '该用户不存在')
    return give(copy, Number(receiver)).orderId
  }),
  'series/give/cancel/:copy': requireUser(({ values: [copyId], user }) => {
    const copy = copyById(copyId)
    if (copy?.ownerId !== user.id) return reject(REFUSED, '该作品已转赠')
    takeBack(copy)
  }),
})
