import { expect, test } from 'vitest'
import { acknowledge, isNews, keepSeen } from './giftNotice'

const gifts = (total: number) => ({ data: [], total })

test('tells of gifts once, until the user has looked at them', () => {
  expect(isNews(gifts(0))).toBe(false)
  expect(isNews(gifts(2))).toBe(true)
  acknowledge(gifts(2))
  expect(isNews(gifts(3))).toBe(false)
})

test('tells of each new one from then on', () => {
  keepSeen(gifts(2))
  expect(isNews(gifts(2))).toBe(false)
  expect(isNews(gifts(3))).toBe(true)
  acknowledge(gifts(3))
  expect(isNews(gifts(3))).toBe(false)
})
