import { expect, test, vi } from 'vitest'
import { session } from './session'
import { dailyCache } from './dailyCache'

test('dailyCache ignores expired and malformed entries', () => {
  const now = Date.now()
  const expiredEntry = { value: 'old', at: now - 86_400_001 }
  for (const storedValue of [
    'text',
    [1],
    { a: null, b: {}, c: { value: null, at: now }, expired: expiredEntry },
  ]) {
    uni.setStorageSync('cache', storedValue)
    const cache = dailyCache<string>('cache')
    expect(cache.entries()).toEqual([])
    cache.set('new', 'value')
    expect(cache.entries()).toEqual([['new', 'value']])
  }
})

test('dailyCache keeps entries in memory while the storage is full', () => {
  const [drafts, payments] = [dailyCache<string>('drafts'), dailyCache<string>('paymentAttempts')]
  for (const cache of [drafts, payments]) cache.set('a', 'saved')
  const { setStorageSync } = uni
  uni.setStorageSync = vi.fn(() => {
    throw new Error('QuotaExceededError')
  })
  for (const cache of [drafts, payments]) {
    cache.set('a', 'changed')
    cache.set('b', 'new')
    expect(cache.entries()).toEqual([
      ['a', 'changed'],
      ['b', 'new'],
    ])
    cache.delete('a')
    expect(cache.get('a')).toBeUndefined()
  }
  uni.setStorageSync = setStorageSync

  session.clear()
  expect(drafts.entries()).toEqual([])
  expect(payments.entries()).toEqual([['b', 'new']])

  payments.set('c', 'newer')
  expect(Object.keys(uni.getStorageSync('paymentAttempts') as object)).toEqual(['b', 'c'])
})
