import { expect, test } from 'vitest'
import { certificateLink, cipherOf, containImg } from './certificate'

const area = { x: 0, y: 15, width: 375, height: 340 }

test.each([
  ['a landscape spans the width', [750, 500], { x: 0, y: 60, width: 375, height: 250 }],
  ['a wide one that is too high for it, too', [375, 350], { x: 0, y: 10, width: 375, height: 350 }],
  ['a portrait has the full height', [500, 1000], { x: 102.5, y: 15, width: 170, height: 340 }],
  ['a square one fits', [600, 600], { x: 17.5, y: 15, width: 340, height: 340 }],
])('%s', (_, [width, height], place) => {
  expect(containImg(area, { width, height })).toEqual(place)
})

test('a square one in a high area spans its width', () => {
  expect(containImg({ x: 0, y: 0, width: 100, height: 300 }, { width: 9, height: 9 })).toEqual({
    x: 0,
    y: 100,
    width: 100,
    height: 100,
  })
})

test('the code leads to the copy on its wall, and the cipher is the part that the server wrote', () => {
  const copy = { code: 'https://museum.test/piece?code=9f3c%2Ba&goodsId=9001', number: '128' }
  expect(certificateLink(copy, 1)).toBe(`${copy.code}&userGoodsNum=128&bgc=1`)
  expect(cipherOf(copy.code)).toBe('9f3c%2Ba')
  expect(cipherOf(' ')).toBe('')
})
