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
const FLASH_SALE_ID = 100101399
const GOOD_THINGS_ID = 100101386
const endTime = '2026-05-01 12:00:00'

test.each([
  [
    'shows the flash-sale countdown if the product is in the flash sale',
    [GOOD_THINGS_ID, FLASH_SALE_ID],
    endTime,
    '',
    true,
  ],
  [
    'shows the flash-sale countdown if the page was opened from the flash sale',
    [FLASH_SALE_ID],
    endTime,
    String(FLASH_SALE_ID),
    true,
  ],
  [
    'shows no flash-sale countdown if the page was opened from another product channel',
    [GOOD_THINGS_ID, FLASH_SALE_ID],
    endTime,
    String(GOOD_THINGS_ID),
    false,
  ],
  [
    'shows no flash-sale countdown if the product is only in another product channel',
    [GOOD_THINGS_ID],
    endTime,
    '',
    false,
  ],
  ['shows no countdown for a flash sale without an end', [FLASH_SALE_ID], null, '', false],
  ['shows no flash-sale countdown for a product that is in no product channel', null, endTime, '', false],
])('%s', (_, channels, offShelvesTime, sourceChannelId, isCountdownShown) =>
  expect(
    showsChannelCountdown(FLASH_SALE_ID, { channels, offShelvesTime } as ProductInfo, sourceChannelId),
  ).toBe(isCountdownShown),
)
