import { expect, it } from 'vitest'
import { routes } from '@/app/routes'
import { bannerTitles, exhibitionTitles } from '../art/subjects'
import { HOUR, advanceClock, now } from '../core/state'
import './lots'
import { banner } from './banners'
import { auctionById } from './auctions'

it.each(bannerTitles.map(({ title }) => title))('%s leads to a page', (title) => {
  expect(Object.keys(routes)).toContain(banner(title).link.split('?')[0])
})

it('leads to auctions that run or are to come, however long the sandbox has run', () => {
  const named = ['青白之间', '石之美者', '四时清供', '墨间行', '木石前盟', '一纸千色', '光的秩序'] as const
  const ended = () =>
    named.filter((title) => auctionById(/id=(\d+)/.exec(banner(title).link)![1])!.endTime <= now())
  for (const hours of [5, 7, 30, 100]) {
    advanceClock(hours * HOUR)
    expect(ended()).toEqual([])
  }
})

it('names each auction by its own words', () => {
  const links = exhibitionTitles.map(({ title }) => banner(title).link)
  expect(new Set(links).size).toBe(exhibitionTitles.length)
})
