import { RefundStatus, RefundType, type RefundRecord } from '@/domain/afterSale/records'
import { Mall, SaleType } from '@/domain/product/records'
import { users } from '../core/users'
import { DAY, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { addressOf } from './address'
import { isShippedFree, sellerOf } from './cart'
import { findProduct } from './products'
import {
  OrderStatus,
  OrderType,
  TakeMethod,
  type NewOrder,
  type Order,
  type OrderGoods,
} from './orderRecords'

interface PastOrder {
  goods: [id: number, number?: number, product?: number][]
  /** How long ago it was made. */
  age: number
  status?: Order['status']
  takeMethod?: TakeMethod
  /** Fen, or points. */
  discount?: number
  deposit?: number
  isCommented?: boolean
  refund?: Partial<RefundRecord> & Pick<RefundRecord, 'status' | 'refundType' | 'refundReason'>
}

/** One for each state, newest first. Of dear pieces a deposit is paid first. */
const past: PastOrder[] = [
  { goods: [[10036], [10144, 2]], age: 6 * MINUTE },
  { goods: [[9003]], age: 9 * MINUTE },
  { goods: [[9021]], age: 14 * MINUTE },
  { goods: [[10048]], age: 3 * HOUR, status: OrderStatus.paid, takeMethod: TakeMethod.collect },
  { goods: [[10093, 2, 1]], age: 5 * HOUR, status: OrderStatus.paid, discount: 5000 },
  { goods: [[10016]], age: 20 * HOUR, status: OrderStatus.depositPaid, deposit: 3_000_000 },
  {
    goods: [[10155]],
    age: 31 * HOUR,
    status: OrderStatus.balanceDue,
    takeMethod: TakeMethod.mail,
    deposit: 656_000,
  },
  { goods: [[10002]], age: 2 * DAY, status: OrderStatus.shipped, takeMethod: TakeMethod.mail },
  { goods: [[10060]], age: 3 * DAY, status: OrderStatus.shipped, takeMethod: TakeMethod.collect },
  { goods: [[10097, 1, 1], [10150]], age: 9 * DAY, status: OrderStatus.received },
  { goods: [[10009]], age: 12 * DAY, status: OrderStatus.received },
  { goods: [[10051]], age: 20 * DAY, status: OrderStatus.received, takeMethod: TakeMethod.custody },
  { goods: [[9001]], age: 22 * DAY, status: OrderStatus.paid },
  { goods: [[9012]], age: 26 * DAY, status: OrderStatus.paid },
  { goods: [[10147, 1, 1]], age: 30 * DAY, status: OrderStatus.cancelled },
  ...inAfterSale(),
]

/** One application for each state that it can be in. */
function inAfterSale(): PastOrder[] {
  const { received, shipped } = OrderStatus
  const { withReturn, moneyOnly } = RefundType
  const remark = '已收到您的申请，请按提示办理。'
  const back = {
    shipChannel: '顺丰快递',
    shipSn: 'SF1390027741865',
    userPhone: '13800000001',
    returnGoodsMsg: '原箱寄回，已加气柱。',
    returnGoodsPicUrls: ['porcelain-9-1'],
  }
  return [
    {
      goods: [[10109]],
      age: 31 * DAY,
      status: received,
      refund: {
        status: RefundStatus.filed,
        refundType: withReturn,
        refundReason: '收到商品与描述不符',
        refundDetail: '题跋末行比照片少一方印，请核对。',
        picUrls: ['ink-16-1', 'ink-16-2'],
      },
    },
    {
      goods: [[10110]],
      age: 32 * DAY,
      status: received,
      refund: {
        status: RefundStatus.agreed,
        refundType: withReturn,
        refundReason: '收到商品破损',
        refundDetail: '足圈有一处磕碰，开箱时已拍照。',
        picUrls: ['porcelain-26-1', 'porcelain-26-2'],
        remark: '同意退货，请用原箱寄回并保价。',
      },
    },
    {
      goods: [[10148]],
      age: 33 * DAY,
      status: shipped,
      refund: {
        status: RefundStatus.agreed,
        refundType: moneyOnly,
        refundReason: '快递一直未送达',
        takeDeliveryStatus: 1,
        remark,
      },
    },
    {
      goods: [[10106]],
      age: 34 * DAY,
      status: received,
      refund: {
        status: RefundStatus.sentBack,
        refundType: withReturn,
        refundReason: '商品质量问题',
        refundDetail: '画面有折痕。',
        picUrls: ['print-8-1'],
        remark: '请补充一张整幅照片。',
      },
    },
    {
      goods: [[10020]],
      age: 36 * DAY,
      status: received,
      refund: {
        status: RefundStatus.returning,
        refundType: withReturn,
        refundReason: '7天无理由退货',
        remark,
        ...back,
      },
    },
    {
      goods: [[10091, 2]],
      age: 41 * DAY,
      status: received,
      refund: {
        status: RefundStatus.refunded,
        refundType: withReturn,
        refundReason: '商家发错货',
        remark,
        ...back,
      },
    },
    {
      goods: [[10159]],
      age: 46 * DAY,
      status: received,
      isCommented: true,
      refund: {
        status: RefundStatus.refused,
        refundType: moneyOnly,
        refundReason: '我不想要了',
        remark: '限量版画售出后不支持仅退款。',
      },
    },
    {
      goods: [[10153]],
      age: 52 * DAY,
      status: received,
      isCommented: true,
      refund: {
        status: RefundStatus.unpaid,
        refundType: withReturn,
        refundReason: '材质问题',
        remark: '寄回的玉佩与出库记录不符。',
        ...back,
      },
    },
  ]
}

const comment = { star: 5, content: '与图片一致，装裱用心。', picUrls: [] }

function bought([id, number = 1, place = 0]: PastOrder['goods'][number], isCommented?: boolean): OrderGoods {
  const one = findProduct(id)!
  const product = one.products[place]
  return {
    id: nextId(),
    goodsId: id,
    productId: product.id,
    name: one.name,
    art: product.art || one.work.art,
    specifications: product.specifications,
    price: product.price,
    number,
    freeShipping: isShippedFree(one),
    brandId: sellerOf(one)?.id ?? 0,
    comment: isCommented ? comment : undefined,
  }
}

const refundOf = (refund: NonNullable<PastOrder['refund']>, paid: number): RefundRecord => ({
  id: nextId(),
  takeDeliveryStatus: 0,
  refundMoney: paid / 100,
  refundDetail: '',
  picUrls: [],
  refundTime: formatServerTime(now() - 2 * DAY),
  remark: null,
  handleRefundTime: refund.status === RefundStatus.filed ? '' : formatServerTime(now() - DAY),
  shipChannel: '',
  shipSn: '',
  userPhone: '',
  returnGoodsMsg: '',
  returnGoodsPicUrls: [],
  ...refund,
})

function made({ goods, age, status, takeMethod, discount = 0, deposit, ...more }: PastOrder) {
  const lines = goods.map((line) => bought(line, more.isCommented))
  const one = findProduct(lines[0].goodsId)!
  const isForPoints = one.saleType === SaleType.points
  const goodsPrice = lines.reduce((sum, { price, number }) => sum + price * number, 0)
  const orderPrice = isForPoints ? 0 : goodsPrice - discount
  const order: NewOrder = {
    userId: users.value[0].id,
    orderType: isForPoints ? OrderType.points : OrderType.goods,
    tradingType: one.mall,
    brandName: one.mall === Mall.digital ? '' : (sellerOf(one)?.name ?? ''),
    goods: lines,
    address: addressOf(users.value[0].id, 11),
    message: '',
    couponIds: [],
    takeMethod,
    goodsPrice,
    discountPrice: discount,
    orderPrice,
    actualPrice: deposit ?? orderPrice,
    isEarnestMoneyOrder: deposit !== undefined,
    refund: more.refund && refundOf(more.refund, orderPrice),
  }
  return { ...order, age, status }
}

export const pastOrders = () => past.map(made)
