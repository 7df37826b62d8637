import { expect, test } from 'vitest'
import { SaleType, type ProductSummary } from '../product/records'
import { wallPages } from './lots'

const rows = (kinds: string) =>
  [...kinds].map(
    (kind, id) => ({ id, saleType: kind === 'f' ? SaleType.fixed : SaleType.auction }) as ProductSummary,
  )

test.each([
  ['', []],
  ['afafa', ['13024']],
  ['aaaaaaaaaaaaf', ['12012345678', '91011']],
])('%s hangs in pages, fixed prices first', (kinds, pages) => {
  expect(wallPages(rows(kinds)).map((page) => page.map(({ id }) => id).join(''))).toEqual(pages)
})
