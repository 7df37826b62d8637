import { RefundType, type RefundRecord } from '@/domain/afterSale/records'
import { RefundStatus } from '@/domain/order/refundStatus'
import { Mall, SaleType } from '@/domain/product/records'
import { users } from '../core/users'
import { DAY, HOUR, MINUTE, nextId, now, formatServerTime } from '../core/state'
import { findAddress } from './address'
import { hasFreeShipping, getSeller } from './cart'
import { findProduct, getPointsSurcharge } from './products'
import {
  OrderStatus,
  OrderType,
  DeliveryMethod,
  type NewOrder,
  type Order,
  type OrderLine,
} from './orderRecords'

interface OrderDefinition {
  lines: [productId: number, quantity?: number, variantIndex?: number][]
  /** Milliseconds since the order was placed. */
  ageMs: number
  status?: Order['status']
  takeMethod?: DeliveryMethod
  /** In fen. */
  discount?: number
  deposit?: number
  isReviewed?: boolean
  refund?: Partial<RefundRecord> & Pick<RefundRecord, 'status' | 'refundType' | 'refundReason'>
}

/** Newest first. For expensive products, buyers pay a `deposit` online and the rest by bank transfer. */
const orderDefinitions: OrderDefinition[] = [
  { lines: [[10036], [10144, 2]], ageMs: 6 * MINUTE },
  { lines: [[9003]], ageMs: 9 * MINUTE },
  { lines: [[9021]], ageMs: 14 * MINUTE },
  { lines: [[10102]], ageMs: 3 * HOUR, status: OrderStatus.paid, takeMethod: DeliveryMethod.collect },
  { lines: [[10093, 2, 1]], ageMs: 5 * HOUR, status: OrderStatus.paid, discount: 5000 },
  { lines: [[10073]], ageMs: 20 * HOUR, status: OrderStatus.depositPaid, deposit: 3_000_000 },
  {
    lines: [[10155]],
    ageMs: 31 * HOUR,
    status: OrderStatus.balanceDue,
    takeMethod: DeliveryMethod.mail,
    deposit: 656_000,
  },
  { lines: [[10056]], ageMs: 2 * DAY, status: OrderStatus.shipped, takeMethod: DeliveryMethod.mail },
  { lines: [[10060]], ageMs: 3 * DAY, status: OrderStatus.shipped, takeMethod: DeliveryMethod.collect },
  { lines: [[10097, 1, 1], [10150]], ageMs: 9 * DAY, status: OrderStatus.received },
  { lines: [[10009]], ageMs: 12 * DAY, status: OrderStatus.received },
  { lines: [[10051]], ageMs: 20 * DAY, status: OrderStatus.received, takeMethod: DeliveryMethod.custody },
  { lines: [[9001]], ageMs: 22 * DAY, status: OrderStatus.paid },
  { lines: [[9012]], ageMs: 26 * DAY, status: OrderStatus.paid },
  { lines: [[10147, 1, 1]], ageMs: 30 * DAY, status: OrderStatus.cancelled },
  ...createRefundOrderDefinitions(),
]

