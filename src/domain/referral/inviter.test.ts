import { expect, test } from 'vitest'
import { decodeScene } from './inviter'

test.each([
  ['decodes an encoded text', 'a%2C12%2C0', 'a,12,0'],
  ['returns a text that is not encoded without changes', '100%', '100%'],
])('decodeScene %s', (_, scene, text) => {
  expect(decodeScene(scene)).toBe(text)
})
