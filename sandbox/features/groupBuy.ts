import { AllocationStatus, type GroupBuyApplication } from '@/domain/groupBuy/records'
import { NoticeType } from '@/domain/notice/records'
import { PointsEntryType } from '@/domain/points/records'
import { brands } from '../catalogue'
import {
  defineControls,
  paginate,
  reject,
  defineEndpoints,
  requireUser,
  createCustomReply,
} from '../core/endpoints'
import { users } from '../core/users'
import { schedule, DAY, createState, nextId, now, formatServerTime } from '../core/state'
import { allocateShares } from './allocation'
import { getArtUrl, products, findProduct, type Product, type GroupBuy } from './products'
import { notify } from './notices'
import { recordPoints } from './pointsLedger'

/** A user's application for shares of a product. */
interface Application {
  id: number
  userId: number
  goodsId: number
  time: number
  /** Price of one share. */
  pointsPrice: number
  /** How many shares the user has requested. */
  count: number
  /** How many shares the user got. Missing until the end of the group buy. */
  sharesWon?: number
}

type GroupBuyProduct = Product & { groupBuy: GroupBuy }
const isGroupBuy = (product: Product | undefined): product is GroupBuyProduct =>
  product?.groupBuy !== undefined

/** Deducts the points and adds the application. Returns false if the user has too few points. */
function addApplication(
  applications: Application[],
  userId: number,
  { id: goodsId, groupBuy: { pointsPrice } }: GroupBuyProduct,
  count: number,
  time = now(),
): boolean {
  if (!recordPoints(userId, PointsEntryType.groupBuy, pointsPrice * count, { time })) return false
  applications.unshift({ id: nextId(), userId, goodsId, time, pointsPrice, count })
  return true
}

function returnUnusedPoints({ userId, pointsPrice, count, sharesWon = 0 }: Application, time = now()) {
  if (count > sharesWon)
    recordPoints(userId, PointsEntryType.groupBuyReturned, pointsPrice * (count - sharesWon), { time })
}

/**
 * Newest first. The first demo user has applied for shares in two group buys: one has ended and one is still running.
 * Simulated users have applied for 45 shares of each running group buy.
 */
const applications = createState(() => {
  const demoApplications: Application[] = []
  const groupBuyProducts = products.value.filter(isGroupBuy)
  const endedProduct = groupBuyProducts.find(({ groupBuy }) => groupBuy.endTime < now())!
  addApplication(demoApplications, 1, endedProduct, 6, now() - 2 * DAY)
  demoApplications[0].sharesWon = 4
  returnUnusedPoints(demoApplications[0], endedProduct.groupBuy.endTime)
  addApplication(demoApplications, 1, groupBuyProducts[0], 2, now() - DAY / 2)
  for (const { id: goodsId, groupBuy } of groupBuyProducts) {
    if (groupBuy.startTime > now() || groupBuy.endTime < now()) continue
    const { pointsPrice, startTime: time } = groupBuy
    for (const count of [20, 15, 10])
      demoApplications.push({ id: nextId(), userId: 900 + count, goodsId, time, pointsPrice, count })
  }
  return demoApplications
})

/** Also returns the points for shares that were requested, but not allocated. */
function allocateSharesAndNotify({ id, name, groupBuy }: GroupBuyProduct) {
  const pendingApplications = applications.value
    .filter(({ goodsId, sharesWon }) => goodsId === id && sharesWon === undefined)
    .sort((a, b) => a.time - b.time)
  const allocatedShares = allocateShares(
    pendingApplications.map(({ count }) => count),
    groupBuy.shareCount,
  )
  for (const [index, application] of pendingApplications.entries()) {
    application.sharesWon = allocatedShares[index]
    if (!users.value.some((user) => user.id === application.userId)) continue
    returnUnusedPoints(application)
    const returnedPoints = (application.count - application.sharesWon) * application.pointsPrice
    notify(application.userId, NoticeType.system, {
      title: '合买结果已公布',
      message:
        `您申请的《${name}》共 ${application.count} 张，中签 ${application.sharesWon} 张。` +
        (returnedPoints ? `未中签部分的 ${returnedPoints} 积分已退回您的账户。` : ''),
      link: '/pages/buyTogether/buyTogetherRecord/buyTogetherRecord',
    })
  }
}

const scheduleEnd = (product: GroupBuyProduct) =>
  schedule(product.groupBuy.endTime, () => allocateSharesAndNotify(product))

/** Functions that cancel the scheduled end of a group buy, by product id. */
const timerCancelers = createState(
  () =>
    new Map(
      products.value
        .filter(isGroupBuy)
        .filter(({ groupBuy }) => groupBuy.endTime > now())
        .map((product) => [product.id, scheduleEnd(product)]),
    ),
)

function toGroupBuyRow(
  { id, goodsId, time, pointsPrice, count, sharesWon }: Application,
  origin: string,
): GroupBuyApplication {
  const { name, artwork } = findProduct(goodsId)!
  return {
    id,
    brandName: brands.find((brand) => brand.id === artwork.brandId)?.name ?? '',
    name,
    picUrl: getArtUrl(origin, artwork.imageKey),
    coPurchasingRecord: {
      status:
        sharesWon === undefined
          ? AllocationStatus.open
          : sharesWon
            ? AllocationStatus.won
            : AllocationStatus.none,
      boughtTime: formatServerTime(time),
      pointsPrice,
      count,
      boughtCount: sharesWon ?? 0,
    },
  }
}

/** Error code of all rejected group buy applications. */
const REJECTED = 403

defineEndpoints({
  'order/coPurchasing': requireUser(({ method, input, user, origin }) => {
    if (method === 'GET') {
      const ownApplications = applications.value.filter(({ userId }) => userId === user.id)
      const { rows, totalPages } = paginate(ownApplications, input)
      return { list: rows.map((application) => toGroupBuyRow(application, origin)), totalPages }
    }
    const product = findProduct(input.goodsId)
    if (!isGroupBuy(product)) return reject(REJECTED, '该商品不参与合买')
    if (now() < product.groupBuy.startTime) return reject(REJECTED, '合买未开始')
    if (now() >= product.groupBuy.endTime) return reject(REJECTED, '合买已结束')
    const count = Number(input.count)
    if (!Number.isInteger(count) || count < 1) return reject(REJECTED, '请输入购买张数')
    if (!addApplication(applications.value, user.id, product, count)) return reject(REJECTED, '积分不足')
    return createCustomReply({ errno: 0, errmsg: '成功' })
  }),
})

defineControls({
  /**
   * Changes the group buy of the product `id`. `startsIn` and `endsIn` are in milliseconds from now, and `shares` is the
   * total number of shares. `pointsPrice` is the price per share.
   */
  updateGroupBuy({ id, startsIn, endsIn, shares, name, pointsPrice }) {
    const product = findProduct(id)
    if (!isGroupBuy(product)) throw new Error(`unknown group buy ${id}`)
    if (startsIn !== undefined) product.groupBuy.startTime = now() + Number(startsIn)
    if (name !== undefined) product.name = String(name)
    if (pointsPrice !== undefined) product.groupBuy.pointsPrice = Number(pointsPrice)
    if (shares !== undefined) product.groupBuy.shareCount = Number(shares)
    if (endsIn === undefined) return
    product.groupBuy.endTime = now() + Number(endsIn)
    timerCancelers.value.get(product.id)?.()
    timerCancelers.value.set(product.id, scheduleEnd(product))
  },
})
