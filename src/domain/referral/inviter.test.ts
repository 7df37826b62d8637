import { expect, test } from 'vitest'
import { decodeScene } from './inviter'

test.each([
  ['a%2C12%2C0', 'a,12,0'],
  ['100%', '100%'],
])('the text of a code is decoded if it can be: %s', (scene, text) => {
  expect(decodeScene(scene)).toBe(text)
})
