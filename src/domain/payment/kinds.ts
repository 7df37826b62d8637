/**
 * Everything the user can pay for, and how to find out whether the platform has received the money.
 *
 * The platform has no endpoint for the status of a payment. Each kind infers it from something else: the errno of a
 * repeated prepay request, the user's purchase history, or the purchased item itself.
 */
import { localized } from '@/app/language'
import { loadAppraisal } from '@/domain/appraisal/calls'
import { dueText } from '@/domain/cardResale/prices'
import { orderPrice } from '@/domain/order/loadOrder'
import { holdsCopy } from '@/domain/series/copy'
import { apiPath, apiTable, type Endpoint } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import { roundToCents, type Amount } from '@/utils/money'
import { dataOrThrow, request } from '@/utils/request'
import { toMs } from '@/utils/time'
import { verdictOf } from './verdict'

export type PayableId = string | number

/** Signed order data for WeChat Pay. */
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

export interface PaymentDetails {
  /** Id that the prepay request takes, usually that of an order. */
  id: PayableId
  /** What `isPaid` asks about: the order, or an item that can be bought only once. */
  subjectId: PayableId
  /** In yuan. */
  amount: Amount
  /** Server time at which the payment app was first opened for this payment. */
  firstOpenedAt?: number
  /** Parameters of the prepay request. */
  params: Record<string, unknown>
}

interface KindConfig {
  /** Shown when a payment is confirmed after the user has left its page. */
  label: () => string
  /** Prepay parameter that holds the id; omitted where the id is part of the URL. */
  idField?: string
  /** Id of an item that can be bought only once, even if there are several orders for it. */
  subjectOf?: (purchase: unknown) => PayableId
  /** Prepay endpoint, if not the one for orders. */
  url?: (id: PayableId) => Endpoint<PayParams>
  method?: 'GET'
  /** Amount due for an existing order, where the platform reports it. */
  amountDue?: (id: PayableId) => Promise<number>
  /** Whether the platform has received the money. Rejects if that is unknown at the moment. */
  isPaid: (payment: PaymentDetails) => Promise<boolean>
}

/** Errno of a prepay request for an order that is free or already paid. */
export const NOTHING_LEFT_TO_PAY = 734

const MINUTE = 60_000

/** Allows for clock skew between phone and server, and for timestamps that the server cuts off at the minute. */
const toleranceOf = (time: number) => (time % MINUTE ? 5000 : MINUTE)

const ALL_ROWS = { page: 1, limit: 10_000 }

interface PaidItem {
  amount: Amount
  paidAt: string
}

/** Whether the history has a payment of the same amount since the payment app was first opened. */
const hasMatch = (history: readonly PaidItem[], { amount, firstOpenedAt = 0 }: PaymentDetails) =>
  history.some((item) => {
    const paidAt = toMs(item.paidAt)
    return roundToCents(item.amount) === roundToCents(amount) && paidAt + toleranceOf(paidAt) > firstOpenedAt
  })

/**
 * Repeats the prepay request and reads its errno. Some kinds get the same refusal for "already paid" and "no longer
 * available"; for those the purchase history decides.
 */
const isPaidByPrepay = (loadHistory?: () => Promise<PaidItem[]>) => async (payment: PaymentDetails) => {
  const { errno } = await verdictOf(request(apiTable.OrderPrepay, payment.params, 'POST'))
  if (errno === 0 || errno === NOTHING_LEFT_TO_PAY || !loadHistory) return errno === NOTHING_LEFT_TO_PAY
  return hasMatch(await loadHistory(), payment)
}

const loadSeriesPurchases = async () =>
  (await dataOrThrow(request(apiTable.seriesOrder, ALL_ROWS))).map(({ price: amount, payTime: paidAt }) => ({
    amount,
    paidAt,
  }))

async function loadCardPurchases() {
  const { reserve } = await dataOrThrow(request(apiTable.getSaleRecord, { ...ALL_ROWS, transfer: 0 }))
  return reserve.map(({ price, type, createTime: paidAt }) => ({
    // only cards resold by collectors have a `type`; their buyers also pay the platform's fee
    amount: type ? dueText(price) : price,
    paidAt,
  }))
}

/** `status` of refunded deposits in the deposit list. */
const REFUNDED = 3

const depositLabel = () => localized('保证金', 'Deposit')

const toPaidItems = (rows: readonly { deposit: number; payTime: string }[]) =>
  rows.map(({ deposit: amount, payTime: paidAt }) => ({ amount, paidAt }))

