import { expect, test } from 'vitest'
import { renderCashierPage } from './cashier'

test('does not insert the id from the URL into the script of the payment page', () => {
  expect(renderCashierPage(`x'+runCode()+'`, 'wxpay')).not.toContain('runCode')
})
