import { expect, test } from 'vitest'
import { decodeScene } from './inviter'

test.each([
  ['removes the URL encoding from the text of a QR code', 'a%2C12%2C0', 'a,12,0'],
  ['returns a text that cannot be decoded unchanged', '100%', '100%'],
])('decodeScene %s', (_, scene, text) => {
  expect(decodeScene(scene)).toBe(text)
})
