import { expect, test } from 'vitest'
import { museumUrl } from './museumUrl'

test.each([
  ['a room', { currentTab: '2', roomId: '15' }, 'T', '/1?token=T&roomId=15'],
  ['a room if the tab is unknown', { currentTab: 'abc', roomId: '15' }, 'T', '/1?token=T&roomId=15'],
  ["the user's own museum", { currentTab: '1', roomId: '15' }, 'T', '/private?token=T'],
  ['the own museum of a guest', { currentTab: '1' }, '', '/private?token='],
  ['an artwork, without the session token', { currentTab: '3d', id: '9001' }, 'T', '/detail/?goodsId=9001'],
  ['a room with its id escaped', { roomId: '1&token=x' }, 'T', '/1?token=T&roomId=1%26token%3Dx'],
])('returns the URL of %s', (_, target, token, path) => {
  expect(museumUrl('https://museum.test', target, token)).toBe(`https://museum.test${path}`)
})
