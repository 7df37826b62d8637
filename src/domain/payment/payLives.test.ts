import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { seededRandom } from '@/testing/seededRandom'
import { apiTable } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import type { ApiReply } from '@/utils/request'
import { kinds, type PaymentKind } from './kinds'
import type { PaymentFlow } from './pay'

const cashier = vi.hoisted((): { open?: (bill: string) => Promise<boolean> } => ({}))
vi.mock('@dcloudio/uni-app', () => ({ onShow: vi.fn() }))
vi.mock('@/platform/payment', () => ({
  requestPayment: (_: string, { prepayid }: { prepayid: string }) => cashier.open!(prepayid),
}))

const MINUTE = 60_000
const idFields = Object.values(kinds).flatMap((kind) =>
  'idField' in kind && !('url' in kind) ? kind.idField : [],
)
const timeText = (ms: number) => dayjs(ms).format('YYYY-MM-DD HH:mm:ss')

/** The app as often as it is started in one life: each time with nothing in memory. */
const starts: Awaited<ReturnType<typeof startApp>>[] = []

async function startApp() {
  vi.resetModules()
  const { pollPendingPayments } = await import('./pendingPayments')
  const { pay } = await import('./pay')
  const { depositPaymentFlow } = await import('@/domain/lot/depositPaymentFlow')
  const { exchange } = await import('@/domain/points/exchange')
  const { request } = await import('@/utils/request')
  const { session } = await import('@/utils/session')
  return { pollPendingPayments, pay, depositPaymentFlow, exchange, request, session }
}

let start = 0
/** Nothing reaches an app that was closed. */
function here<Values extends unknown[]>(work: (...values: Values) => unknown) {
  const mine = start
  return (...values: Values) => void (mine === start && work(...values))
}

let later: typeof setTimeout
const pause = (ms: number) => new Promise<void>((resolve) => later(resolve, ms))

