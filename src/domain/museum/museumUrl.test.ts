import { expect, test } from 'vitest'
import { createMuseumUrl } from './museumUrl'

test.each([
  ['returns the URL of a room', { currentTab: '2', roomId: '15' }, 'T', '/1?token=T&roomId=15'],
  [
    'returns the URL of a room if `currentTab` is unknown',
    { currentTab: 'abc', roomId: '15' },
    'T',
    '/1?token=T&roomId=15',
  ],
  ["returns the URL of the user's own museum", { currentTab: '1', roomId: '15' }, 'T', '/private?token=T'],
  ['leaves the token empty if the user is not signed in', { currentTab: '1' }, '', '/private?token='],
  [
    'does not add the session token to the URL of an artwork',
    { currentTab: '3d', id: '9001' },
    'T',
    '/detail/?goodsId=9001',
  ],
  ['escapes the room id', { roomId: '1&token=x' }, 'T', '/1?token=T&roomId=1%26token%3Dx'],
])('createMuseumUrl %s', (_, target, token, path) => {
  expect(createMuseumUrl('https://museum.test', target, token)).toBe(`https://museum.test${path}`)
})
