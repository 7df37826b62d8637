import { expect, test } from 'vitest'
import { OrderType, type OrderSummary } from '@/domain/order/records'
import type { RefundStatus } from '@/domain/order/refundStatus'
import { orderTexts } from '@/lang/orderTexts'
import {
  cleanAmount,
  validateRefundRequest,
  toRefundDetailsView,
  validateReturnDetails,
  toRefundCardView,
  type RefundRequest,
} from './view'

const texts = orderTexts.zh

test.each([
  [
    'lets the buyer remind the seller of a new refund request',
    200,
    1,
    '等待商家处理申请中',
    'remind',
    '退款中',
    undefined,
  ],
  [
    'asks the buyer for the shipping details of an approved return',
    101,
    1,
    '填写退货物流中',
    'ship',
    '退款中',
    '填写退货物流',
  ],
  [
    'asks the buyer for the details of an approved refund without a return',
    101,
    2,
    '填写退款说明中',
    'ship',
    '退款中',
    '填写退款说明',
  ],
  [
    'lets the buyer change a refund request if the seller has asked for changes',
    102,
    1,
    '待提交',
    'change',
    undefined,
    '修改退款申请',
  ],
  [
    'lets the buyer remind the seller to pay an approved refund',
    201,
    2,
    '等待商家执行退款中',
    'remind',
    '退款中',
    undefined,
  ],
  ['shows a paid refund as successful', 900, 1, '退款成功', 'detail', '退款成功', undefined],
  [
    'shows a rejected refund request as closed',
    901,
    1,
    '商家不同意退款申请',
    'detail',
    '退款关闭',
    undefined,
  ],
  [
    'shows a refund as closed if the seller refuses to pay it',
    902,
    1,
    texts.refundRejectedContact,
    'detail',
    '退款关闭',
    undefined,
  ],
] as const)('%s', (_, refundStatus, refundType, stateText, action, tag, buttonText) => {
  expect(toRefundCardView({ refundStatus, refundType }, texts)).toMatchObject({ state: stateText, action })
  const view = toRefundDetailsView({ status: refundStatus as RefundStatus, refundType }, texts)
  expect([view.tag, view.buttonText]).toEqual([tag, buttonText])
})

const createPaidOrder = (orderPrice: number, ...paidAmounts: number[]) =>
  ({
    orderType: OrderType.fixedPrice,
    orderPrice,
    actualPrice: orderPrice,
    moneyRecord: paidAmounts.map((money) => ({ money })),
  }) as OrderSummary

const validRequest: RefundRequest = {
  refundType: 1,
  takeDeliveryStatus: 0,
  refundReason: '材质问题',
  refundMoney: '100',
  refundDetail: '',
}

test.each<[string, Partial<RefundRequest>, OrderSummary, string | undefined]>([
  ['accepts the full amount', {}, createPaidOrder(100), undefined],
  ['rejects an amount above the price', { refundMoney: '100.01' }, createPaidOrder(100), '请输入正确金额'],
  [
    'rejects an amount above the deposit if only the deposit was paid',
    { refundMoney: '20.01' },
    createPaidOrder(100, 20),
    '请输入正确金额',
  ],
  ['accepts the sum of the deposit and the later payment', {}, createPaidOrder(100, 20, 80), undefined],
  ['rejects an amount of 0', { refundMoney: '0' }, createPaidOrder(100), '请输入正确金额'],
  ['rejects a missing amount', { refundMoney: '' }, createPaidOrder(100), '请输入退款金额'],
  ['rejects an amount without digits', { refundMoney: '.' }, createPaidOrder(100), '请输入正确金额'],
  [
    'the buyer need not enter an amount in yuan if only points were paid',
    { refundMoney: '' },
    { ...createPaidOrder(0), orderType: OrderType.points },
    undefined,
  ],
  [
    'the buyer must enter an amount in yuan if points and yuan were paid',
    { refundMoney: '' },
    { ...createPaidOrder(99), orderType: OrderType.points },
    '请输入退款金额',
  ],
  [
    'the buyer need not enter an amount in yuan if a coupon covered the price',
    { refundMoney: '' },
    createPaidOrder(0),
    undefined,
  ],
  [
    'rejects a missing refund type',
    { refundType: undefined, refundReason: '' },
    createPaidOrder(100),
    '请选择售后类型',
  ],
  [
    'for a return, the buyer must say whether the product has arrived',
    { takeDeliveryStatus: undefined },
    createPaidOrder(100),
    '请选择收货状态',
  ],
  [
    'without a return, the buyer need not say whether the product has arrived',
    { refundType: 2, takeDeliveryStatus: undefined },
    createPaidOrder(100),
    undefined,
  ],
  ['rejects a missing reason', { refundReason: '' }, createPaidOrder(100), '请选择退款原因'],
])('refund request: %s', (_, changedFields, order, validationError) => {
  expect(validateRefundRequest({ ...validRequest, ...changedFields }, order)).toBe(validationError)
})

test.each([
  ['removes a third decimal', '1.234', '1.23'],
  ['removes a second decimal point', '1.2.', '1.2'],
  ['keeps a valid amount', '12.3', '12.3'],
  ['removes a letter', '1a', '1'],
  ['keeps all digits of a pasted price', '￥12.50', '12.50'],
  ['leaves an empty field empty', '', ''],
])('amount input: %s', (_, input, amount) => expect(cleanAmount(input)).toBe(amount))

test.each([
  ['rejects a missing phone number', '', '', '请输入联系电话'],
  ['rejects a message that contains only spaces', '12', '  ', '请输入留言'],
  ['rejects an invalid phone number', '12', '已寄出', '手机格式错误'],
  ['accepts a valid phone number and message', '13800000001', '已寄出', undefined],
])('return details: %s', (_, phone, message, validationError) =>
  expect(validateReturnDetails({ phone, message })).toBe(validationError),
)
