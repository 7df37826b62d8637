import { Allotment, type GroupBuyRow } from '@/domain/groupBuy/records'
import { NoticeType } from '@/domain/notice/records'
import { PointsKind } from '@/domain/points/records'
import { brands } from '../catalogue'
import { control, page, refuse, serve, signedIn, whole } from '../core/endpoints'
import { users } from '../core/users'
import { at, DAY, held, nextId, now, timeText } from '../core/world'
import { allot } from './allotment'
import { artUrl, goods, goodsById, type Goods, type GroupBuy } from './goods'
import { notify } from './notices'
import { movePoints } from './pointsBook'

interface Application {
  id: number
  userId: number
  goodsId: number
  time: number
  pointsPrice: number
  count: number
  /** Sheets won, once they are allotted. */
  won?: number
}

type GroupBuyGoods = Goods & { groupBuy: GroupBuy }
const isGroupBuy = (one: Goods | undefined): one is GroupBuyGoods => one?.groupBuy !== undefined

/** Takes the points and keeps the application; false when there are not enough. */
function apply(
  list: Application[],
  userId: number,
  { id: goodsId, groupBuy: { pointsPrice } }: GroupBuyGoods,
  count: number,
  time = now(),
): boolean {
  if (!movePoints(userId, PointsKind.groupBuy, pointsPrice * count, { time })) return false
  list.unshift({ id: nextId(), userId, goodsId, time, pointsPrice, count })
  return true
}

function giveBack({ userId, pointsPrice, count, won = 0 }: Application, time = now()) {
  if (count > won) movePoints(userId, PointsKind.groupBuyReturned, pointsPrice * (count - won), { time })
}

/** Newest first. The first user has a result and waits for another one; 45 sheets of each are wanted by strangers. */
const applications = held(() => {
  const list: Application[] = []
  const mine = goods.value.filter(isGroupBuy)
  const ended = mine.find(({ groupBuy }) => groupBuy.endTime < now())!
  apply(list, 1, ended, 6, now() - 2 * DAY)
  list[0].won = 4
  giveBack(list[0], ended.groupBuy.endTime)
  apply(list, 1, mine[0], 2, now() - DAY / 2)
  for (const { id: goodsId, groupBuy } of mine) {
    if (groupBuy.startTime > now() || groupBuy.endTime < now()) continue
    const { pointsPrice, startTime: time } = groupBuy
    for (const count of [20, 15, 10])
      list.push({ id: nextId(), userId: 900 + count, goodsId, time, pointsPrice, count })
  }
  return list
})

/** The end of a group buy: allots its sheets, returns the points of those not won, and tells the members. */
function settle({ id, name, groupBuy }: GroupBuyGoods) {
  const open = applications.value
    .filter(({ goodsId, won }) => goodsId === id && won === undefined)
    .sort((one, other) => one.time - other.time)
  const won = allot(
    open.map(({ count }) => count),
    groupBuy.sheets,
  )
  for (const [place, one] of open.entries()) {
    one.won = won[place]
    if (!users.value.some((user) => user.id === one.userId)) continue
    giveBack(one)
    const back = (one.count - one.won) * one.pointsPrice
    notify(one.userId, NoticeType.system, {
      title: '合买结果已公布',
      message:
        `您申请的《${name}》共 ${one.count} 张，中签 ${one.won} 张。` +
        (back ? `未中签部分的 ${back} 积分已退回您的账户。` : ''),
      link: '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord',
    })
  }
}

const planEnd = (one: GroupBuyGoods) => at(one.groupBuy.endTime, () => settle(one))

/** What takes the planned end of each group buy back, by goods id. */
const ends = held(
  () =>
    new Map(
      goods.value
        .filter(isGroupBuy)
        .filter(({ groupBuy }) => groupBuy.endTime > now())
        .map((one) => [one.id, planEnd(one)]),
    ),
)

function rowOf({ id, goodsId, time, pointsPrice, count, won }: Application, origin: string): GroupBuyRow {
  const { name, work } = goodsById(goodsId)!
  return {
    id,
    brandName: brands.find((brand) => brand.id === work.brand)?.name ?? '',
    name,
    picUrl: artUrl(origin, work.art),
    coPurchasingRecord: {
      status: won === undefined ? Allotment.open : won ? Allotment.won : Allotment.none,
      boughtTime: timeText(time),
      pointsPrice,
      count,
      boughtCount: won ?? 0,
    },
  }
}

const REFUSED = 403

serve({
  'order/coPurchasing': signedIn(({ method, input, user, origin }) => {
    if (method === 'GET') {
      const mine = applications.value.filter(({ userId }) => userId === user.id)
      const { rows, totalPages } = page(mine, input)
      return { list: rows.map((one) => rowOf(one, origin)), totalPages }
    }
    const one = goodsById(input.goodsId)
    if (!isGroupBuy(one)) return refuse(REFUSED, '该商品不参与合买')
    if (now() < one.groupBuy.startTime) return refuse(REFUSED, '合买未开始')
    if (now() >= one.groupBuy.endTime) return refuse(REFUSED, '合买已结束')
    const count = Number(input.count)
    if (!Number.isInteger(count) || count < 1) return refuse(REFUSED, '请输入购买张数')
    if (!apply(applications.value, user.id, one, count)) return refuse(REFUSED, '积分不足')
    return whole({ errno: 0, errmsg: '成功' })
  }),
})

control({
  /** Puts a group buy into another state: {id, startsIn, endsIn} in ms from now, {sheets}, {name}. */
  groupBuy({ id, startsIn, endsIn, sheets, name }) {
    const one = goodsById(id)
    if (!isGroupBuy(one)) throw new Error(`no group buy ${id}`)
    if (startsIn !== undefined) one.groupBuy.startTime = now() + Number(startsIn)
    if (name !== undefined) one.name = String(name)
    if (sheets !== undefined) one.groupBuy.sheets = Number(sheets)
    if (endsIn === undefined) return
    one.groupBuy.endTime = now() + Number(endsIn)
    ends.value.get(one.id)?.()
    ends.value.set(one.id, planEnd(one))
  },
})
