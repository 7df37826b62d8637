import { inLanguage } from '@/app/language'
import { loadAppraisal } from '@/domain/appraisal/calls'
import { dueText } from '@/domain/cardResale/prices'
import { orderPrice } from '@/domain/order/loadOrder'
import { holdsCopy } from '@/domain/series/copy'
import { apiPath, apiTable, type Endpoint } from '@/utils/apiTable'
import { sameId } from '@/utils/ids'
import { toCents, type Amount } from '@/utils/money'
import { granted, request } from '@/utils/request'
import { toMs } from '@/utils/time'
import { verdictOf } from './verdict'

export type PayableId = string | number

export interface PayParams {
  appId: string
  partnerId: string
  prepayId: string
  packageValue: string
  nonceStr: string
  timeStamp: string
  sign: string
}

declare module '@/utils/apiTable' {
  interface Replies {
    OrderPrepay: PayParams
    AuctionPrepayDeposit: PayParams
    depositPay: PayParams
    appraisalPrepay: PayParams
  }
}

/** What the user has agreed to pay. */
export interface Paying {
  id: PayableId
  /** What the platform tells the end by: the order, or what can be had only once. */
  thing: PayableId
  /** Yuan. */
  sum: Amount
  /** When the payment app was first opened for it, by the server's clock. */
  since?: number
  /** What the payment's call says. */
  fields: Record<string, unknown>
}

interface Kind {
  /** For who hears later that it was paid. */
  name: () => string
  /** The one field of the payment's call that says what is paid; nothing where its address does. */
  idField?: string
  /** Of a wish, for what can be had only once, whatever number of orders there is for it. */
  thing?: (wish: unknown) => PayableId
  /** Deposits and appraisals are not paid where all orders are. */
  url?: (id: PayableId) => Endpoint<PayParams>
  method?: 'GET'
  /** What is asked for it once it is ordered, where the platform tells that. */
  due?: (id: PayableId) => Promise<number>
  /** Whether the platform has the money, by what it names as the sign of that. Rejects while nobody can say. */
  isPaid: (paying: Paying) => Promise<boolean>
}

/** Errno of an order that costs nothing (any more). */
export const NOTHING_LEFT_TO_PAY = 734

const MINUTE = 60_000

/** The phone does not know the server's clock to the second, and some of the platform's times are whole minutes. */
const blurOf = (time: number) => (time % MINUTE ? 5000 : MINUTE)

const ALL = { page: 1, limit: 10_000 }

interface Payment {
  sum: Amount
  time: string
}

/** Where the platform only lists what was paid: it has come since. */
const isAmong = (payments: readonly Payment[], { sum, since = 0 }: Paying) =>
  payments.some((one) => {
    const time = toMs(one.time)
    return toCents(one.sum) === toCents(sum) && time + blurOf(time) > since
  })

/**
 * By the answer to a second call for the payment. What is not an order of its own may only be refused then, whether it
 * is paid or not to be had any more: the user's purchases say which.
 */
const byAnswer = (purchases?: () => Promise<Payment[]>) => async (paying: Paying) => {
  const { errno } = await verdictOf(request(apiTable.OrderPrepay, paying.fields, 'POST'))
  if (errno === 0 || errno === NOTHING_LEFT_TO_PAY || !purchases) return errno === NOTHING_LEFT_TO_PAY
  return isAmong(await purchases(), paying)
}

const seriesOrders = async () =>
  (await granted(request(apiTable.seriesOrder, ALL))).map(({ price: sum, payTime: time }) => ({ sum, time }))

async function cardPurchases() {
  const { reserve } = await granted(request(apiTable.getSaleRecord, { ...ALL, transfer: 0 }))
  return reserve.map(({ price, type, createTime: time }) => ({
    // only cards from collectors have their back shown, and the platform's share on top
    sum: type ? dueText(price) : price,
    time,
  }))
}

/** Of the list of deposits. */
const RETURNED = 3

const deposit = () => inLanguage('保证金', 'Deposit')

const depositsOf = (rows: readonly { deposit: number; payTime: string }[]) =>
  rows.map(({ deposit: sum, payTime: time }) => ({ sum, time }))

