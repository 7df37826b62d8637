import { expect, test } from 'vitest'
import { historyOf, isOfScene, statesOf } from './history'
import type { DepositRow } from './records'

const ME = 7
const lot = {
  takeName: null,
  payTime: 'paid',
  refundStatus: 0,
  refundTime: null,
  deductTime: null,
  failTime: null,
  orderTime: null,
  bidUserId: null,
  hasTakeOrder: false,
} as DepositRow
const scene = { ...lot, takeName: '夜场', takeEndTime: 'ended' }

test.each<[string, Partial<DepositRow>, string[]]>([
  ['held', {}, ['paid']],
  ['not returned', { refundStatus: 1 }, ['Refundfailure']],
  ['returned', { refundStatus: 2, refundTime: 'back' }, ['Returned']],
  ['returned, nobody knows when', { refundStatus: 2 }, []],
  ['deducted', { deductTime: 'gone' }, ['deducted']],
  ['deducted after a failed return', { refundStatus: 1, deductTime: 'gone' }, ['deducted']],
  ['both', { refundStatus: 2, refundTime: 'back', deductTime: 'gone' }, ['Returned', 'deducted']],
])('a deposit that is %s says so', (_, change, states) => {
  expect(statesOf({ ...lot, ...change })).toEqual(states)
})

const PAID = 'paid 您已参拍,保证金缴纳成功'
const WON = '您已中拍，请尽快支付货款以退还保证金'

test.each<[string, Partial<DepositRow>, string[]]>([
  ['just paid', {}, [PAID]],
  ['lost', { bidUserId: 8, refundTime: 'back' }, ['back 保证金已退回', PAID]],
  ['lost, not returned', { failTime: 'failed' }, ['failed 您未中拍，保证金退款失败，请联系客服处理', PAID]],
  ['won', { bidUserId: ME }, [` ${WON}`, PAID]],
  [
    'won and paid',
    { orderTime: 'won', refundStatus: 2, refundTime: 'back' },
    ['back 您已按时支付货款，保证金已退还', `won ${WON}`, PAID],
  ],
  [
    'won, paid, and returned at the second try',
    { orderTime: 'won', refundStatus: 2, refundTime: 'back', failTime: 'failed' },
    ['back 保证金已退回', 'failed 您已按时支付货款，保证金退款失败，请联系客服处理', `won ${WON}`, PAID],
  ],
  [
    'won and let go',
    { orderTime: 'won', deductTime: 'gone' },
    ['gone 您未按时支付货款，保证金已扣除', `won ${WON}`, PAID],
  ],
  ['of a scene, won', { ...scene, hasTakeOrder: true }, [`ended ${WON}`, PAID]],
  [
    'of a scene, won and paid',
    { ...scene, hasTakeOrder: true, refundStatus: 2, refundTime: 'back' },
    ['back 保证金已退回', `ended ${WON}`, PAID],
  ],
  ['of a scene, lost', { ...scene, refundTime: 'back' }, ['back 保证金已退回', PAID]],
])('the history of a deposit: %s', (_, change, lines) => {
  const deposit = { ...lot, ...change }
  const steps = historyOf(deposit, isOfScene(deposit), ME)
  expect(steps.map(({ time, msg }) => `${time} ${msg}`)).toEqual(lines)
})

test('nobody wins without a name', () => {
  expect(historyOf(lot, false)).toHaveLength(1)
})
