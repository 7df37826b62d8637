import { expect, test } from 'vitest'
import { dismissGiftNotice, hasNewGifts, storeSeenGifts } from './giftNotice'

const createGifts = (total: number) => ({ data: [], total })

test('keeps a dismissed notice about gifts hidden until the user opens the list of gifts', () => {
  expect(hasNewGifts(createGifts(0))).toBe(false)
  expect(hasNewGifts(createGifts(2))).toBe(true)
  dismissGiftNotice(createGifts(2))
  expect(hasNewGifts(createGifts(3))).toBe(false)
})

test('shows a notice about gifts received since the user last viewed the list', () => {
  storeSeenGifts(createGifts(2))
  expect(hasNewGifts(createGifts(2))).toBe(false)
  expect(hasNewGifts(createGifts(3))).toBe(true)
  dismissGiftNotice(createGifts(3))
  expect(hasNewGifts(createGifts(3))).toBe(false)
})
