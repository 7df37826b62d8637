import sharp from 'sharp'
import { expect, test } from 'vitest'
import { CHUNK_BYTES, stripPhotoMetadata } from './photo'

test('removes the location of a photo, but keeps its pixels and orientation', async () => {
  const photo = await sharp({ create: { width: 40, height: 20, channels: 3, background: '#a86' } })
    .withExif({ IFD0: { Orientation: '6' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '30/1 15/1 27/1' } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toBuffer()
  expect(String((await sharp(photo).metadata()).exif)).toContain('N')
  // some phones append a second picture or a video
  const file = new Blob([new Uint8Array(photo), new Uint8Array(photo)])
  const strippedBytes = Buffer.from(await (await stripPhotoMetadata(file)).arrayBuffer())
  const { exif, orientation } = await sharp(strippedBytes).metadata()
  expect(orientation).toBe(6)
  expect(exif).toHaveLength(32)
  expect(strippedBytes.length).toBeLessThan(photo.length)
  expect(await sharp(strippedBytes).raw().toBuffer()).toEqual(await sharp(photo).raw().toBuffer())
})

test('stripPhotoMetadata returns files other than JPEG photos unchanged', async () => {
  for (const text of ['', 'x', '\u0089PNG']) {
    const file = new Blob([text])
    expect(await stripPhotoMetadata(file)).toBe(file)
  }
})

test('removes data that phones append to a photo, such as a video, whatever the size of the photo', async () => {
  for (const length of [0, 1, CHUNK_BYTES - 1, CHUNK_BYTES, CHUNK_BYTES + 1, 2 * CHUNK_BYTES - 1]) {
    // 0xff00 is not a marker, even if it spans two chunks
    const pixels = new Uint8Array(length).fill(0xff).map((byte, index) => ((length - index) % 2 ? 0 : byte))
    const image = new Uint8Array([0xff, 0xd8, 0xff, 0xda, 0, 2, ...pixels, 0xff, 0xd9])
    const strippedPhoto = await stripPhotoMetadata(new Blob([image, 'location']))
    expect(Buffer.compare(Buffer.from(await strippedPhoto.arrayBuffer()), image)).toBe(0)
  }
})

test('removes metadata from a photo even if the metadata is damaged', async () => {
  const createSegment = (kind: number, text: string) => [
    0xff,
    kind,
    0,
    text.length + 2,
    ...Buffer.from(text, 'latin1'),
  ]
  const metadata = [
    createSegment(0xfe, 'x'),
    createSegment(0xe1, 'Exif'),
    // the list of Exif entries is outside the segment, or is cut off at its end
    createSegment(0xe1, 'Exif\0\0MM\0*\0\xff\0\0'),
    createSegment(0xe1, 'Exif\0\0MM\0*\0\0\0\x08\0\x09location'),
  ]
  const file = new Blob([new Uint8Array([0xff, 0xd8, ...metadata.flat(), 0xff, 0xd9])])
  const strippedPhoto = await stripPhotoMetadata(file)
  expect([...new Uint8Array(await strippedPhoto.arrayBuffer())]).toEqual([0xff, 0xd8, 0xff, 0xd9])
})
