import { expect, test } from 'vitest'
import { validateNameplate, plateOf } from './plate'

test.each([
  ['听松书屋', undefined],
  ['', undefined],
  ['一二三四五六', undefined],
  ['abcdefg', '馆名不能超过6个字'],
  ['听松 屋', '请输入中文馆名'],
  ['听松2号', '请输入中文馆名'],
])('the name "%s"', (name, fault) => {
  expect(validateNameplate(name)).toBe(fault)
})

test.each([
  [33, 200, { top: 51, left: 35 }],
  [35, 300, { top: 53, left: -15 }],
])('a name in %i px, %i px wide, has its place', (fontSize, width, place) => {
  const look = { name: '听松', font: 'one', fontSize, fontColor: '#ffffff' }
  expect(plateOf(7, look, width)).toEqual({ roomId: 7, ...look, width: 270, height: 80, ...place })
})
