import { expect, test } from 'vitest'
import { SaleType, type GoodsRow } from '../goods/records'
import { wallPages } from './lots'

const rows = (kinds: string) =>
  [...kinds].map(
    (kind, id) => ({ id, saleType: kind === 'f' ? SaleType.fixed : SaleType.auction }) as GoodsRow,
  )

test.each([
  ['', '', ''],
  ['aaaaa', '012', '34'],
  ['afafa', '102', '34'],
  ['aaaaaaaaaaaaa', '0123456', '789101112'],
])('%s stands in two columns', (kinds, left, right) => {
  // a wall gives the pieces of each page to its columns in turns
  const halves = wallPages(rows(kinds)).map((page) =>
    [0, 1].map((side) =>
      page
        .filter((_, at) => at % 2 === side)
        .map(({ id }) => id)
        .join(''),
    ),
  )
  expect([0, 1].map((side) => halves.map((half) => half[side]).join(''))).toEqual([left, right])
})
