import { expect, test } from 'vitest'
import { OrderType, type OrderRow } from '@/domain/order/records'
import { orderInfo } from '@/lang/orderInfo'
import {
  amountText,
  validateRefundRequest,
  toRefundDetailsView,
  validateReturn,
  toRefundCardView,
  type Application,
} from './face'
import type { RefundStatus } from './records'

const texts = orderInfo.zh

test.each([
  [200, 1, '等待商家处理申请中', 'remind', '退款中', undefined],
  [101, 1, '填写退货物流中', 'ship', '退款中', '填写退货物流'],
  [101, 2, '填写退款说明中', 'ship', '退款中', '填写退款说明'],
  [102, 1, '待提交', 'change', undefined, '修改退款申请'],
  [201, 2, '等待商家执行退款中', 'remind', '退款中', undefined],
  [900, 1, '退款成功', 'detail', '退款成功', undefined],
  [901, 1, '商家不同意退款申请', 'detail', '退款关闭', undefined],
  [902, 1, texts.Norefund, 'detail', '退款关闭', undefined],
] as const)(
  'an application in state %d of kind %d',
  (refundStatus, refundType, state, action, tag, button) => {
    expect(toRefundCardView({ refundStatus, refundType }, texts)).toMatchObject({ state, action })
    const face = toRefundDetailsView({ status: refundStatus as RefundStatus, refundType }, texts)
    expect([face.tag, face.button]).toEqual([tag, button])
  },
)

const paid = (orderPrice: number, ...money: number[]) =>
  ({
    orderType: OrderType.goods,
    orderPrice,
    actualPrice: orderPrice,
    moneyRecord: money.map((one) => ({ money: one })),
  }) as OrderRow

const whole: Application = {
  refundType: 1,
  takeDeliveryStatus: 0,
  refundReason: '材质问题',
  refundMoney: '100',
  refundDetail: '',
}

test.each<[string, Partial<Application>, OrderRow, string | undefined]>([
  ['all that was paid', {}, paid(100), undefined],
  ['a cent more', { refundMoney: '100.01' }, paid(100), '请输入正确金额'],
  ['more than the deposit that was paid', { refundMoney: '20.01' }, paid(100, 20), '请输入正确金额'],
  ['deposit and balance', {}, paid(100, 20, 80), undefined],
  ['nothing', { refundMoney: '0' }, paid(100), '请输入正确金额'],
  ['no amount', { refundMoney: '' }, paid(100), '请输入退款金额'],
  ['no amount', { refundMoney: '.' }, paid(100), '请输入正确金额'],
  ['points', { refundMoney: '' }, { ...paid(0), orderType: OrderType.points }, undefined],
  ['points and money', { refundMoney: '' }, { ...paid(99), orderType: OrderType.points }, '请输入退款金额'],
  ['what a coupon has paid', { refundMoney: '' }, paid(0), undefined],
  ['no kind', { refundType: undefined, refundReason: '' }, paid(100), '请选择售后类型'],
  ['no receipt state', { takeDeliveryStatus: undefined }, paid(100), '请选择收货状态'],
  ['none needed', { refundType: 2, takeDeliveryStatus: undefined }, paid(100), undefined],
  ['no reason', { refundReason: '' }, paid(100), '请选择退款原因'],
])('an application for %s', (_, change, order, fault) => {
  expect(validateRefundRequest({ ...whole, ...change }, order)).toBe(fault)
})

test.each([
  ['1.234', '1.23'],
  ['1.2.', '1.2'],
  ['12.3', '12.3'],
  ['1a', '1'],
  ['', ''],
])('typed %j stays as %j', (typed, text) => expect(amountText(typed)).toBe(text))

test.each([
  ['', '', '请输入联系电话'],
  ['12', '  ', '请输入留言'],
  ['12', '已寄出', '手机格式错误'],
  ['13800000001', '已寄出', undefined],
])('return information from %j: %j', (phone, message, fault) =>
  expect(validateReturn({ phone, message })).toBe(fault),
)
