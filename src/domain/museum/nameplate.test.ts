import { expect, test } from 'vitest'
import { validateNameplate, toNameplate } from './nameplate'

test.each([
  ['accepts Chinese characters', '听松书屋', undefined],
  ['accepts an empty text', '', undefined],
  ['accepts six characters', '一二三四五六', undefined],
  ['rejects more than six characters', 'abcdefg', '馆名不能超过6个字'],
  ['rejects a name that contains a space', '听松 屋', '请输入中文馆名'],
  ['rejects a name that contains a digit', '听松2号', '请输入中文馆名'],
])('validateNameplate %s', (_, name, error) => {
  expect(validateNameplate(name)).toBe(error)
})

test.each([
  [33, 200, { top: 51, left: 35 }],
  [35, 300, { top: 53, left: -15 }],
])('centers the text of a nameplate: font size %i px, text width %i px', (fontSize, textWidth, offset) => {
  const style = { name: '听松', font: 'one', fontSize, fontColor: '#ffffff' }
  expect(toNameplate(7, style, textWidth)).toEqual({ roomId: 7, ...style, width: 270, height: 80, ...offset })
})
