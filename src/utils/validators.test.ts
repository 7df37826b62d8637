import { expect, test } from 'vitest'
import { isImageUrl, isValidMail, isValidPhone, isVideoUrl } from './validators'

test.each([
  [
    isValidPhone,
    ['13800000001', '19912345678'],
    ['12800000001', '16800000001', '1380000000', '138000000011', ' 13800000001', '+8613800000001'],
  ],
  [
    isValidMail,
    ['li@mail.cn', 'a_b-9@x1.info'],
    ['l@mail.cn', 'li.na@mail.cn', 'li@mail.com.cn', 'li@mail.museum', '李@mail.cn'],
  ],
  [isImageUrl, ['ink.JPG', 'https://a.cn/ink.jpg?x=1', 'ink.pngtree'], ['jpg', 'film.mp4']],
  [isVideoUrl, ['film.MP4', 'film.rmvb'], ['ink.jpg', 'mp4']],
])('%o', (test, right, wrong) => {
  expect(right.filter((text) => !test(text))).toEqual([])
  expect(wrong.filter(test)).toEqual([])
})
