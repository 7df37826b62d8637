import { expect, test } from 'vitest'
import { SaleType, type ProductSummary } from '../product/records'
import { groupLots } from './lots'

/** One product for each letter: f for a fixed price, a for an auctioned lot. */
const createProducts = (letters: string) =>
  [...letters].map(
    (letter, id) => ({ id, saleType: letter === 'f' ? SaleType.fixed : SaleType.auction }) as ProductSummary,
  )

test.each([
  ['returns no groups if there are no products', '', []],
  ['puts products with a fixed price first', 'afafa', ['13024']],
  ['starts a new group after ten products', 'aaaaaaaaaaaaf', ['12012345678', '91011']],
])('groupLots %s', (_, letters, groups) => {
  expect(groupLots(createProducts(letters)).map((group) => group.map(({ id }) => id).join(''))).toEqual(
    groups,
  )
})
