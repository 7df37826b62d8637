import { expect, test, vi } from 'vitest'
import { requestPayment } from './payment'

vi.mock('./host', () => ({ isBrowser: false, localHost: () => '' }))

test.each([
  ['says nothing to who comes back', undefined, false],
  ['takes a moment to say it', 'success', true],
] as const)('a payment app that %s', async (_, word, isPaid) => {
  vi.useFakeTimers()
  let comeBack = () => {}
  uni.onAppShow = vi.fn((back) => (comeBack = back))
  uni.offAppShow = vi.fn()
  uni.requestPayment = vi.fn((payment) => word && setTimeout(payment[word], 61_000)) as never
  const end = requestPayment('wxpay', {})
  await vi.advanceTimersByTimeAsync(60_000)
  comeBack()
  await vi.advanceTimersByTimeAsync(3000)
  await expect(Promise.race([end, 'busy'])).resolves.toBe(isPaid)
  vi.useRealTimers()
})
