import { expect, test } from 'vitest'
import { dailyCache } from './dailyCache'

test('records of a day stay, what else lies in their place harms nobody', () => {
  const at = Date.now()
  const old = { value: 'old', at: at - 86_400_001 }
  for (const left of ['text', [1], { a: null, b: {}, c: { value: null, at }, old }]) {
    uni.setStorageSync('kept', left)
    const kept = dailyCache<string>('kept')
    expect(kept.entries()).toEqual([])
    kept.set('new', 'value')
    expect(kept.entries()).toEqual([['new', 'value']])
  }
})
