import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'
import { routes } from '@/app/routes'
import { slots } from './storefront'

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((file) => /\.(vue|ts)$/.test(file) && !/routes\.ts$|\.test\.ts$/.test(file))
  .map((file): [page: string, text: string] => [
    `/${file.replace(/\.vue$/, '')}`,
    readFileSync(join('src', file), 'utf8'),
  ])

it('leads to every page of the malls by a tap or by a banner', () => {
  const links = Object.values(slots).flatMap((banners) => banners.map(([, link = '']) => link.split('?')[0]))
  const isTapped = (path: string) =>
    sources.some(([page, text]) => page !== path && new RegExp(`['"\`]${path}['"\`?]`).test(text))
  const lost = Object.keys(routes).filter(
    (path) =>
      /^\/(ancientArt|culCreation|modernArt|pages\/index1|pages\/carefullyChosen)\//.test(path) &&
      !links.includes(path) &&
      !isTapped(path),
  )
  expect(lost).toEqual([])
})
