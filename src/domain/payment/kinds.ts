/**
 * Everything the user can pay for, and how to find out whether the server has received the payment.
 *
 * The server has no endpoint for the status of a payment. Each kind derives it from something else: the errno of a
 * repeated prepay request, the user's purchase history, or whether the user owns the purchased product.
 */
import { localized } from '@/app/language'
import { fetchAppraisal } from '@/domain/appraisal/requests'
import { DepositKind } from '@/domain/card/deposits'
import { formatAmountDue } from '@/domain/cardResale/prices'
import { fetchOrderPrice } from '@/domain/order/loadOrder'
import { ownsCopy } from '@/domain/series/artworkCopy'
import { apiPath, apiTable, type Endpoint } from '@/utils/apiTable'
import { isSameId } from '@/utils/ids'
import type { Amount } from '@/utils/money'
import { dataOrThrow, request } from '@/utils/request'
import { requireDefinitiveReply } from './requireDefinitiveReply'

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
  /** Id of what `isPaid` looks up: the order, or a product that can be bought only once. */
  subjectId: PayableId
  /** In yuan. */
  amount: Amount
  /** Parameters of the prepay request. */
  params: Record<string, unknown>
}

interface KindConfig {
  /** Names the payment in the notice that is shown if it is confirmed after the user has left the page. */
  label: () => string
  /** Prepay parameter that holds the id; omitted where the id is part of the URL. */
  idField?: string
  /** Returns the id of a product that can be bought only once, even if there are several orders for it. */
  subjectOf?: (purchase: unknown) => PayableId
  /** Prepay endpoint of kinds that don't use the one for orders. */
  url?: (id: PayableId) => Endpoint<PayParams>
  method?: 'GET'
  /** Loads the amount due for an existing order, if the server reports it. */
  amountDue?: (id: PayableId) => Promise<number>
  /**
   * Whether the server has received the payment. Resolves with undefined if only the user's history shows that, and
   * rejects if it is unknown at the moment.
   */
  isPaid: (payment: PaymentDetails) => Promise<boolean | undefined>
  /** Loads the user's payments of this kind. The rows have an amount and a time, but no order id. */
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
 * Repeats the prepay request and derives the outcome from its errno. For kinds without `isFinal`, the server may reject
 * "already paid" and "no longer available" with the same errno, so that only the history shows the outcome.
 */
const isPaidByPrepay =
  ({ isFinal }: { isFinal: boolean }) =>
  async ({ params }: PaymentDetails) => {
    const { errno } = await requireDefinitiveReply(request(apiTable.OrderPrepay, params, 'POST'))
    return errno === NOTHING_LEFT_TO_PAY || (errno === 0 || isFinal ? false : undefined)
  }

const loadSeriesPurchases = async () =>
  (await dataOrThrow(request(apiTable.seriesOrder, ALL_ROWS))).map(({ price: amount, payTime: paidAt }) => ({
    amount,
    paidAt,
  }))

async function loadCardPurchases() {
  const { reserve } = await dataOrThrow(request(apiTable.getSaleRecord, { ...ALL_ROWS, transfer: 0 }))
  return reserve.map(({ price, type, createTime: paidAt }) => ({
    // only cards resold by collectors have a `type`, and their buyers also pay a service fee
    amount: type ? formatAmountDue(price) : price,
    paidAt,
  }))
}

const depositLabel = () => localized('保证金', 'Deposit')

const toPaidItems = (rows: readonly { deposit: number; payTime: string }[]) =>
  rows.map(({ deposit: amount, payTime: paidAt }) => ({ amount, paidAt }))

/** Endpoints that succeed if the user may bid, by kind of deposit. */
export const bidRightEndpoints = {
  lotDeposit: (id: PayableId) => apiPath('AuctionHasAuctionRight', id),
  sceneDeposit: (id: PayableId) => apiPath('getTakeRight', id),
}

/**
 * The user may bid from the payment of the deposit until it is refunded or forfeited. After that, only the history shows
 * that it was paid.
 */
const depositConfig = (kind: keyof typeof bidRightEndpoints) => ({
  label: depositLabel,
  url: () => apiTable.AuctionPrepayDeposit,
  isPaid: async ({ id }: PaymentDetails) =>
    (await requireDefinitiveReply(request(bidRightEndpoints[kind](id)))).errno === 0 || undefined,
  async loadHistory() {
    const deposits = await dataOrThrow(request(apiTable.UserDepositList, { status: 0 }))
    // `takeName` is the name of the auction, and is only set if the deposit is for the whole auction
    return toPaidItems(deposits.filter(({ takeName }) => !takeName === (kind === 'lotDeposit')))
  },
})

/** Errno of a prepay request for a card deposit that is already paid. */
const CARD_DEPOSIT_PAID = 906

const toPayableId = (purchase: unknown) => purchase as PayableId
const getWorksId = (purchase: unknown) => (purchase as { worksId: PayableId }).worksId

export const paymentKinds = {
  order: {
    label: () => localized('订单', 'Order'),
    idField: 'orderId',
    amountDue: fetchOrderPrice,
    isPaid: isPaidByPrepay({ isFinal: true }),
  },
  coupon: {
    label: () => localized('优惠券', 'Coupons'),
    idField: 'couponOrderId',
    isPaid: isPaidByPrepay({ isFinal: true }),
  },
  series: {
    label: () => localized('数字作品', 'Digital artwork'),
    idField: 'seriesOrderId',
    isPaid: isPaidByPrepay({ isFinal: false }),
    loadHistory: loadSeriesPurchases,
  },
  /** A digital artwork bought from another collector. */
  copy: {
    label: () => localized('数字作品', 'Digital artwork'),
    idField: 'seriesOrderId',
    subjectOf: getWorksId,
    isPaid: ({ subjectId }) => ownsCopy(subjectId),
  },
  /** The fee for giving a digital artwork to another user, who owns it as soon as the fee is paid. */
  gift: {
    label: () => localized('转赠费用', 'Gift fee'),
    idField: 'seriesOrderId',
    subjectOf: getWorksId,
    isPaid: async ({ subjectId }) => !(await ownsCopy(subjectId)),
  },
  card: {
    label: () => localized('艺术品藏卡', 'Art cards'),
    idField: 'boxRecordId',
    isPaid: isPaidByPrepay({ isFinal: false }),
    loadHistory: loadCardPurchases,
  },
  wonCard: {
    label: () => localized('拍得的藏卡', 'Card won at auction'),
    idField: 'orderCardId',
    subjectOf: toPayableId,
    async isPaid({ subjectId }) {
      const won = await dataOrThrow(request(apiTable.selfAuctionList, { type: 1, page: 1, size: 10_000 }))
      return won.some(({ tamric }) => isSameId(tamric.id, subjectId) && Boolean(tamric.bidPrice))
    },
  },
  room: {
    label: () => localized('数字展馆', 'Museum room'),
    idField: 'vrRoomOrderId',
    subjectOf: toPayableId,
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
    isPaid: async ({ id }) => Boolean((await fetchAppraisal({ id: String(id) })).payId),
  },
  lotDeposit: { ...depositConfig('lotDeposit'), idField: 'goodsId' },
  sceneDeposit: { ...depositConfig('sceneDeposit'), idField: 'takeId' },
  cardDeposit: {
    label: depositLabel,
    url: (id) => apiPath('depositPay', id),
    async isPaid({ id }) {
      const { errno } = await requireDefinitiveReply(request(apiPath('depositPay', id), {}, 'POST'))
      return errno === CARD_DEPOSIT_PAID || (errno === 0 ? false : undefined)
    },
    loadHistory: async () =>
      toPaidItems(await dataOrThrow(request(apiTable.depositRecord, { type: DepositKind.own }))),
  },
} satisfies Record<string, KindConfig>

export type PaymentKind = keyof typeof paymentKinds

export const configOf = (kind: PaymentKind): KindConfig => paymentKinds[kind]
