import { expect, test } from 'vitest'
import { SaleType, type ProductSummary } from '../product/records'
import { groupLots } from './lots'

/** One product for each letter: f for a fixed price, a for an auctioned lot. */
const createProducts = (saleTypes: string) =>
  [...saleTypes].map(
    (letter, id) => ({ id, saleType: letter === 'f' ? SaleType.fixed : SaleType.auction }) as ProductSummary,
  )

test.each([
  ['returns no groups if there are no products', '', []],
  ['puts products with a fixed price before auctioned lots', 'afafa', ['13024']],
  ['starts a new group after ten products', 'aaaaaaaaaaaaf', ['12012345678', '91011']],
])('groupLots %s', (_, saleTypes, idsByGroup) => {
  expect(groupLots(createProducts(saleTypes)).map((group) => group.map(({ id }) => id).join(''))).toEqual(
    idsByGroup,
  )
})
