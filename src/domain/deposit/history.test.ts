import { expect, test } from 'vitest'
import { toDepositSteps, isForAuction, getDepositStates } from './history'
import type { DepositRow } from './records'

const USER_ID = 7
/** Words such as "paid" and "back" stand for times, so that the tests can tell the times apart. */
const lotDeposit = {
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
const auctionDeposit = { ...lotDeposit, takeName: '夜场', takeEndTime: 'ended' }

test.each<[string, Partial<DepositRow>, string[]]>([
  ['as paid until the platform returns or deducts the deposit', {}, ['paid']],
  [
    'with "refund failed" if the platform could not return the deposit',
    { refundStatus: 1 },
    ['refundFailed'],
  ],
  [
    'as returned if the server sends a refund with a date',
    { refundStatus: 2, refundTime: 'back' },
    ['returned'],
  ],
  ['neither as paid nor as returned if the server sends a refund without a date', { refundStatus: 2 }, []],
  ['as deducted if the server sends a deduction date', { deductTime: 'gone' }, ['deducted']],
  [
    'only as deducted if the platform deducted the deposit after a failed refund',
    { refundStatus: 1, deductTime: 'gone' },
    ['deducted'],
  ],
  [
    'as both returned and deducted if the server sends a date for each',
    { refundStatus: 2, refundTime: 'back', deductTime: 'gone' },
    ['returned', 'deducted'],
  ],
])('labels a deposit %s', (_, changedFields, depositStates) => {
  expect(getDepositStates({ ...lotDeposit, ...changedFields })).toEqual(depositStates)
})

/** The first step in the history of a deposit: the word that stands for its time, and its text. */
const PAYMENT_STEP = 'paid 您已参拍,保证金缴纳成功'
/** Text of the step that follows if the user has won the lot. */
const WON_LOT_TEXT = '您已中拍，请尽快支付货款以退还保证金'

test.each<[string, Partial<DepositRow>, string[]]>([
  ['lists only the payment in the history of a new deposit', {}, [PAYMENT_STEP]],
  [
    'shows the refund of the deposit if the user has not won the lot',
    { bidUserId: 8, refundTime: 'back' },
    ['back 保证金已退回', PAYMENT_STEP],
  ],
  [
    'shows a failed refund of the deposit if the user has not won the lot',
    { failTime: 'failed' },
    ['failed 您未中拍，保证金退款失败，请联系客服处理', PAYMENT_STEP],
  ],
  ['asks the winner of a lot for the payment', { bidUserId: USER_ID }, [` ${WON_LOT_TEXT}`, PAYMENT_STEP]],
  [
    'shows the refund of the deposit after the winner has paid for the lot',
    { orderTime: 'won', refundStatus: 2, refundTime: 'back' },
    ['back 您已按时支付货款，保证金已退还', `won ${WON_LOT_TEXT}`, PAYMENT_STEP],
  ],
  [
    'shows both a failed refund of a deposit and the later successful one',
    { orderTime: 'won', refundStatus: 2, refundTime: 'back', failTime: 'failed' },
    [
      'back 保证金已退回',
      'failed 您已按时支付货款，保证金退款失败，请联系客服处理',
      `won ${WON_LOT_TEXT}`,
      PAYMENT_STEP,
    ],
  ],
  [
    'shows that the deposit was deducted if the winner has not paid for the lot',
    { orderTime: 'won', deductTime: 'gone' },
    ['gone 您未按时支付货款，保证金已扣除', `won ${WON_LOT_TEXT}`, PAYMENT_STEP],
  ],
  [
    'asks the winner of a lot for the payment if the deposit is for the whole auction',
    { ...auctionDeposit, hasTakeOrder: true },
    [`ended ${WON_LOT_TEXT}`, PAYMENT_STEP],
  ],
  [
    'shows the refund of an auction deposit after the winner has paid for the lot',
    { ...auctionDeposit, hasTakeOrder: true, refundStatus: 2, refundTime: 'back' },
    ['back 保证金已退回', `ended ${WON_LOT_TEXT}`, PAYMENT_STEP],
  ],
  [
    'shows the refund of an auction deposit if the user has won no lot',
    { ...auctionDeposit, refundTime: 'back' },
    ['back 保证金已退回', PAYMENT_STEP],
  ],
])('%s', (_, changedFields, stepLines) => {
  const deposit = { ...lotDeposit, ...changedFields }
  const steps = toDepositSteps(deposit, isForAuction(deposit), USER_ID)
  expect(steps.map(({ time, text }) => `${time} ${text}`)).toEqual(stepLines)
})

test('does not treat a guest as the winner of a lot', () => {
  expect(toDepositSteps(lotDeposit, false)).toHaveLength(1)
})
