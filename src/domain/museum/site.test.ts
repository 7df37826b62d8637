import { expect, test } from 'vitest'
import { placeAt } from './site'

test.each([
  ['a room', { currentTab: '2', roomId: '15' }, 'T', '/1?token=T&roomId=15'],
  ['a room, whatever else is asked for', { currentTab: 'abc', roomId: '15' }, 'T', '/1?token=T&roomId=15'],
  ["the user's own museum", { currentTab: '1', roomId: '15' }, 'T', '/private?token=T'],
  ['nobody’s museum', { currentTab: '1' }, '', '/private?token='],
  ['a piece, without the token', { currentTab: '3d', id: '9001' }, 'T', '/detail/?goodsId=9001'],
  ['a number that would add a field', { roomId: '1&token=x' }, 'T', '/1?token=T&roomId=1%26token%3Dx'],
])('%s', (_, place, token, path) => {
  expect(placeAt('https://museum.test', place, token)).toBe(`https://museum.test${path}`)
})