beforeEach(async () => {
  while (starts.length < 3) starts.push(await startApp())
  vi.useFakeTimers()
  later = setTimeout
  vi.stubGlobal('setTimeout', (work: () => void, ms: number) => later(here(work), ms))
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

/** Orders are made in two ways. */
type Wish = 'goods' | 'points' | Exclude<PaymentKind, 'order'>
const names = ['goods', 'points', ...Object.keys(kinds).filter((kind) => kind !== 'order')] as Wish[]
/** Paid by what they are for, without an order. */
const unordered: readonly Wish[] = ['appraisal', 'lotDeposit', 'sceneDeposit', 'cardDeposit']
const deposits = unordered.slice(1)
/** Nobody can have them twice. */
const single: readonly Wish[] = [...unordered, 'copy', 'gift', 'wonCard', 'room']
/** Whose order waits in a list, and is paid from there. */
const listed: readonly Wish[] = ['goods', 'points']

/** Something that the user wants, at the price that stands beside it. */
interface Want {
  id: number
  wish: Wish
  user: number
  price: number
  /** Ordered and waiting to be paid in the list of orders. */
  orderId?: number
  /** What the user has read, and when they tapped. */
  shown: number
  tappedAt: number
  /** Of an auction: deposits go back. */
  endsAt: number
  isTold?: boolean
}

interface Order {
  id: number
  want: Want
  sum: number
  addedAt: number
  /** Not to be paid any more. */
  closesAt: number
}

/** Money that the payment app has taken. */
interface Charge {
  order: Order
  /** The user is back from the payment app. */
  closedAt: number
  /** The platform hears of it. */
  arrivesAt: number
  /** The app has asked the platform for it, and has heard its answer. */
  askedAt: number
  heardAt: number
  isTold?: boolean
}

/** A life of a phone, its users, a payment app and a platform, all by chance. Tells what went wrong. */
async function live(seed: number): Promise<string[]> {
  const { chance, upTo, is } = seededRandom(seed)
  const faults: string[] = []
  const wants: Want[] = []
  const orders: Order[] = []
  const charges: Charge[] = []
  const users = [seed * 2, seed * 2 + 1]
  let sums = 100
  let tokens = 0
  let stack: object[] = [{}]
  /** The user has the payment app or a dialog before them. */
  let isBusy = false
  let agreedAt = 0
  /** The platform says by a code of everything that it is paid, not only in words. */
  const tellsAll = is(0.3)
  /** The last hour of the life, in which everything works. */
  let isCalm = false

  const app = () => starts[start]
  const user = () => app().session.user.userId!
  /** One word is enough for what can be had only once. */
  const isKnown = ({ isTold, order: { want } }: Charge) =>
    isTold || (single.includes(want.wish) && want.isTold)
  const hasEnded = ({ endsAt }: Want) => endsAt < Date.now()
  const hasArrived = ({ arrivesAt }: Charge) => arrivesAt <= Date.now()

  start = 0
  for (const { session } of starts) session.retry()
  for (const key of ['pendingPayments', 'pendingRequests']) uni.removeStorageSync(key)
  vi.stubGlobal('getCurrentPages', () => stack)

  function signIn(userId: number) {
    app().session.begin({ userInfo: { userId }, token: `${userId} ${++tokens}` })
    wake()
  }
  /** As the app does it when it starts, and with every sign-in. */
  const wake = () => {
    if (app().session.hasLogin && uni.getStorageSync('pendingPayments')) void app().pollPendingPayments()
  }

  // the platform

  const addOrder = (want: Want) => {
    const addedAt = Date.now()
    const closesAt = addedAt + (is(0.1) ? upTo(5) : 30) * MINUTE
    const order = { id: orders.length + 1, want, sum: want.price, addedAt, closesAt }
    orders.push(order)
    return order
  }
  const bill = (order: Order) => ({ errno: 0, data: { prepayId: String(order.id) } })
  const wantOf = (url: string, { goodsId, takeId, id }: Record<string, number>) =>
    wants.find((want) => [url.split('/').at(-1), goodsId, takeId, id].some((one) => isSameId(one, want.id)))
  const orderOf = (data: Record<string, number>) => {
    const id = idFields.map((field) => data[field]).find(Boolean)
    return orders.find((order) => order.id === id)
  }
  const isPaid = (want: Want, order?: Order) =>
    charges.some(
      (one) =>
        hasArrived(one) &&
        one.order.want === want &&
        (!order || single.includes(want.wish) || one.order === order),
    )
  /** The user's purchases of a kind. */
  const bought = (...some: Wish[]) =>
    charges.filter(
      (one) => hasArrived(one) && one.order.want.user === user() && some.includes(one.order.want.wish),
    )
  const row = ({ order: { sum }, closedAt }: Charge) => {
    const time = timeText(closedAt)
    return { price: sum, deposit: sum, payTime: time, createTime: time }
  }

  const refuse = (errno = 700) => ({ errno, errmsg: '不可支付', data: null })
  function answer(url: string, data: Record<string, number>): object {
    const order = orderOf(data)
    const want = order?.want ?? wantOf(url, data)!
    const good = (data: unknown) => ({ errno: 0, data })
    const is = (name: string) => url.startsWith(name)
    if (is('price')) return good(want.price)
    if (is('buy') || is(apiTable.pointsExchange))
      return single.includes(want.wish) && isPaid(want) ? refuse() : good(addOrder(want).id)
    if (url === apiTable.OrderDetail) return good({ orderInfo: { actualPrice: order!.sum } })
    if (url === apiTable.OrderList) {
      const mine = orders.filter(({ want }) => want.user === user() && listed.includes(want.wish))
      const rows = mine.map(({ id, want, addedAt }) => ({
        id,
        orderType: want.wish === 'points' ? 3 : 0,
        addTime: timeText(addedAt),
        goodsList: [{ goodsId: want.id, number: 1 }],
      }))
      return good({ data: rows.reverse(), totalPages: 1 })
    }
    if (url === apiTable.OrderPrepay) {
      if (isPaid(want, order))
        return refuse(tellsAll || ['goods', 'points', 'coupon'].includes(want.wish) ? 734 : 700)
      return Date.now() < order!.closesAt ? bill(order!) : refuse()
    }
    if (is(apiTable.AuctionPrepayDeposit) || is(apiTable.appraisalPrepay))
      return isPaid(want) ? refuse() : bill(addOrder(want))
    if (is(apiTable.depositPay)) return isPaid(want) ? refuse(906) : bill(addOrder(want))
    if (is(apiTable.AuctionHasAuctionRight) || is(apiTable.getTakeRight))
      return isPaid(want) && !hasEnded(want) ? good(null) : refuse()
    if (url === apiTable.appraisalGet) return good({ payId: isPaid(want) ? 'paid' : '' })
    if (is(apiTable.uerHaveDetail))
      return good({ nftWorks: [{ userHaveWorks: isPaid(want) === (want.wish === 'copy') ? [want.id] : [] }] })
    if (is(apiTable.givulgeDetail)) return good({ seriesId: want.id })
    if (url === apiTable.seriesOrder) return good(bought('series').map(row))
    if (url === apiTable.getSaleRecord) return good({ reserve: bought('card').map(row), auction: [] })
    if (url === apiTable.selfAuctionList)
      return good(
        bought('wonCard').map(({ order: { sum, want } }) => ({ tamric: { id: want.id, bidPrice: sum } })),
      )
    if (url === apiTable.myMuseum)
      return good({ list: bought('room').map(({ order }) => ({ id: order.want.id })) })
    if (url === apiTable.UserDepositList) {
      const isListed = ({ order }: Charge) => !data.status || hasEnded(order.want)
      return good(bought('lotDeposit', 'sceneDeposit').filter(isListed).map(row))
    }
    if (url === apiTable.depositRecord) return good(bought('cardDeposit').map(row))
    throw new Error(`nothing answers ${url}`)
  }
  uni.request = (({ url, data, success, fail }: UniApp.RequestOptions) => {
    const [succeed, drop] = [here(success!), here(fail!)]
    const fate = isCalm ? 0 : chance()
    const say = (reply: object) => succeed({ statusCode: 200, data: reply } as never)
    const fields = data as Record<string, number>
    const thing = orderOf(fields) ?? wantOf(url, fields)
    // a list tells of all
    const about = charges.filter(({ order }) => !thing || order === thing || order.want === thing)
    for (const one of about) one.askedAt = Date.now()
    void (async () => {
      await pause(upTo(8000))
      if (fate > 0.95) return say({ errno: 502 })
      if (fate > 0.9) return drop({ errMsg: 'request:fail' })
      if (fate > 0.89) return say({ errno: 501 })
      const reply = answer(url, fields)
      const answered = Date.now()
      // sent twice by the connection
      if (fate > 0.85) answer(url, fields)
      await pause(upTo(fate > 0.7 ? MINUTE : 4000))
      if (fate > 0.8 && fate < 0.85) return drop({ errMsg: 'request:fail' })
      for (const one of about) one.heardAt = answered
      say(reply)
    })()
  }) as never

  // the user and the payment app

  /** Only to sign in anew. */
  uni.navigateTo = (() => {
    const userId = user() ?? users[0]
    later(
      here(() => app().session.hasLogin || signIn(userId)),
      upTo(MINUTE),
    )
  }) as never

  cashier.open = (number) => {
    const order = orders.find(({ id }) => String(id) === number)!
    const { want, sum } = order
    const back = here((resolve: (isTaken: boolean) => void, isTaken: boolean) => resolve(isTaken))
    const earlier = charges.filter(({ order }) => order.want.user === want.user && agreedAt < want.tappedAt)
    if (earlier.some((one) => one.order === order && isKnown(one))) faults.push('asked to pay it again')
    const careless = earlier.flatMap((one) => {
      if (isKnown(one)) return one.order.want === want ? `${want.wish} paid twice` : []
      if (one.heardAt < one.closedAt) return `paid while nobody knew of another one`
      return one.arrivesAt < want.tappedAt && one.askedAt < want.tappedAt
        ? 'paid while another one had arrived'
        : []
    })
    if (want.user !== user()) faults.push('paid by somebody else')
    isBusy = true
    return new Promise((resolve) => {
      void (async () => {
        const mine = start
        await pause(upTo(2 * MINUTE))
        if (mine !== start) return
        isBusy = false
        const fate = chance()
        // it knows what it has taken money for
        if (fate < 0.7 && !charges.some((one) => one.order === order)) {
          faults.push(...careless)
          if (sum !== want.shown) faults.push(`${sum} charged in place of ${want.shown}`)
          const now = Date.now()
          const arrivesAt = now + (is(0.5) ? 0 : upTo(5 * MINUTE))
          charges.push({ order, closedAt: now, arrivesAt, askedAt: 0, heardAt: 0 })
          if (fate < 0.4) return back(resolve, true)
        }
        back(resolve, false)
      })()
    })
  }

  function tellPaid(paid: Charge | undefined, how: string) {
    if (!paid) return void faults.push(`called paid and is not: ${how}`)
    if (paid.order.want.user !== user()) faults.push('somebody else hears of it')
    paid.isTold = paid.order.want.isTold = true
  }

  uni.showModal = (({ title, content, confirmText, success, complete }: UniApp.ShowModalOptions) => {
    if (title === '付款成功') {
      const sum = Number(content!.split('￥')[1])
      const meant = orders.filter((order) => order.sum === sum).map(({ want }) => want)
      const isMeant = ({ want, sum: asked }: Order) =>
        want.user === user() && (single.includes(want.wish) ? meant.includes(want) : asked === sum)
      const ofSum = charges.filter(({ order }) => isMeant(order))
      const paid =
        ofSum.find((one) => !isKnown(one) && hasArrived(one)) ?? ofSum.find(({ isTold }) => !isTold)
      if (!paid && ofSum.length && !agreedAt) faults.push('told twice')
      tellPaid(paid ?? ofSum[0], 'notice')
    }
    const close = here(() => {
      const confirm = is(0.5)
      if (confirm && confirmText === '继续付款') agreedAt = Date.now()
      success?.({ confirm, cancel: !confirm })
      complete?.({})
    })
    later(close, upTo(20_000))
  }) as never

  const flowOf = (want: Want): PaymentFlow<never> => {
    const { request, depositPaymentFlow, exchange } = app()
    const paidOne = (id: unknown) =>
      charges.find(({ order }) => order.want === want && (single.includes(want.wish) || order.id === id))
    const hear = () => void (user() && user() !== want.user && faults.push('somebody else hears of it'))
    const common = {
      displayedPrice: want.shown,
      fetchPrice: async () => {
        const { errno, data } = (await request(`price/${want.id}`)) as ApiReply<number>
        return errno ? Promise.reject({ errno }) : data
      },
      onPaid(id: unknown) {
        const paid = paidOne(id)
        if (is(0.5)) return () => tellPaid(paid, 'page')
        tellPaid(paid, 'word')
      },
      onFailed(id: unknown) {
        hear()
        const paid = paidOne(id)
        if (paid && paid.arrivesAt <= paid.closedAt) faults.push('called failed and is paid')
      },
      onPrepayFailed: hear,
      onOrderFailed: hear,
      onAbandoned: is(0.5) ? hear : undefined,
    }
    const buy = async () => {
      const reply = (await (want.wish === 'points'
        ? exchange({
            goodsId: want.id,
            productId: 0,
            number: 1,
            addressId: 0,
            message: '',
            points: 0,
            money: 0,
          })
        : request(`buy/${want.id}`))) as ApiReply<number>
      if (listed.includes(want.wish) && reply.errno === 0) want.orderId = reply.data
      return reply
    }
    const kind = want.wish === 'goods' || want.wish === 'points' ? 'order' : want.wish
    if (kind === 'lotDeposit' || kind === 'sceneDeposit')
      return { ...depositPaymentFlow(kind, common), ...common } as never
    if (want.orderId) return { ...common, kind, fetchPrice: async () => want.shown } as never
    return { ...common, kind, order: unordered.includes(want.wish) ? undefined : buy } as never
  }

  async function tap(want: Want) {
    // what waits in the list of orders costs what it did
    want.shown = orders.find(({ id }) => id === want.orderId)?.sum ?? want.price
    want.tappedAt = Date.now()
    const page = stack.at(-1)
    const { id } = want
    const isPlain = [...unordered, 'room', 'wonCard'].includes(want.wish)
    const wish = want.orderId ?? (isPlain ? id : { id, worksId: id })
    const leave = await app().pay(flowOf(want), wish as never)
    if (leave && page === stack.at(-1)) leave()
  }

  async function use() {
    for (let i = 0; i < 6; i++) {
      await pause(upTo(3 * MINUTE))
      while (isBusy) await pause(1000)
      // on another page, whatever is still going on
      stack = [{}]
      if (is(0.1)) {
        app().session.end()
        await pause(upTo(MINUTE))
      }
      if (!app().session.hasLogin) signIn(is(0.8) ? users[0] : users[1])
      // what is paid can still stand in the list of orders
      const left = wants.find((one) => one.user === user() && (!one.isTold || (one.orderId && is(0.3))))
      const wish = names[Math.floor(chance() * names.length)]
      const want: Want =
        left && is(0.5)
          ? left
          : {
              id: wants.length + 1,
              wish,
              user: user(),
              // auctions ask for the same deposit
              price: deposits.includes(wish) ? 50 : sums++,
              shown: 0,
              tappedAt: 0,
              endsAt: Date.now() + (is(0.1) ? upTo(10) : 1e6) * MINUTE,
            }
      if (want !== left) wants.push(want)
      const end = tap(want)
      if (is(0.1)) later(() => (want.price = sums++), upTo(10_000))
      await Promise.race([end, pause(MINUTE)])
    }
  }

  function restart() {
    start++
    isBusy = false
    stack = [{}]
    later(here(wake), 3000)
  }
  async function all() {
    signIn(users[0])
    const restarts = pause(chance() * 15 * MINUTE).then(restart)
    await Promise.all([use(), restarts])
    isCalm = true
    if (is(0.5)) restart()
    for (const one of [...users, users[0]]) {
      app().session.end()
      signIn(one)
      await pause(20 * MINUTE)
    }
  }

  const end = all()
  await vi.runAllTimersAsync()
  await end
  for (const charge of charges)
    if (!isKnown(charge)) faults.push(`${charge.order.want.wish} paid, and never told`)
  return faults
}

test('whatever becomes of payment app, platform and phone: nobody pays twice unasked, and every word is true', async () => {
  for (let seed = 1; seed <= Number(process.env.RUNS ?? 1000); seed++)
    expect({ seed, faults: await live(seed) }).toEqual({ seed, faults: [] })
})