/** Endpoints that succeed if the user may bid, by kind of deposit. */
export const bidRights = {
  lotDeposit: (id: PayableId) => apiPath('AuctionHasAuctionRight', id),
  sceneDeposit: (id: PayableId) => apiPath('getTakeRight', id),
}

/**
 * A paid deposit gives the right to bid until it is refunded. Deposits still held are no evidence: many lots ask
 * for the same amount, so a match may belong to another lot.
 */
const isDepositPaid = (kind: keyof typeof bidRights) => async (payment: PaymentDetails) =>
  (await verdictOf(request(bidRights[kind](payment.id)))).errno === 0 ||
  hasMatch(toPaidItems(await dataOrThrow(request(apiTable.UserDepositList, { status: REFUNDED }))), payment)

const CARD_DEPOSIT_PAID = 906

const asId = (purchase: unknown) => purchase as PayableId
const worksIdOf = (purchase: unknown) => (purchase as { worksId: PayableId }).worksId

export const kinds = {
  order: {
    label: () => localized('订单', 'Order'),
    idField: 'orderId',
    amountDue: orderPrice,
    isPaid: isPaidByPrepay(),
  },
  coupon: {
    label: () => localized('优惠券', 'Coupons'),
    idField: 'couponOrderId',
    isPaid: isPaidByPrepay(),
  },
  series: {
    label: () => localized('数字作品', 'Digital work'),
    idField: 'seriesOrderId',
    isPaid: isPaidByPrepay(loadSeriesPurchases),
  },
  /** A digital work bought from another collector. */
  copy: {
    label: () => localized('数字作品', 'Digital work'),
    idField: 'seriesOrderId',
    subjectOf: worksIdOf,
    isPaid: ({ subjectId }) => holdsCopy(subjectId),
  },
  /** The fee for giving a digital work away. Once it is paid, the work belongs to the receiver. */
  gift: {
    label: () => localized('转赠费用', 'Fee for a gift'),
    idField: 'seriesOrderId',
    subjectOf: worksIdOf,
    isPaid: async ({ subjectId }) => !(await holdsCopy(subjectId)),
  },
  card: {
    label: () => localized('艺术品藏卡', 'Art cards'),
    idField: 'boxRecordId',
    isPaid: isPaidByPrepay(loadCardPurchases),
  },
  wonCard: {
    label: () => localized('拍得的藏卡', 'Card that you won'),
    idField: 'orderCardId',
    subjectOf: asId,
    async isPaid({ subjectId }) {
      const won = await dataOrThrow(request(apiTable.selfAuctionList, { type: 1, page: 1, size: 10_000 }))
      return won.some(({ tamric }) => isSameId(tamric.id, subjectId) && Boolean(tamric.bidPrice))
    },
  },
  room: {
    label: () => localized('数字展馆', 'Museum room'),
    idField: 'vrRoomOrderId',
    subjectOf: asId,
    isPaid: async ({ subjectId }) =>
      (await dataOrThrow(request(apiTable.myMuseum, { page: 1, size: 10_000 }))).list.some(({ id }) =>
        isSameId(id, subjectId),
      ),
  },
  appraisal: {
    label: () => localized('鉴定费', 'Appraisal fee'),
    idField: 'id',
    url: () => apiTable.appraisalPrepay,
    method: 'GET',
    isPaid: async ({ id }) => Boolean((await loadAppraisal({ id: String(id) })).payId),
  },
  lotDeposit: {
    label: depositLabel,
    idField: 'goodsId',
    url: () => apiTable.AuctionPrepayDeposit,
    isPaid: isDepositPaid('lotDeposit'),
  },
  sceneDeposit: {
    label: depositLabel,
    idField: 'takeId',
    url: () => apiTable.AuctionPrepayDeposit,
    isPaid: isDepositPaid('sceneDeposit'),
  },
  cardDeposit: {
    label: depositLabel,
    url: (id) => apiPath('depositPay', id),
    async isPaid(payment) {
      const { errno } = await verdictOf(request(apiPath('depositPay', payment.id), {}, 'POST'))
      if (errno === 0 || errno === CARD_DEPOSIT_PAID) return errno !== 0
      return hasMatch(toPaidItems(await dataOrThrow(request(apiTable.depositRecord, { type: 0 }))), payment)
    },
  },
} satisfies Record<string, KindConfig>

export type PaymentKind = keyof typeof kinds

export const configOf = (kind: PaymentKind): KindConfig => kinds[kind]