/** Tells whether the user may bid, by deposit. */
export const bidRights = {
  lotDeposit: (id: PayableId) => apiPath('AuctionHasAuctionRight', id),
  sceneDeposit: (id: PayableId) => apiPath('getTakeRight', id),
}

/**
 * Lots often ask for the same sum. Who has left it for this one may bid, unless it has gone back by now: those that are
 * held are for others.
 */
const isDepositPaid = (kind: keyof typeof bidRights) => async (paying: Paying) =>
  (await verdictOf(request(bidRights[kind](paying.id)))).errno === 0 ||
  isAmong(depositsOf(await granted(request(apiTable.UserDepositList, { status: RETURNED }))), paying)

const CARD_DEPOSIT_PAID = 906

const itself = (wish: unknown) => wish as PayableId
const copyOf = (wish: unknown) => (wish as { worksId: PayableId }).worksId

/** All that can be paid for. */
export const kinds = {
  order: {
    name: () => inLanguage('订单', 'Order'),
    idField: 'orderId',
    due: orderPrice,
    isPaid: byAnswer(),
  },
  coupon: { name: () => inLanguage('优惠券', 'Coupons'), idField: 'couponOrderId', isPaid: byAnswer() },
  series: {
    name: () => inLanguage('数字作品', 'Digital work'),
    idField: 'seriesOrderId',
    isPaid: byAnswer(seriesOrders),
  },
  /** A copy from another collector. */
  copy: {
    name: () => inLanguage('数字作品', 'Digital work'),
    idField: 'seriesOrderId',
    thing: copyOf,
    isPaid: ({ thing }) => holdsCopy(thing),
  },
  /** The copy goes over with the money. */
  gift: {
    name: () => inLanguage('转赠费用', 'Fee for a gift'),
    idField: 'seriesOrderId',
    thing: copyOf,
    isPaid: async ({ thing }) => !(await holdsCopy(thing)),
  },
  card: {
    name: () => inLanguage('艺术品藏卡', 'Art cards'),
    idField: 'boxRecordId',
    isPaid: byAnswer(cardPurchases),
  },
  wonCard: {
    name: () => inLanguage('拍得的藏卡', 'Card that you won'),
    idField: 'orderCardId',
    thing: itself,
    async isPaid({ thing }) {
      const won = await granted(request(apiTable.selfAuctionList, { type: 1, page: 1, size: 10_000 }))
      return won.some(({ tamric }) => sameId(tamric.id, thing) && Boolean(tamric.bidPrice))
    },
  },
  room: {
    name: () => inLanguage('数字展馆', 'Museum room'),
    idField: 'vrRoomOrderId',
    thing: itself,
    isPaid: async ({ thing }) =>
      (await granted(request(apiTable.myMuseum, { page: 1, size: 10_000 }))).list.some(({ id }) =>
        sameId(id, thing),
      ),
  },
  appraisal: {
    name: () => inLanguage('鉴定费', 'Appraisal fee'),
    idField: 'id',
    url: () => apiTable.appraisalPrepay,
    method: 'GET',
    isPaid: async ({ id }) => Boolean((await loadAppraisal({ id: String(id) })).payId),
  },
  lotDeposit: {
    name: deposit,
    idField: 'goodsId',
    url: () => apiTable.AuctionPrepayDeposit,
    isPaid: isDepositPaid('lotDeposit'),
  },
  sceneDeposit: {
    name: deposit,
    idField: 'takeId',
    url: () => apiTable.AuctionPrepayDeposit,
    isPaid: isDepositPaid('sceneDeposit'),
  },
  cardDeposit: {
    name: deposit,
    url: (id) => apiPath('depositPay', id),
    async isPaid(paying) {
      const { errno } = await verdictOf(request(apiPath('depositPay', paying.id), {}, 'POST'))
      if (errno === 0 || errno === CARD_DEPOSIT_PAID) return errno !== 0
      return isAmong(depositsOf(await granted(request(apiTable.depositRecord, { type: 0 }))), paying)
    },
  },
} satisfies Record<string, Kind>

export type KindName = keyof typeof kinds

export const kindOf = (name: KindName): Kind => kinds[name]
