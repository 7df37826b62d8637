import { expect, test } from 'vitest'
import { drawArt } from '../art'
import { artistPortraits } from '../art/portraitTraits'
import { articles, artists, brands, categories, exhibitions, getArtwork, artworks, type Category } from '.'

const withDescendants = (parents: Category[]): Category[] =>
  parents.flatMap((category) => [category, ...withDescendants(category.children)])
const allCategories = Object.values(categories).flatMap(withDescendants)

test('every artwork belongs to a category of the mall that sells it, and has a unique name and image', () => {
  const mallByCategoryId = new Map(
    allCategories.filter(({ level }) => level === 3).map((category) => [category.id, category.mall]),
  )
  expect(artworks.filter(({ categoryId, mall }) => mallByCategoryId.get(categoryId) !== mall)).toEqual([])
  expect(new Set(artworks.map(({ name }) => name)).size).toBe(artworks.length)
  expect(new Set(artworks.map(({ imageKey }) => imageKey)).size).toBe(artworks.length)
  expect(
    artworks.filter(({ variants, specifications }) =>
      variants.some(({ values }) => values.length !== specifications.length),
    ),
  ).toEqual([])
})

test('the portrait of an artist shows one of their artworks and matches the gender in the biography', () => {
  const womensHairstyles = ['bun', 'long', 'bob']
  expect(artistPortraits).toHaveLength(artists.length)
  for (const [index, { id, name, introduction }] of artists.entries()) {
    const { artKey, people } = artistPortraits[index]
    expect([name, getArtwork(artKey).artistId]).toEqual([name, id])
    const pronoun = /他们/.test(introduction) ? undefined : /[他她]/.exec(introduction)?.[0]
    if (pronoun)
      expect([name, womensHairstyles.includes(people[0].hair!) ? '她' : '他']).toEqual([name, pronoun])
  }
})

test('renders the main image and the first detail image of each artwork, and all other images of the catalogue', async () => {
  const keys = new Set([
    ...artworks.flatMap(({ imageKey, detailImageKeys }) => [imageKey, detailImageKeys[0]]),
    ...artists.flatMap(({ portrait, background }) => [portrait, background]),
    ...brands.map(({ logo }) => logo),
    ...allCategories.flatMap(({ icon, banner }) => [icon, banner]),
    ...exhibitions.flatMap(({ banner, poster }) => [banner, poster]),
    ...articles.map(({ cover }) => cover),
  ])
  const failedKeys: string[] = []
  for (const key of keys) await drawArt(key, 24).catch(() => failedKeys.push(key))
  expect(failedKeys).toEqual([])
}, 600_000)
