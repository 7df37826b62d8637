/**
 * Everything the user can pay for, and how to find out whether the server has received the payment.
 *
 * Before each payment, a "prepay" request returns the signed data with which the payment app opens. The server has no
 * endpoint for the status of a payment. Each kind derives the status from something else: the errno of a repeated
 * prepay request, the user's purchase history, or whether the user owns the purchased product.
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

/** Id of what is paid for: usually an order, otherwise a product or a request, such as an appraisal. */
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
  /** The id in the prepay request: usually the id of an order. */
  id: PayableId
  /** The id with which `isPaid` finds the payment: the id of the order, or the result of `getSubjectId`. */
  subjectId: PayableId
  /** In yuan. */
  amount: Amount
  /** Parameters of the prepay request. */
  params: Record<string, unknown>
}

interface KindConfig {
  /**
   * Name of the payment in the success notice, which is shown if the payment is confirmed after the user has left the
   * page.
   */
  getLabel: () => string
  /** Name of the prepay parameter that contains the id to be paid. Missing if the URL contains the id. */
  idField?: string
  /**
   * Returns the id of the purchased product. Only defined for products that a user can buy only once: for these,
   * `isPaid` looks up the product instead of the order, because an earlier order may have been paid.
   */
  getSubjectId?: (purchase: unknown) => PayableId
  /** Returns the prepay endpoint. Omitted if the kind uses the endpoint for orders. */
  getPrepayUrl?: (id: PayableId) => Endpoint<PayParams>
  /** HTTP method of the prepay request. By default, this is POST. */
  method?: 'GET'
  /** Loads the amount due for an existing order. Missing if the server has no endpoint for this amount. */
  fetchAmountDue?: (id: PayableId) => Promise<number>
  /**
   * Whether the server has received the payment. `undefined` means that only the user's payment history can
   * show it. Rejects if the server can't tell at the moment.
   */
  isPaid: (payment: PaymentDetails) => Promise<boolean | undefined>
  /** Loads the user's payments of this kind. The rows have an amount and a time, but no order id. */
  loadHistory?: () => Promise<PaidItem[]>
}

/** Error code of the prepay request if the order is free or already paid. */
export const NOTHING_LEFT_TO_PAY = 734

const ALL_ROWS = { page: 1, limit: 10_000 }

/** A payment in the user's history. */
export interface PaidItem {
  amount: Amount
  paidAt: string
}

/**
 * Creates an `isPaid` function that repeats the prepay request. The result depends on the reply:
 *
 * - "Nothing left to pay": the order is paid.
 * - Success: the order is unpaid.
 * - Any other rejection: the order is unpaid if `rejectionMeansUnpaid` is true. For some kinds of payments,
 *   the server also rejects paid orders in this way, so the result is `undefined`, and the user's payment
 *   history is searched.
 */
