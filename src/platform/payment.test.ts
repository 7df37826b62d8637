import { expect, test, vi } from 'vitest'
import { requestPayment } from './payment'

vi.mock('./host', () => ({ isBrowser: false, getLocalHost: () => '' }))

test.each([
  ['undefined if the payment app has reported no result when the user returns', undefined, undefined],
  ["'paid' if the payment app reports the success one second after the user has returned", 'success', 'paid'],
] as const)('requestPayment returns %s', async (_, callbackName, report) => {
  vi.useFakeTimers()
  let returnToApp = () => {}
  uni.onAppShow = vi.fn((listener) => (returnToApp = listener))
  uni.offAppShow = vi.fn()
  uni.requestPayment = vi.fn((payment) => callbackName && setTimeout(payment[callbackName], 61_000)) as never
  const pendingResult = requestPayment('wxpay', {})
  await vi.advanceTimersByTimeAsync(60_000)
  returnToApp()
  await vi.advanceTimersByTimeAsync(3000)
  await expect(Promise.race([pendingResult, 'pending'])).resolves.toBe(report)
  vi.useRealTimers()
})
