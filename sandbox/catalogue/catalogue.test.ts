import { expect, test } from 'vitest'
import { drawArt } from '../art'
import { portraitTraits } from '../art/portraitTraits'
import { articles, artists, brands, categories, exhibitions, workOf, works, type Category } from '.'

const tree = (rows: Category[]): Category[] => rows.flatMap((row) => [row, ...tree(row.children)])
const rows = Object.values(categories).flatMap(tree)

test('every work stands in a category of its mall, with a name and a picture of its own', () => {
  const leaves = new Map(rows.filter(({ level }) => level === 3).map((row) => [row.id, row.mall]))
  expect(works.filter(({ category, mall }) => leaves.get(category) !== mall)).toEqual([])
  expect(new Set(works.map(({ name }) => name)).size).toBe(works.length)
  expect(new Set(works.map(({ art }) => art)).size).toBe(works.length)
  expect(
    works.filter(({ products, specifications }) =>
      products.some(({ values }) => values.length !== specifications.length),
    ),
  ).toEqual([])
})

test('every artist has a face of the own sex, before a work of the own hand', () => {
  const women = ['bun', 'long', 'bob']
  expect(portraitTraits).toHaveLength(artists.length)
  for (const [at, { id, name, introduction }] of artists.entries()) {
    const { work, people } = portraitTraits[at]
    expect([name, workOf(work).artist]).toEqual([name, id])
    const told = /他们/.test(introduction) ? undefined : /[他她]/.exec(introduction)?.[0]
    if (told) expect([name, women.includes(people[0].hair!) ? '她' : '他']).toEqual([name, told])
  }
})

test('every art key draws', async () => {
  const keys = new Set([
    ...works.flatMap(({ art, views }) => [art, views[0]]),
    ...artists.flatMap(({ portrait, background }) => [portrait, background]),
    ...brands.map(({ logo }) => logo),
    ...rows.flatMap(({ icon, banner }) => [icon, banner]),
    ...exhibitions.flatMap(({ banner, poster }) => [banner, poster]),
    ...articles.map(({ cover }) => cover),
  ])
  const failed: string[] = []
  for (const key of keys) await drawArt(key, 24).catch(() => failed.push(key))
  expect(failed).toEqual([])
}, 600_000)
