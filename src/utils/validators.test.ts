import { expect, test } from 'vitest'
import { isImageUrl, isValidEmail, isValidPhone, isVideoUrl } from './validators'

test.each([
  [
    'isValidPhone accepts only mobile numbers of mainland China without a country code',
    isValidPhone,
    ['13800000001', '19912345678'],
    ['12800000001', '16800000001', '1380000000', '138000000011', ' 13800000001', '+8613800000001'],
  ],
  [
    'isValidEmail accepts only addresses without dots in the name and with one dot in the domain',
    isValidEmail,
    ['li@mail.cn', 'a_b-9@x1.info'],
    ['l@mail.cn', 'li.na@mail.cn', 'li@mail.com.cn', 'li@mail.museum', '李@mail.cn'],
  ],
  [
    'isImageUrl accepts only URLs that contain the file extension of an image',
    isImageUrl,
    ['ink.JPG', 'https://a.cn/ink.jpg?x=1', 'ink.pngtree'],
    ['jpg', 'video.mp4'],
  ],
  [
    'isVideoUrl accepts only URLs that contain the file extension of a video',
    isVideoUrl,
    ['video.MP4', 'video.rmvb'],
    ['ink.jpg', 'mp4'],
  ],
])('%s', (_, validate, validTexts, invalidTexts) => {
  expect(validTexts.filter((text) => !validate(text))).toEqual([])
  expect(invalidTexts.filter(validate)).toEqual([])
})
