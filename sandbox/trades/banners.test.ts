import { expect, it } from 'vitest'
import { routes } from '@/app/routes'
import { bannerTitles, exhibitionTitles } from '../art/subjects'
import { banner } from './banners'

it.each(bannerTitles.map(({ title }) => title))('%s leads to a page', (title) => {
  expect(Object.keys(routes)).toContain(banner(title).link.split('?')[0])
})

it('names each auction by its own words', () => {
  const links = exhibitionTitles.map(({ title }) => banner(title).link)
  expect(new Set(links).size).toBe(exhibitionTitles.length)
})
