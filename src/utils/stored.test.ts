import { expect, test, vi } from 'vitest'
import { session } from './session'
import { stored } from './stored'

test('ignores expired and malformed entries', () => {
  const at = Date.now()
  const old = { value: 'old', at: at - 86_400_001 }
  for (const left of ['text', [1], { a: null, b: {}, c: { value: null, at }, old }]) {
    uni.setStorageSync('kept', left)
    const kept = stored<string>('kept')
    expect(kept.entries()).toEqual([])
    kept.set('new', 'value')
    expect(kept.entries()).toEqual([['new', 'value']])
  }
})

test('keeps entries in memory while the storage is full', () => {
  const [drafts, payments] = [stored<string>('drafts'), stored<string>('pendingPayments')]
  for (const entries of [drafts, payments]) entries.set('a', 'saved')
  const { setStorageSync } = uni
  uni.setStorageSync = vi.fn(() => {
    throw new Error('QuotaExceededError')
  })
  for (const entries of [drafts, payments]) {
    entries.set('a', 'changed')
    entries.set('b', 'new')
    expect(entries.entries()).toEqual([
      ['a', 'changed'],
      ['b', 'new'],
    ])
    entries.delete('a')
    expect(entries.get('a')).toBeUndefined()
  }
  uni.setStorageSync = setStorageSync

  session.end()
  expect(drafts.entries()).toEqual([])
  expect(payments.entries()).toEqual([['b', 'new']])

  payments.set('c', 'newer')
  expect(Object.keys(uni.getStorageSync('pendingPayments') as object)).toEqual(['b', 'c'])
})
