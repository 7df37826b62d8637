import type { plateOf } from '@/domain/museum/plate'
import { RoomType, type OwnRoom, type Room } from '@/domain/museum/records'
import { drawPlate } from '../art/plate'
import { defineControls, reject, defineEndpoints, requireUser, type Fields } from '../core/endpoints'
import { userById, userOf, users, type User } from '../core/users'
import { createState, nextId, now } from '../core/state'
import { artUrl, fen, findProduct, yuan } from './products'
import { payable } from './order'

interface Hall {
  id: number
  name: string
  profiles: string
  art: string
  type: RoomType
  /** Fen. */
  price: number
}

const hall = (
  id: number,
  name: string,
  art: string,
  profiles: string,
  price = 0,
  type: RoomType = price ? RoomType.forSale : RoomType.onShow,
): Hall => ({ id, name, art, profiles, price: fen(price), type })

const halls = createState(() => [
  hall(1, '松风阁', 'hall-0', '水墨山水与四君子。灯光只落在画上。'),
  hall(2, '绛云厅', 'hall-4', '一间红墙的油画厅，留给黄昏与果实。'),
  hall(3, '白盒子', 'hall-2', '当代版画六件，隔着足够的白。'),
  hall(4, '翰墨林', 'hall-5', '碑帖、条幅与手札，宜慢行。'),
  hall(5, '听雪堂', 'hall-6', '深灰的墙，七幅水墨。', 12800),
  hall(11, '青岚厅', 'hall-1', '墨绿墙面，正中一件大幅作品，两侧各两件。适合油画与瓷器，可题写馆名。', 3680),
  hall(12, '静夜厅', 'hall-3', '深蓝的夜色里，五件作品各有一盏灯。为书法与小幅水墨而设，可题写馆名。', 12800),
  hall(13, '黑 & 白', 'hall-14', '一间只有黑与白的展厅，容十件作品，可题写馆名。', 6800),
  hall(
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
  custName?: string
  /** The name plate over the door, as a PNG. */
  plate?: Buffer
}

const owned = createState((): Ownership[] => [{ userId: users.value[0].id, roomId: 5, custName: '听松书屋' }])

const ownershipOf = (user: User | undefined, roomId: unknown) =>
  owned.value.find((one) => one.userId === user?.id && one.roomId === Number(roomId))

const roomById = (id: unknown) => halls.value.find((room) => room.id === Number(id))

const siteOf = (origin: string, query: Record<string, string>) =>
  `${origin}/outside/museum/1?${new URLSearchParams(query)}`

const roomRow = ({ id, name, profiles, art, price }: Hall, origin: string): Room => ({
  id,
  name,
  profiles,
  price: yuan(price),
  coverPic: artUrl(origin, art),
  roomUrl: siteOf(origin, { roomId: String(id), name }),
})

function ownRow({ roomId, userId, custName }: Ownership, origin: string): OwnRoom {
  const { id, name, art } = roomById(roomId)!
  const query = { roomId: String(id), name: custName || name, owner: String(userId) }
  return {
    id,
    name,
    custName: custName ?? null,
    coverPic: artUrl(origin, art),
    roomOrderUrl: siteOf(origin, query),
  }
}

type Plate = ReturnType<typeof plateOf>

interface Purchase {
  id: number
  userId: number
  room: Hall
  payTime?: number
}

const purchases = createState((): Purchase[] => [])

function handOver(purchase: Purchase) {
  purchase.payTime = now()
  owned.value.unshift({ userId: purchase.userId, roomId: purchase.room.id })
}

payable('vrRoomOrderId', (id, user) => {
  const purchase = purchases.value.find((one) => one.id === id && one.userId === user.id)
  if (!purchase) return undefined
  const { room } = purchase
  return {
    title: `展馆 ${room.name}`,
    amount: purchase.payTime ? 0 : room.price,
    settle() {
      if (ownershipOf(user, room.id)) return false
      handOver(purchase)
    },
  }
})

const REFUSED = 700
/** Of this the platform says why. */
const NOT_FOR_SALE = 502

defineEndpoints({
  'vr/room/listShowOrCustomized': ({ input, user, origin }) => ({
    list: halls.value
      // what is owned is no longer for sale
      .filter(
        ({ id, type }) =>
          type === Number(input.roomType) && !(type === RoomType.forSale && ownershipOf(user, id)),
      )
      .map((room) => roomRow(room, origin)),
  }),
  'vr/room/myMuseum': requireUser(({ user, origin }) => ({
    list: owned.value.filter(({ userId }) => userId === user.id).map((one) => ownRow(one, origin)),
  })),
  'vr/room/details': ({ input, origin }) => {
    const room = roomById(input.roomId)
    return room ? roomRow(room, origin) : reject(REFUSED, '展馆不存在')
  },
  'vr/room/updateMyRoomName': requireUser(({ input, user }) => {
    const ownership = ownershipOf(user, input.id)
    if (!ownership) return reject(REFUSED, '您还没有这间展馆')
    ownership.custName = String(input.custName)
  }),
  'vr/name/img': ({ input }) => drawPlate(input as Plate),
  'vr/name/img/save': requireUser(async ({ input, user }) => {
    const ownership = ownershipOf(user, input.roomId)
    if (!ownership) return reject(REFUSED, '您还没有这间展馆')
    ownership.plate = await drawPlate(input as Plate)
  }),
  /** Each user has a room once; asked again for it, there is the same order. */
  'vr/room/buyRoom': requireUser(({ input, user }) => {
    const room = roomById(input.roomId)
    if (room?.type !== RoomType.forSale) return reject(NOT_FOR_SALE, '该展馆暂不出售')
    if (ownershipOf(user, room.id)) return reject(NOT_FOR_SALE, '您已拥有该展馆')
    let purchase = purchases.value.find((one) => one.userId === user.id && one.room === room)
    if (!purchase) purchases.value.push((purchase = { id: nextId(), userId: user.id, room }))
    if (room.price) return { id: purchase.id }
    handOver(purchase)
    return { id: purchase.id, type: 1 }
  }),
})

defineControls({
  /** Asks another price for a room: {id, price} in yuan. */
  room: ({ id, price }) => void (roomById(id)!.price = fen(Number(price))),
  /** All purchases of rooms, paid or not. */
  roomPurchases: () => purchases.value,
})

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const plain = (text: string) => text.replace(/[&<>"]/g, (sign) => escapes[sign])

/** Stands in for the museum's own site: "1" is a room, "private" the user's own, "detail/" a single piece. */
export function museumPage(place: string, { roomId, name, token, owner, goodsId }: Fields): string {
  const user = userOf(String(token ?? '')) ?? userById(Number(owner))
  const mine = owned.value.find(({ userId }) => userId === user?.id)
  const room = roomById(place === 'private' ? mine?.roomId : roomId) ?? halls.value[0]
  const piece = place === 'detail/' ? findProduct(goodsId) : undefined
  const art = piece ? `${piece.work.art}-0` : room.art
  const { custName, plate } = ownershipOf(user, room.id) ?? {}
  const title = String(piece?.name ?? name ?? (custName || room.name))
  const board = plate ? `<b><img src="data:image/png;base64,${plate.toString('base64')}" alt=""></b>` : ''
  return `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>${plain(title)}</title>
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
${board}<main class="${piece ? 'piece' : ''}"><img src="/art/${art}.jpg" alt=""></main>
<footer>${plain(title)}</footer>
<script>
  const main = document.querySelector('main')
  const image = document.querySelector('main img')
  const centre = () => (main.scrollLeft = (main.scrollWidth - main.clientWidth) / 2)
  image.complete ? centre() : (image.onload = centre)
  // a mouse has to drag what a finger pushes
  image.draggable = false
  main.onpointermove = ({ buttons, movementX, pointerType }) =>
    buttons && pointerType === 'mouse' && (main.scrollLeft -= movementX)
</script></html>`
}
