import { expect, test } from 'vitest'
import { renderCashierPage } from './cashier'

test('the payment page does not run code from the id in its URL', () => {
  expect(renderCashierPage(`x'+runCode()+'`, 'wxpay')).not.toContain('runCode')
})
