import { expect, it } from 'vitest'
import { routes } from '@/app/routes'
import { bannerTitles, exhibitionTitles } from '../art/subjects'
import { HOUR, advanceClock, now } from '../core/state'
import './lots'
import { createBanner } from './banners'
import { auctionById } from './auctions'

it.each(bannerTitles.map(({ title }) => title))('the banner "%s" links to an existing page', (title) => {
  expect(Object.keys(routes)).toContain(createBanner(title).pagePath.split('?')[0])
})

it('auction banners never link to an ended auction, even if the sandbox runs for days', () => {
  const auctionBannerTitles = [
    '青白之间',
    '石之美者',
    '四时清供',
    '墨间行',
    '木石前盟',
    '一纸千色',
    '光的秩序',
  ] as const
  const findTitlesOfEndedAuctions = () =>
    auctionBannerTitles.filter(
      (title) => auctionById(/id=(\d+)/.exec(createBanner(title).pagePath)![1])!.endTime <= now(),
    )
  for (const hours of [5, 7, 30, 100]) {
    advanceClock(hours * HOUR)
    expect(findTitlesOfEndedAuctions()).toEqual([])
  }
})

it('two auction banners never link to the same auction', () => {
  const links = exhibitionTitles.map(({ title }) => createBanner(title).pagePath)
  expect(new Set(links).size).toBe(exhibitionTitles.length)
})
