import { expect, test } from 'vitest'
import {
  showsChannelCountdown,
  filterQuestions,
  splitGallery,
  type ProductInfo,
  type Question,
} from './details'

test('treats only URLs that end in "mp4" as videos', () =>
  expect(splitGallery(['a.jpg', 'b.mp4', '', 'c.MP4', 'd.mp4?x=1'])).toEqual({
    videos: ['b.mp4'],
    pictures: ['a.jpg', 'c.MP4', 'd.mp4?x=1'],
  }))

test('shows only the questions that apply to the product type', () => {
  const createQuestions = (...types: Question['goodsType'][]) =>
    types.map((goodsType) => ({ goodsType }) as Question)
  const questions = createQuestions([1, 5], [5], [1], null, undefined)
  expect(filterQuestions(5, questions)).toEqual(questions.slice(0, 2))
  expect(filterQuestions(5, null)).toEqual([])
})

/** Ids of two channels with a countdown. */
const FLASH_SALE = 100101399
const GOOD_THINGS = 100101386
const endTime = '2026-05-01 12:00:00'

test.each([
  [
    'shows the flash-sale countdown if the product is in the flash sale',
    [GOOD_THINGS, FLASH_SALE],
    endTime,
    '',
    true,
  ],
  [
    'shows the flash-sale countdown if the page was opened from the flash sale',
    [FLASH_SALE],
    endTime,
    String(FLASH_SALE),
    true,
  ],
  [
    'shows no flash-sale countdown if the page was opened from another product channel',
    [GOOD_THINGS, FLASH_SALE],
    endTime,
    String(GOOD_THINGS),
    false,
  ],
  [
    'shows no flash-sale countdown if the product is only in another product channel',
    [GOOD_THINGS],
    endTime,
    '',
    false,
  ],
  ['shows no countdown for a flash sale without an end', [FLASH_SALE], null, '', false],
  ['shows no flash-sale countdown for a product that is in no product channel', null, endTime, '', false],
])('%s', (_, channels, offShelvesTime, openingChannel, isCountdownShown) =>
  expect(showsChannelCountdown(FLASH_SALE, { channels, offShelvesTime } as ProductInfo, openingChannel)).toBe(
    isCountdownShown,
  ),
)
