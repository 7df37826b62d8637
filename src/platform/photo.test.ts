import sharp from 'sharp'
import { expect, test } from 'vitest'
import { stripPhotoMetadata } from './photo'

test('a photo keeps its pixels and which way is up, but not where it was taken', async () => {
  const photo = await sharp({ create: { width: 40, height: 20, channels: 3, background: '#a86' } })
    .withExif({ IFD0: { Orientation: '6' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '30/1 15/1 27/1' } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toBuffer()
  expect(String((await sharp(photo).metadata()).exif)).toContain('N')
  // some phones put a second picture or a film behind the first
  const file = new Blob([new Uint8Array(photo), new Uint8Array(photo)])
  const plain = Buffer.from(await (await stripPhotoMetadata(file)).arrayBuffer())
  const { exif, orientation } = await sharp(plain).metadata()
  expect(orientation).toBe(6)
  expect(exif).toHaveLength(32)
  expect(plain.length).toBeLessThan(photo.length)
  expect(await sharp(plain).raw().toBuffer()).toEqual(await sharp(photo).raw().toBuffer())
})

test('what is no JPEG stays as it is', async () => {
  for (const text of ['', 'x', '\u0089PNG']) {
    const file = new Blob([text])
    expect(await stripPhotoMetadata(file)).toBe(file)
  }
})
