import { NoticeType } from '@/domain/notice/records'
import type { Gift as GiftRow, Gifts } from '@/domain/series/records'
import { REJECTED, paginate, reject, defineEndpoints, requireUser, type JsonObject } from '../core/endpoints'
import { getAvatarUrl, findUserById, users } from '../core/users'
import { createState, nextId, now, formatServerTime } from '../core/state'
import { toFen } from './products'
import { notify } from './notices'
import { findCopyById, getCoverUrl, transferCopy, findPerson, type Copy } from './seriesLedger'
import { createPurchase } from './seriesOrders'

interface Gift {
  id: number
  copy: Copy
  giverId: number
  receiverId: number
  /** Id of the order with which the giver pays the transfer fee. */
  orderId: number
  /** Time at which the receiver got the copy. Until then, the giver can cancel the gift. */
  time?: number
}

/** Pending and completed gifts, newest first. */
export const gifts = createState((): Gift[] => [])

/** Fee in fen that the giver pays to transfer a copy. */
const GIFT_FEE = toFen(1)

function cancelPendingGift(copy: Copy) {
  if (copy.state === 'giving') copy.state = 'kept'
  gifts.value = gifts.value.filter((gift) => gift.copy !== copy || gift.time)
}

/** Creates a gift, unless the same gift is pending. The receiver gets the copy when the giver has paid the fee. */
export function startGift(copy: Copy, receiverId: number): Gift {
  const giverId = copy.ownerId
  const pendingGift = gifts.value.find((gift) => gift.copy === copy && !gift.time)
  if (pendingGift?.receiverId === receiverId) return pendingGift
  cancelPendingGift(copy)
  const gift: Gift = { id: nextId(), copy, giverId, receiverId, orderId: 0 }
  gift.orderId = createPurchase({
    userId: giverId,
    title: `《${copy.work.name}》#${copy.id} 转赠 ${findPerson(receiverId).nickname}`,
    series: copy.work.series,
    number: 1,
    amount: GIFT_FEE,
    isGift: true,
    isAvailable: () => gifts.value.includes(gift) && copy.ownerId === giverId,
    deliver() {
      completeGift(gift)
      notifyReceiver(gift)
    },
  })
  gifts.value.unshift(gift)
  copy.state = 'giving'
  return gift
}

export function completeGift(gift: Gift, time = now()) {
  gift.time = time
  transferCopy(gift.copy, gift.receiverId, '转赠', undefined, time)
}

const notifyReceiver = ({ copy, giverId, receiverId }: Gift) =>
  notify(receiverId, NoticeType.system, {
    title: '您收到一件数字作品',
    message: `${findPerson(giverId).nickname}将《${copy.work.name}》#${copy.id} 转赠给您，已放入您的系列收藏。`,
    link: '/seriesNft/pages/seriesCollect/seriesCollect',
  })

/** Lists the completed gifts that a user has given or received. */
function listGifts(
  roleField: 'giverId' | 'receiverId',
  userId: number,
  input: JsonObject,
  origin: string,
): Gifts {
  const ownGifts = gifts.value.filter((gift) => gift.time && gift[roleField] === userId)
  const { rows, total } = paginate(ownGifts, input)
  const toGiftRow = ({ id, copy, time, giverId, receiverId }: Gift): GiftRow => {
    const otherPerson = findPerson(roleField === 'giverId' ? receiverId : giverId)
    const pic = getAvatarUrl(otherPerson, origin)
    return {
      id,
      name: copy.work.name,
      seriesPic: getCoverUrl(copy.work.series, origin),
      createTime: formatServerTime(time!),
      ...(roleField === 'giverId'
        ? { seller: otherPerson.nickname, sellerPic: pic }
        : { buyer: otherPerson.nickname, buyerPic: pic }),
    }
  }
  return { data: rows.map(toGiftRow), total }
}

defineEndpoints({
  'series/user/:mobile': requireUser(({ pathParams: [mobile], origin }) =>
    users.value
      .filter((user) => user.mobile === mobile)
      .map((user) => ({ id: user.id, nickname: user.nickname, avatar: getAvatarUrl(user, origin) })),
  ),
  'series/give': requireUser(({ input, user, origin }) => listGifts('giverId', user.id, input, origin)),
  'series/gift': requireUser(({ input, user, origin }) => listGifts('receiverId', user.id, input, origin)),
  'series/give/:user/:copy': requireUser(({ pathParams: [receiver, copyId], user }) => {
    const copy = findCopyById(copyId)
    if (copy?.ownerId !== user.id) return reject(REJECTED, '您未持有该作品')
    if (copy.state === 'onSale') return reject(REJECTED, '该作品正在出售，请先下架')
    if (Number(receiver) === user.id) return reject(REJECTED, '不能转赠给自己')
    if (!findUserById(Number(receiver))) return reject(REJECTED, '该用户不存在')
    return startGift(copy, Number(receiver)).orderId
  }),
  'series/give/cancel/:copy': requireUser(({ pathParams: [copyId], user }) => {
    const copy = findCopyById(copyId)
    if (copy?.ownerId !== user.id) return reject(REJECTED, '该作品已转赠')
    cancelPendingGift(copy)
  }),
})