/** At least one order for each refund status. */
function createRefundOrderDefinitions(): OrderDefinition[] {
  const { received, shipped } = OrderStatus
  const { withReturn, moneyOnly } = RefundType
  const remark = '已收到您的申请，请按提示办理。'
  const returnShipment = {
    shipChannel: '顺丰快递',
    shipSn: 'SF1390027741865',
    userPhone: '13800000001',
    returnGoodsMsg: '原箱寄回，已加气柱。',
  }
  return [
    {
      lines: [[10109]],
      ageMs: 31 * DAY,
      status: received,
      refund: {
        status: RefundStatus.requested,
        refundType: withReturn,
        refundReason: '收到商品与描述不符',
        refundDetail: '题跋末行比照片少一方印，请核对。',
        picUrls: ['ink-16-1', 'ink-16-2'],
      },
    },
    {
      lines: [[10110]],
      ageMs: 32 * DAY,
      status: received,
      refund: {
        status: RefundStatus.approved,
        refundType: withReturn,
        refundReason: '收到商品破损',
        refundDetail: '足圈有一处磕碰，开箱时已拍照。',
        picUrls: ['porcelain-26-1', 'porcelain-26-2'],
        remark: '同意退货，请用原箱寄至上海市黄浦区澄怀路88号3层售后部，并保价。',
      },
    },
    {
      lines: [[10095]],
      ageMs: 33 * DAY,
      status: shipped,
      refund: {
        status: RefundStatus.approved,
        refundType: moneyOnly,
        refundReason: '快递一直未送达',
        takeDeliveryStatus: 1,
        remark,
      },
    },
    {
      lines: [[10106]],
      ageMs: 34 * DAY,
      status: received,
      refund: {
        status: RefundStatus.changesRequested,
        refundType: withReturn,
        refundReason: '商品质量问题',
        refundDetail: '画面有折痕。',
        picUrls: ['print-8-1'],
        remark: '请补充一张整幅照片。',
      },
    },
    {
      lines: [[10020]],
      ageMs: 36 * DAY,
      status: received,
      refund: {
        status: RefundStatus.returning,
        refundType: withReturn,
        refundReason: '7天无理由退货',
        remark,
        ...returnShipment,
        returnGoodsPicUrls: ['porcelain-9-1'],
      },
    },
    {
      lines: [[10091, 2]],
      ageMs: 41 * DAY,
      status: received,
      refund: {
        status: RefundStatus.refunded,
        refundType: withReturn,
        refundReason: '商家发错货',
        remark: '款项已按原支付方式退回。',
        ...returnShipment,
        returnGoodsPicUrls: ['toy-3-1'],
      },
    },
    {
      lines: [[10159]],
      ageMs: 46 * DAY,
      status: received,
      isReviewed: true,
      refund: {
        status: RefundStatus.rejected,
        refundType: moneyOnly,
        refundReason: '我不想要了',
        remark: '限量版画售出后不支持仅退款。',
      },
    },
    {
      lines: [[10153]],
      ageMs: 52 * DAY,
      status: received,
      isReviewed: true,
      refund: {
        status: RefundStatus.paymentRefused,
        refundType: withReturn,
        refundReason: '材质问题',
        remark: '寄回的玉佩与出库记录不符。',
        ...returnShipment,
        returnGoodsPicUrls: ['jade-22-1'],
      },
    },
  ]
}

const demoReview = { star: 5, content: '与图片一致，装裱用心。', picUrls: [] }

function createOrderLine(
  [id, number = 1, variantIndex = 0]: OrderDefinition['lines'][number],
  isReviewed?: boolean,
): OrderLine {
  const product = findProduct(id)!
  const variant = product.variants[variantIndex]
  return {
    id: nextId(),
    goodsId: id,
    productId: variant.id,
    name: product.name,
    imageKey: variant.imageKey || product.artwork.imageKey,
    specifications: variant.specifications,
    price: variant.price,
    number,
    freeShipping: hasFreeShipping(product),
    brandId: product.artwork.brandId,
    comment: isReviewed ? demoReview : undefined,
  }
}

const createRefund = (refund: NonNullable<OrderDefinition['refund']>, paidAmount: number): RefundRecord => ({
  id: nextId(),
  takeDeliveryStatus: 0,
  refundMoney: paidAmount / 100,
  refundDetail: '',
  picUrls: [],
  refundTime: formatServerTime(now() - 2 * DAY),
  remark: null,
  handleRefundTime: refund.status === RefundStatus.requested ? '' : formatServerTime(now() - DAY),
  shipChannel: '',
  shipSn: '',
  userPhone: '',
  returnGoodsMsg: '',
  returnGoodsPicUrls: [],
  ...refund,
})

function createPastOrder({
  ageMs,
  status,
  takeMethod,
  discount = 0,
  deposit,
  ...definition
}: OrderDefinition) {
  const lines = definition.lines.map((line) => createOrderLine(line, definition.isReviewed))
  const product = findProduct(lines[0].goodsId)!
  const isForPoints = product.saleType === SaleType.points
  const goodsPrice = lines.reduce((sum, { price, number }) => sum + price * number, 0)
  const orderPrice = isForPoints ? getPointsSurcharge(product) : goodsPrice - discount
  const order: NewOrder = {
    userId: users.value[0].id,
    orderType: isForPoints ? OrderType.points : OrderType.fixedPrice,
    tradingType: product.mall,
    brandName: product.mall === Mall.digital ? '' : getSeller(product).name,
    lines,
    address: findAddress(users.value[0].id, 11),
    message: '',
    couponIds: [],
    takeMethod,
    goodsPrice,
    discount,
    orderPrice,
    actualPrice: deposit ?? orderPrice,
    isEarnestMoneyOrder: deposit !== undefined,
    refund: definition.refund && createRefund(definition.refund, orderPrice),
  }
  return { ...order, ageMs, status }
}

export const createPastOrders = () => orderDefinitions.map(createPastOrder)