const createPrepayCheck =
  ({ rejectionMeansUnpaid }: { rejectionMeansUnpaid: boolean }) =>
  async ({ params }: PaymentDetails) => {
    const { errno } = await requireDefinitiveReply(request(apiTable.OrderPrepay, params, 'POST'))
    return errno === NOTHING_LEFT_TO_PAY || (errno === 0 || rejectionMeansUnpaid ? false : undefined)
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

const getDepositLabel = () => localized('保证金', 'Deposit')

const toPaidItems = (rows: readonly { deposit: number; payTime: string }[]) =>
  rows.map(({ deposit: amount, payTime: paidAt }) => ({ amount, paidAt }))

/** Endpoints that return errno 0 if the user may bid, by kind of deposit. */
export const bidRightEndpoints = {
  lotDeposit: (id: PayableId) => apiPath('AuctionHasAuctionRight', id),
  sceneDeposit: (id: PayableId) => apiPath('getTakeRight', id),
}

/**
 * Creates the settings for the deposits of lots and auctions. A user who may bid has paid the deposit. But
 * after it was refunded or deducted, the user may no longer bid, and only the history shows the payment.
 */
const createDepositConfig = (kind: keyof typeof bidRightEndpoints) => ({
  getLabel: getDepositLabel,
  getPrepayUrl: () => apiTable.AuctionPrepayDeposit,
  isPaid: async ({ id }: PaymentDetails) =>
    (await requireDefinitiveReply(request(bidRightEndpoints[kind](id)))).errno === 0 || undefined,
  async loadHistory() {
    const deposits = await dataOrThrow(request(apiTable.UserDepositList, { status: 0 }))
    // `takeName` is the name of the auction, and is only set if the deposit is for the whole auction
    return toPaidItems(deposits.filter(({ takeName }) => !takeName === (kind === 'lotDeposit')))
  },
})

/** Error code of the prepay request if the deposit for a card is already paid. */
const CARD_DEPOSIT_PAID = 906

const toPayableId = (purchase: unknown) => purchase as PayableId
const getWorksId = (purchase: unknown) => (purchase as { worksId: PayableId }).worksId

export const paymentKinds = {
  order: {
    getLabel: () => localized('订单', 'Order'),
    idField: 'orderId',
    fetchAmountDue: fetchOrderPrice,
    isPaid: createPrepayCheck({ rejectionMeansUnpaid: true }),
  },
  coupon: {
    getLabel: () => localized('优惠券', 'Coupons'),
    idField: 'couponOrderId',
    isPaid: createPrepayCheck({ rejectionMeansUnpaid: true }),
  },
  series: {
    getLabel: () => localized('数字作品', 'Digital artwork'),
    idField: 'seriesOrderId',
    isPaid: createPrepayCheck({ rejectionMeansUnpaid: false }),
    loadHistory: loadSeriesPurchases,
  },
  /** A digital artwork bought from another collector. */
  copy: {
    getLabel: () => localized('数字作品', 'Digital artwork'),
    idField: 'seriesOrderId',
    getSubjectId: getWorksId,
    isPaid: ({ subjectId }) => ownsCopy(subjectId),
  },
  /** The fee for giving a digital artwork to another user, who owns it as soon as the fee is paid. */
  gift: {
    getLabel: () => localized('转赠费用', 'Gift fee'),
    idField: 'seriesOrderId',
    getSubjectId: getWorksId,
    isPaid: async ({ subjectId }) => !(await ownsCopy(subjectId)),
  },
  card: {
    getLabel: () => localized('艺术品藏卡', 'Art cards'),
    idField: 'boxRecordId',
    isPaid: createPrepayCheck({ rejectionMeansUnpaid: false }),
    loadHistory: loadCardPurchases,
  },
  wonCard: {
    getLabel: () => localized('拍得的藏卡', 'Card won at auction'),
    idField: 'orderCardId',
    getSubjectId: toPayableId,
    async isPaid({ subjectId }) {
      const wonCards = await dataOrThrow(
        request(apiTable.selfAuctionList, { type: 1, page: 1, size: 10_000 }),
      )
      return wonCards.some(({ tamric }) => isSameId(tamric.id, subjectId) && Boolean(tamric.bidPrice))
    },
  },
  room: {
    getLabel: () => localized('数字展馆', 'Museum room'),
    idField: 'vrRoomOrderId',
    getSubjectId: toPayableId,
    isPaid: async ({ subjectId }) =>
      (await dataOrThrow(request(apiTable.myMuseum, { page: 1, size: 10_000 }))).list.some(({ id }) =>
        isSameId(id, subjectId),
      ),
  },
  appraisal: {
    getLabel: () => localized('鉴定费', 'Appraisal fee'),
    idField: 'id',
    getPrepayUrl: () => apiTable.appraisalPrepay,
    method: 'GET',
    isPaid: async ({ id }) => Boolean((await fetchAppraisal({ id: String(id) })).payId),
  },
  /** The deposit for bidding on a single lot. */
  lotDeposit: { ...createDepositConfig('lotDeposit'), idField: 'goodsId' },
  /** The deposit for bidding on all lots of an auction. */
  sceneDeposit: { ...createDepositConfig('sceneDeposit'), idField: 'takeId' },
  /** The deposit for bidding on a collector card. */
  cardDeposit: {
    getLabel: getDepositLabel,
    getPrepayUrl: (id) => apiPath('depositPay', id),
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
