import type { toNameplate } from '@/domain/museum/nameplate'
import { RoomType, type OwnRoom, type Room } from '@/domain/museum/records'
import { drawNameplate } from '../art/nameplate'
import {
  REJECTED,
  defineControls,
  reject,
  defineEndpoints,
  requireUser,
  type JsonObject,
} from '../core/endpoints'
import { findUserById, findUserByToken, users, type User } from '../core/users'
import { createState, nextId, now } from '../core/state'
import { getArtUrl, toFen, findProduct, toYuan } from './products'
import { definePayable } from './order'

interface MuseumRoom {
  id: number
  name: string
  /** Description. */
  profiles: string
  imageKey: string
  type: RoomType
  /** In fen. */
  price: number
}

const createRoom = (
  id: number,
  name: string,
  imageKey: string,
  profiles: string,
  price = 0,
  type: RoomType = price ? RoomType.forSale : RoomType.openToVisitors,
): MuseumRoom => ({ id, name, imageKey, profiles, price: toFen(price), type })

const rooms = createState(() => [
  createRoom(1, '松风阁', 'hall-0', '水墨山水与四君子。灯光只落在画上。'),
  createRoom(2, '绛云厅', 'hall-4', '一间红墙的油画厅，留给黄昏与果实。'),
  createRoom(3, '白盒子', 'hall-2', '当代版画七件，隔着足够的白。'),
  createRoom(4, '翰墨林', 'hall-5', '碑帖、条幅与手札，宜慢行。'),
  createRoom(5, '听雪堂', 'hall-6', '深灰的墙，七幅水墨。', 12800),
  createRoom(
    11,
    '青岚厅',
    'hall-1',
    '墨绿墙面，正中一件大幅作品，两侧各一件。适合油画与瓷器，可题写馆名。',
    3680,
  ),
  createRoom(
    12,
    '静夜厅',
    'hall-3',
    '深蓝的夜色里，三件作品各有一盏灯。为书法与小幅水墨而设，可题写馆名。',
    12800,
  ),
  createRoom(13, '黑 & 白', 'hall-14', '一间只有黑与白的展厅，容七件作品，可题写馆名。', 6800),
  createRoom(
    14,
    '初见小室',
    'hall-7',
    '送给每位新藏家的第一间展馆，陈列三件作品，可题写馆名。',
    0,
    RoomType.forSale,
  ),
])

interface Ownership {
  userId: number
  roomId: number
  /** The owner's own name for the room. */
  custName?: string
  /** The nameplate above the entrance, as a PNG image. */
  nameplate?: Buffer
}

const ownerships = createState((): Ownership[] => [
  { userId: users.value[0].id, roomId: 5, custName: '听松书屋' },
])

const findOwnership = (user: User | undefined, roomId: unknown) =>
  ownerships.value.find((ownership) => ownership.userId === user?.id && ownership.roomId === Number(roomId))

const findRoomById = (id: unknown) => rooms.value.find((room) => room.id === Number(id))

const createMuseumUrl = (origin: string, query: Record<string, string>) =>
  `${origin}/outside/museum/1?${new URLSearchParams(query)}`

const toRoomRow = ({ id, name, profiles, imageKey, price }: MuseumRoom, origin: string): Room => ({
  id,
  name,
  profiles,
  price: toYuan(price),
  coverPic: getArtUrl(origin, imageKey),
  roomUrl: createMuseumUrl(origin, { roomId: String(id), name }),
})

function toOwnRoomRow({ roomId, userId, custName }: Ownership, origin: string): OwnRoom {
  const { id, name, imageKey } = findRoomById(roomId)!
  const query = { roomId: String(id), name: custName || name, owner: String(userId) }
  return {
    id,
    name,
    custName: custName ?? null,
    coverPic: getArtUrl(origin, imageKey),
    roomOrderUrl: createMuseumUrl(origin, query),
  }
}

type NameplateInput = ReturnType<typeof toNameplate>

interface RoomPurchase {
  id: number
  userId: number
  room: MuseumRoom
  payTime?: number
}

const roomPurchases = createState((): RoomPurchase[] => [])

function deliverRoom(purchase: RoomPurchase) {
  purchase.payTime = now()
  ownerships.value.unshift({ userId: purchase.userId, roomId: purchase.room.id })
}

definePayable('vrRoomOrderId', (id, user) => {
  const purchase = roomPurchases.value.find((purchase) => purchase.id === id && purchase.userId === user.id)
  if (!purchase) return undefined
  const { room } = purchase
  return {
    title: `展馆 ${room.name}`,
    amount: purchase.payTime ? 0 : room.price,
    settle() {
      if (findOwnership(user, room.id)) return false
      deliverRoom(purchase)
    },
  }
})

/** The `errno` for a room that can't be bought. The app shows the user the message that comes with it. */
const NOT_FOR_SALE = 502

