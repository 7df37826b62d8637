import { expect, test } from 'vitest'
import { splitSalePrice, addGasFee } from './fees'

test.each([
  [20, 10, 1, 2, 17],
  [33, 5, 1.65, 1.65, 29.7],
  [33, 3, 1.65, 0.99, 30.36],
  ['20.5', 5, 1.03, 1.03, 18.44],
  [21, 0, 1.05, 0, 19.95],
  ['0', 10, 0, 0, 0],
])(
  'splits %s yuan (royalty %s %%): 5 %% to the platform (%s), %s to the creators, %s to the seller',
  (price, royalty, platformShare, creatorShare, sellerShare) => {
    expect(splitSalePrice(price, royalty)).toEqual({ platformShare, creatorShare, sellerShare })
  },
)

test('adds the blockchain gas fee of 1 yuan to the price that the buyer pays', () => {
  expect([19.9, '20.5', 20].map(addGasFee)).toEqual([20.9, 21.5, 21])
})
