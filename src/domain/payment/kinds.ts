/**
 * Everything the user can pay for, and how to find out whether the platform has received the money.
 *
 * The platform has no endpoint for the status of a payment. Each kind infers it from something else: the errno of a
 * repeated prepay request, the user's purchase history, or the purchased item itself.
 */
import { inLanguage } from '@/app/language'
import { loadAppraisal } from '@/domain/appraisal/calls'
import { DepositKind } from '@/domain/card/deposits'
import { dueText } from '@/domain/cardResale/prices'
import { orderPrice } from '@/domain/order/loadOrder'
import { holdsCopy } from '@/domain/series/copy'
import { apiPath, apiTable, type Endpoint } from '@/utils/apiTable'
import { sameId } from '@/utils/ids'
import type { Amount } from '@/utils/money'
import { granted, request } from '@/utils/request'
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
  /**
   * Whether the platform has received the money, or undefined if only the user's history can tell. Rejects if that is
   * unknown at the moment.
   */
  isPaid: (payment: PaymentDetails) => Promise<boolean | undefined>
  /** The user's payments of this kind. Its rows have an amount and a time, but name no order. */
  loadHistory?: () => Promise<PaidItem[]>
}

/** Errno of a prepay request for an order that is free or already paid. */
export const NOTHING_LEFT_TO_PAY = 734

const ALL_ROWS = { page: 1, limit: 10_000 }

export interface PaidItem {
  amount: Amount
  paidAt: string
}

/**
 * Repeats the prepay request and reads its errno. If `isFinal` is not set, "already paid" and "no longer available"
 * get the same rejection, so that the history has to decide.
 */
const isPaidByPrepay =
  ({ isFinal }: { isFinal: boolean }) =>
  async ({ params }: PaymentDetails) => {
    const { errno } = await verdictOf(request(apiTable.OrderPrepay, params, 'POST'))
    return errno === NOTHING_LEFT_TO_PAY || (errno === 0 || isFinal ? false : undefined)
  }

const loadSeriesPurchases = async () =>
  (await granted(request(apiTable.seriesOrder, ALL_ROWS))).map(({ price: amount, payTime: paidAt }) => ({
    amount,
    paidAt,
  }))

async function loadCardPurchases() {
  const { reserve } = await granted(request(apiTable.getSaleRecord, { ...ALL_ROWS, transfer: 0 }))
  return reserve.map(({ price, type, createTime: paidAt }) => ({
    // only cards resold by collectors have a `type`; their buyers also pay the platform's fee
    amount: type ? dueText(price) : price,
    paidAt,
  }))
}

const depositLabel = () => inLanguage('保证金', 'Deposit')

const toPaidItems = (rows: readonly { deposit: number; payTime: string }[]) =>
  rows.map(({ deposit: amount, payTime: paidAt }) => ({ amount, paidAt }))

/** Endpoints that succeed if the user may bid, by kind of deposit. */
export const bidRights = {
  lotDeposit: (id: PayableId) => apiPath('AuctionHasAuctionRight', id),
  sceneDeposit: (id: PayableId) => apiPath('getTakeRight', id),
}

/** A paid deposit gives the right to bid until it is refunded or forfeited; then only the history shows it. */
const depositConfig = (kind: keyof typeof bidRights) => ({
  label: depositLabel,
  url: () => apiTable.AuctionPrepayDeposit,
  isPaid: async ({ id }: PaymentDetails) =>
    (await verdictOf(request(bidRights[kind](id)))).errno === 0 || undefined,
  async loadHistory() {
    const deposits = await granted(request(apiTable.UserDepositList, { status: 0 }))
    // only the deposit for a whole auction has the auction's name
    return toPaidItems(deposits.filter(({ takeName }) => !takeName === (kind === 'lotDeposit')))
  },
})

const CARD_DEPOSIT_PAID = 906

const asId = (purchase: unknown) => purchase as PayableId
const worksIdOf = (purchase: unknown) => (purchase as { worksId: PayableId }).worksId

export const kinds = {
  order: {
    label: () => inLanguage('订单', 'Order'),
    idField: 'orderId',
    amountDue: orderPrice,
    isPaid: isPaidByPrepay({ isFinal: true }),
  },
  coupon: {
    label: () => inLanguage('优惠券', 'Coupons'),
    idField: 'couponOrderId',
    isPaid: isPaidByPrepay({ isFinal: true }),
  },
  series: {
    label: () => inLanguage('数字作品', 'Digital work'),
    idField: 'seriesOrderId',
    isPaid: isPaidByPrepay({ isFinal: false }),
    loadHistory: loadSeriesPurchases,
  },
  /** A digital work bought from another collector. */
  copy: {
    label: () => inLanguage('数字作品', 'Digital work'),
    idField: 'seriesOrderId',
    subjectOf: worksIdOf,
    isPaid: ({ subjectId }) => holdsCopy(subjectId),
  },
  /** The fee for giving a digital work away. Once it is paid, the work belongs to the receiver. */
  gift: {
    label: () => inLanguage('转赠费用', 'Fee for a gift'),
    idField: 'seriesOrderId',
    subjectOf: worksIdOf,
    isPaid: async ({ subjectId }) => !(await holdsCopy(subjectId)),
  },
  card: {
    label: () => inLanguage('艺术品藏卡', 'Art cards'),
    idField: 'boxRecordId',
    isPaid: isPaidByPrepay({ isFinal: false }),
    loadHistory: loadCardPurchases,
  },
  wonCard: {
    label: () => inLanguage('拍得的藏卡', 'Card that you won'),
    idField: 'orderCardId',
    subjectOf: asId,
    async isPaid({ subjectId }) {
      const won = await granted(request(apiTable.selfAuctionList, { type: 1, page: 1, size: 10_000 }))
      return won.some(({ tamric }) => sameId(tamric.id, subjectId) && Boolean(tamric.bidPrice))
    },
  },
  room: {
    label: () => inLanguage('数字展馆', 'Museum room'),
    idField: 'vrRoomOrderId',
    subjectOf: asId,
    isPaid: async ({ subjectId }) =>
      (await granted(request(apiTable.myMuseum, { page: 1, size: 10_000 }))).list.some(({ id }) =>
        sameId(id, subjectId),
      ),
  },
  appraisal: {
    label: () => inLanguage('鉴定费', 'Appraisal fee'),
    idField: 'id',
    url: () => apiTable.appraisalPrepay,
    method: 'GET',
    isPaid: async ({ id }) => Boolean((await loadAppraisal({ id: String(id) })).payId),
  },
  lotDeposit: { ...depositConfig('lotDeposit'), idField: 'goodsId' },
  sceneDeposit: { ...depositConfig('sceneDeposit'), idField: 'takeId' },
  cardDeposit: {
    label: depositLabel,
    url: (id) => apiPath('depositPay', id),
    async isPaid({ id }) {
      const { errno } = await verdictOf(request(apiPath('depositPay', id), {}, 'POST'))
      return errno === CARD_DEPOSIT_PAID || (errno === 0 ? false : undefined)
    },
    loadHistory: async () =>
      toPaidItems(await granted(request(apiTable.depositRecord, { type: DepositKind.own }))),
  },
} satisfies Record<string, KindConfig>

export type PaymentKind = keyof typeof kinds

export const configOf = (kind: PaymentKind): KindConfig => kinds[kind]
