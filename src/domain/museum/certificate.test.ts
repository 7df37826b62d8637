import { expect, test } from 'vitest'
import { createCertificateUrl, extractSignature, fitIntoArea } from './certificate'

const availableArea = { x: 0, y: 15, width: 375, height: 340 }

test.each([
  ['a landscape picture to the width', [750, 500], { x: 0, y: 60, width: 375, height: 250 }],
  ['a nearly square landscape picture to the width', [375, 350], { x: 0, y: 10, width: 375, height: 350 }],
  ['a portrait picture to the height', [500, 1000], { x: 102.5, y: 15, width: 170, height: 340 }],
  ['a square picture to the shorter side', [600, 600], { x: 17.5, y: 15, width: 340, height: 340 }],
])('scales %s of the certificate', (_, [width, height], expectedArea) => {
  expect(fitIntoArea(availableArea, { width, height })).toEqual(expectedArea)
})

test('scales a square picture to the width of a portrait area', () => {
  expect(fitIntoArea({ x: 0, y: 0, width: 100, height: 300 }, { width: 9, height: 9 })).toEqual({
    x: 0,
    y: 100,
    width: 100,
    height: 100,
  })
})

const ownedCopy = { pageUrl: 'https://museum.test/piece?code=9f3c%2Ba&goodsId=9001', serialNumber: '128' }

test('the URL of a certificate contains the serial number and the chosen museum wall', () => {
  expect(createCertificateUrl(ownedCopy, 1)).toBe(`${ownedCopy.pageUrl}&userGoodsNum=128&bgc=1`)
})

test('extracts the encrypted signature from the page URL of a collectible', () => {
  expect(extractSignature(ownedCopy.pageUrl)).toBe('9f3c%2Ba')
  expect(extractSignature(' ')).toBe('')
})
