import { expect, test } from 'vitest'
import { dismissGiftNotice, hasNewGifts, storeSeenGifts } from './giftNotice'

const gifts = (total: number) => ({ data: [], total })

test('does not announce gifts again after the notice was dismissed', () => {
  expect(hasNewGifts(gifts(0))).toBe(false)
  expect(hasNewGifts(gifts(2))).toBe(true)
  dismissGiftNotice(gifts(2))
  expect(hasNewGifts(gifts(3))).toBe(false)
})

test('announces gifts received after the user last viewed the list', () => {
  storeSeenGifts(gifts(2))
  expect(hasNewGifts(gifts(2))).toBe(false)
  expect(hasNewGifts(gifts(3))).toBe(true)
  dismissGiftNotice(gifts(3))
  expect(hasNewGifts(gifts(3))).toBe(false)
})
