import { expect, test } from 'vitest'
import { renderPaymentPage } from './cashier'

test('the payment page does not run code from the id in its URL', () => {
  expect(renderPaymentPage(`x'+runCode()+'`, 'wxpay')).not.toContain('runCode')
})