defineEndpoints({
  'vr/room/listShowOrCustomized': ({ input, user, origin }) => ({
    list: rooms.value
      // don't offer rooms that the user already owns
      .filter(
        ({ id, type }) =>
          type === Number(input.roomType) && !(type === RoomType.forSale && findOwnership(user, id)),
      )
      .map((room) => toRoomRow(room, origin)),
  }),
  'vr/room/myMuseum': requireUser(({ user, origin }) => ({
    list: ownerships.value
      .filter(({ userId }) => userId === user.id)
      .map((ownership) => toOwnRoomRow(ownership, origin)),
  })),
  'vr/room/details': ({ input, origin }) => {
    const room = findRoomById(input.roomId)
    return room ? toRoomRow(room, origin) : reject(REJECTED, '展馆不存在')
  },
  'vr/room/updateMyRoomName': requireUser(({ input, user }) => {
    const ownership = findOwnership(user, input.id)
    if (!ownership) return reject(REJECTED, '您还没有这间展馆')
    ownership.custName = String(input.custName)
  }),
  'vr/name/img': ({ input }) => drawNameplate(input as NameplateInput),
  'vr/name/img/save': requireUser(async ({ input, user }) => {
    const ownership = findOwnership(user, input.roomId)
    if (!ownership) return reject(REJECTED, '您还没有这间展馆')
    ownership.nameplate = await drawNameplate(input as NameplateInput)
  }),
  /**
   * Creates a purchase, which the user pays for afterwards. Until the payment, repeated requests return the same
   * purchase. A free room belongs to the user at once; the reply then contains `type: 1`.
   */
  'vr/room/buyRoom': requireUser(({ input, user }) => {
    const room = findRoomById(input.roomId)
    if (room?.type !== RoomType.forSale) return reject(NOT_FOR_SALE, '该展馆暂不出售')
    if (findOwnership(user, room.id)) return reject(NOT_FOR_SALE, '您已拥有该展馆')
    let purchase = roomPurchases.value.find(
      (purchase) => purchase.userId === user.id && purchase.room === room,
    )
    if (!purchase) roomPurchases.value.push((purchase = { id: nextId(), userId: user.id, room }))
    if (room.price) return { id: purchase.id }
    deliverRoom(purchase)
    return { id: purchase.id, type: 1 }
  }),
})

defineControls({
  /** `price` is in yuan. */
  setRoomPrice: ({ id, price }) => void (findRoomById(id)!.price = toFen(Number(price))),
  /** Includes unpaid purchases. */
  listRoomPurchases: () => roomPurchases.value,
})

const htmlEscapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (character) => htmlEscapes[character])

/** Simulates the museum's website. `page` is "1" for a room, "private" for the user's own room or "detail/" for an artwork. */
export function renderMuseumPage(page: string, { roomId, name, token, owner, goodsId }: JsonObject): string {
  const user = findUserByToken(String(token ?? '')) ?? findUserById(Number(owner))
  const ownership = ownerships.value.find(({ userId }) => userId === user?.id)
  const room = findRoomById(page === 'private' ? ownership?.roomId : roomId) ?? rooms.value[0]
  const product = page === 'detail/' ? findProduct(goodsId) : undefined
  const imageKey = product ? `${product.artwork.imageKey}-0` : room.imageKey
  const { custName, nameplate } = findOwnership(user, room.id) ?? {}
  const title = String(product?.name ?? name ?? (custName || room.name))
  const nameplateHtml = nameplate
    ? `<b><img src="data:image/png;base64,${nameplate.toString('base64')}" alt=""></b>`
    : ''
  return `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
  body { margin: 0; background: #0d1112; color: #f1ece4; font: 15px/1.6 "Noto Serif CJK SC", "Songti SC", serif }
  main { height: 100vh; overflow: auto hidden; scrollbar-width: none; cursor: grab }
  img { display: block; height: 100%; max-width: none }
  main.piece img { box-sizing: border-box; width: 100%; padding: 48px 32px; object-fit: contain }
  footer { position: fixed; right: 0; bottom: 0; left: 0; padding: 72px 24px 32px; text-align: center; letter-spacing: 2px;
    background: linear-gradient(transparent, #0009); pointer-events: none }
  b { position: fixed; top: 24px; left: 50%; padding: 6px 16px; border: 3px solid #a9814c; background: #5a3b29; transform: translateX(-50%) }
  b img { width: 270px; height: 80px }
</style>
${nameplateHtml}<main class="${product ? 'piece' : ''}"><img src="/art/${imageKey}.jpg" alt=""></main>
<footer>${escapeHtml(title)}</footer>
<script>
  const main = document.querySelector('main')
  const image = document.querySelector('main img')
  const centre = () => (main.scrollLeft = (main.scrollWidth - main.clientWidth) / 2)
  image.complete ? centre() : (image.onload = centre)
  // touch scrolling works natively; this adds dragging with a mouse
  image.draggable = false
  main.onpointermove = ({ buttons, movementX, pointerType }) =>
    buttons && pointerType === 'mouse' && (main.scrollLeft -= movementX)
</script></html>`
}
