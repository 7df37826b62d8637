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
  // a wall gives the first half of each page, rounded up, to the left column
  const halves = wallPages(rows(kinds)).map((page) => {
    const middle = Math.ceil(page.length / 2)
    return [page.slice(0, middle), page.slice(middle)].map((half) => half.map(({ id }) => id).join(''))
  })
  expect([0, 1].map((side) => halves.map((half) => half[side]).join(''))).toEqual([left, right])
})
