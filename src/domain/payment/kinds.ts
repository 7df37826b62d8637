import { inLanguage } from '@/app/language'
import { loadAppraisal } from '@/domain/appraisal/calls'
import { loadOrder } from '@/domain/order/loadOrder'
import { apiPath, apiTable, type Endpoint } from '@/utils/apiTable'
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

/** What the user has agreed to pay, and when the payment app was opened for it. */
export interface Paying {
  id: PayableId
  /** Yuan. */
  sum: Amount
  openAt?: number
}

interface Kind {
  /** For who hears later that it was paid. */
  name: () => string
  /** The one field of the payment's call that says what is paid; nothing where its address does. */
  idField?: string
  /** Deposits and appraisals are not paid where all orders are. */
  url?: (id: PayableId) => Endpoint<PayParams>
  method?: 'GET'
  /** What is asked for it once it is ordered, where the platform tells that. */
  due?: (id: PayableId) => Promise<number>
  /** Whether the platform has the money, where a second prepay call does not tell. Rejects while nobody can say. */
  isPaid?: (paying: Paying) => Promise<boolean>
  /** It is given back, and can be paid for the same thing again. */
  isReturned?: true
}

const deposit = () => inLanguage('保证金', 'Deposit')

/** The platform's minutes are whole ones. */
const MINUTE = 60_000

/** A deposit that is held no more, as its auction has ended meanwhile, still stands among all that were paid. */
const isAmong = (rows: readonly { deposit: number; payTime: string }[], { sum, openAt = 0 }: Paying) =>
  rows.some((row) => row.deposit === toCents(sum) && toMs(row.payTime) > openAt - MINUTE)

/** Tells whether the user may bid, by deposit. */
export const bidRights = {
  lotDeposit: (id: PayableId) => apiPath('AuctionHasAuctionRight', id),
  sceneDeposit: (id: PayableId) => apiPath('getTakeRight', id),
}

const isDepositPaid = (kind: keyof typeof bidRights) => async (paying: Paying) =>
  (await verdictOf(request(bidRights[kind](paying.id)))).errno === 0 ||
  isAmong(await granted(request(apiTable.UserDepositList, { status: 0 })), paying)

const CARD_DEPOSIT_PAID = 906

/** All that can be paid for. */
export const kinds = {
  order: {
    name: () => inLanguage('订单', 'Order'),
    idField: 'orderId',
    due: async (orderId) => (await loadOrder({ orderId })).orderInfo.actualPrice,
  },
  coupon: { name: () => inLanguage('优惠券', 'Coupons'), idField: 'couponOrderId' },
  series: { name: () => inLanguage('数字作品', 'Digital work'), idField: 'seriesOrderId' },
  gift: { name: () => inLanguage('转赠费用', 'Fee for a gift'), idField: 'seriesOrderId' },
  card: { name: () => inLanguage('艺术品藏卡', 'Art cards'), idField: 'boxRecordId' },
  wonCard: { name: () => inLanguage('拍得的藏卡', 'Card that you won'), idField: 'orderCardId' },
  room: { name: () => inLanguage('数字展馆', 'Museum room'), idField: 'vrRoomOrderId' },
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
    isReturned: true,
  },
  sceneDeposit: {
    name: deposit,
    idField: 'takeId',
    url: () => apiTable.AuctionPrepayDeposit,
    isPaid: isDepositPaid('sceneDeposit'),
    isReturned: true,
  },
  cardDeposit: {
    name: deposit,
    url: (id) => apiPath('depositPay', id),
    isReturned: true,
    async isPaid(paying) {
      const { errno } = await verdictOf(request(apiPath('depositPay', paying.id), {}, 'POST'))
      if (errno === 0 || errno === CARD_DEPOSIT_PAID) return errno !== 0
      return isAmong(await granted(request(apiTable.depositRecord, { type: 0 })), paying)
    },
  },
} satisfies Record<string, Kind>

export type KindName = keyof typeof kinds

export const kindOf = (name: KindName): Kind => kinds[name]
