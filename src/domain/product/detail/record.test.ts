import { expect, test } from 'vitest'
import { countsDownIn, questionsAbout, splitGallery, type ProductInfo, type Question } from './record'

test('only a plain ending of "mp4" makes a video', () =>
  expect(splitGallery(['a.jpg', 'b.mp4', '', 'c.MP4', 'd.mp4?x=1'])).toEqual({
    videos: ['b.mp4'],
    pictures: ['a.jpg', 'c.MP4', 'd.mp4?x=1'],
  }))

test('questions are kept by the kind of goods that they are about', () => {
  const about = (...kinds: Question['goodsType'][]) => kinds.map((goodsType) => ({ goodsType }) as Question)
  const issue = about([1, 5], [5], [1], null, undefined)
  expect(questionsAbout(5, issue)).toEqual(issue.slice(0, 2))
  expect(questionsAbout(5, null)).toEqual([])
})

const SALE = 100101399
const THINGS = 100101386
const ends = '2026-05-01 12:00:00'

test.each([
  ['listed there', [THINGS, SALE], ends, '', true],
  ['opened from it', [SALE], ends, String(SALE), true],
  ['opened from another one', [THINGS, SALE], ends, String(THINGS), false],
  ['listed elsewhere', [THINGS], ends, '', false],
  ['without an end', [SALE], null, '', false],
  ['without channels', null, ends, '', false],
])('a channel counts down goods %s: %#', (_, channels, offShelvesTime, from, counts) =>
  expect(countsDownIn(SALE, { channels, offShelvesTime } as ProductInfo, from)).toBe(counts),
)
