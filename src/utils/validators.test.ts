import { expect, test } from 'vitest'
import { isImageUrl, isValidEmail, isValidPhone, isVideoUrl } from './validators'

test.each([
  [
    'phone numbers',
    isValidPhone,
    ['13800000001', '19912345678'],
    ['12800000001', '16800000001', '1380000000', '138000000011', ' 13800000001', '+8613800000001'],
  ],
  [
    'email addresses',
    isValidEmail,
    ['li@mail.cn', 'a_b-9@x1.info'],
    ['l@mail.cn', 'li.na@mail.cn', 'li@mail.com.cn', 'li@mail.museum', '李@mail.cn'],
  ],
  ['image URLs', isImageUrl, ['ink.JPG', 'https://a.cn/ink.jpg?x=1', 'ink.pngtree'], ['jpg', 'video.mp4']],
  ['video URLs', isVideoUrl, ['video.MP4', 'video.rmvb'], ['ink.jpg', 'mp4']],
])('accepts valid and rejects invalid %s', (_, validate, valid, invalid) => {
  expect(valid.filter((text) => !validate(text))).toEqual([])
  expect(invalid.filter(validate)).toEqual([])
})
